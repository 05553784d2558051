#pragma once

#include <string>

#include "engine/draw/Sprite.h"

// The sprite of all screens. What can't be shown becomes an empty sprite without size, so that a missing
// picture never stops a screen.
class SpriteExt : public engine::Sprite {
public:
    static SpriteExt* create();
    static SpriteExt* create(const std::string& file);
    static SpriteExt* create(const std::string& file, const engine::Rect& rect);
    static SpriteExt* create(const engine::SpritePolygon& polygon);
    static SpriteExt* createWithTexture(engine::Texture* texture);
    static SpriteExt* createWithTexture(engine::Texture* texture, const engine::Rect& rect,
                                        bool rotated = false);
    static SpriteExt* createWithSpriteFrame(engine::SpriteFrame* frame);
    static SpriteExt* createWithSpriteFrameName(const std::string& name);
    static SpriteExt* createDebugSprite() { return create(); }
};

// Shows another picture in each language, and changes it with the language while it is on screen.
class LocalizationSprite : public SpriteExt {
public:
    static LocalizationSprite* create(const std::string& file);
    static LocalizationSprite* createWithSpriteFrameName(const std::string& name);

    void enableListenUpdatedLanguage();
    void disableListenUpdatedLanguage();

    void onEnter() override;
    void onExit() override;

private:
    void listen();
    void showCurrentLanguage();

    bool isListening_ = true;
    std::string frameName_, fileName_;  // without the language; one of them is set
};
