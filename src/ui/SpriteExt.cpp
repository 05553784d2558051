/*
 * Creates sprites that end up empty when their picture can't be loaded, and a kind whose picture
 * follows the language. LocalizationSprite keeps its name without the language and resolves it at
 * creation and again at each language event. isListening_ holds only the wish to follow the
 * language; the listener itself is added on entering and removed on leaving the screen.
 */
#include "ui/SpriteExt.h"

#include "common/EventManager.h"
#include "engine/draw/TextureCache.h"
#include "framework/event/TDEventCenter.h"
#include "framework/localization/TDLocalizedFile.h"

using namespace engine;
using namespace tandrel2d;

namespace {

template <class Init>
SpriteExt* orEmpty(Init&& init) {
    // The plain init runs only when the given one fails.
    return createWith<SpriteExt>([&](SpriteExt& sprite) { return init(sprite) || sprite.init(); });
}

std::string localized(const std::string& name) {
    return TDLocalizedFile::sharedInstance()->getLocalizedFile(name, false);
}

}  // namespace

SpriteExt* SpriteExt::create() { return engine::create<SpriteExt>(); }

SpriteExt* SpriteExt::create(const std::string& file) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithFile(file); });
}

SpriteExt* SpriteExt::create(const std::string& file, const Rect& rect) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithFile(file, rect); });
}

SpriteExt* SpriteExt::create(const SpritePolygon& polygon) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithPolygon(polygon); });
}

SpriteExt* SpriteExt::createWithTexture(Texture* texture) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithTexture(texture); });
}

SpriteExt* SpriteExt::createWithTexture(Texture* texture, const Rect& rect, bool rotated) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithTexture(texture, rect, rotated); });
}

SpriteExt* SpriteExt::createWithSpriteFrame(SpriteFrame* frame) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithSpriteFrame(frame); });
}

SpriteExt* SpriteExt::createWithSpriteFrameName(const std::string& name) {
    return orEmpty([&](SpriteExt& sprite) { return sprite.initWithSpriteFrameName(name); });
}

// --- By language ---

LocalizationSprite* LocalizationSprite::create(const std::string& file) {
    return createWith<LocalizationSprite>([&](LocalizationSprite& sprite) {
        // Stored whether or not the load succeeds, so a picture missing in one language can still
        // appear after a change to another.
        sprite.fileName_ = file;
        return sprite.initWithFile(localized(file)) || sprite.init();
    });
}

LocalizationSprite* LocalizationSprite::createWithSpriteFrameName(const std::string& name) {
    return createWith<LocalizationSprite>([&](LocalizationSprite& sprite) {
        sprite.frameName_ = name;
        return sprite.initWithSpriteFrameName(localized(name)) || sprite.init();
    });
}

// The callback holds a bare `this`, so the listener must be gone before the sprite is; onExit sees
// to that.
void LocalizationSprite::listen() {
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedLanguage, this,
                                                 [this](TDEvent*) { showCurrentLanguage(); });
}

void LocalizationSprite::enableListenUpdatedLanguage() {
    // Keeps a second call from adding a second listener. Off screen only the flag is set, and
    // onEnter does the rest.
    if (isListening_) return;
    isListening_ = true;
    if (isRunning()) listen();
}

void LocalizationSprite::disableListenUpdatedLanguage() {
    if (!isListening_) return;
    // Without clearing the flag, the next onEnter would add the listener again.
    isListening_ = false;
    TDEventCenter::sharedInstance()->removeListener(EventManager::kEventUpdatedLanguage, this);
}

void LocalizationSprite::onEnter() {
    SpriteExt::onEnter();
    if (isListening_) listen();
}

void LocalizationSprite::onExit() {
    // The flag stays as it is, so a sprite that is taken off and put back listens again.
    TDEventCenter::sharedInstance()->removeListener(this);
    SpriteExt::onExit();
}

void LocalizationSprite::showCurrentLanguage() {
    // A filled frameName_ marks a sprite made from a frame; otherwise fileName_ counts.
    if (!frameName_.empty()) return setSpriteFrame(localized(frameName_));
    Texture* const texture = TextureCache::shared().load(localized(fileName_));
    // Checked before the sprite is touched, so the old picture stays when the new one can't be
    // loaded.
    if (texture) initWithTexture(texture);
}
