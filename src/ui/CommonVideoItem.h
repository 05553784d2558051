#pragma once

#include <string>

#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"

// Lengths are design units.
struct _VideoItemOptions {
    std::string normalFrame{}, selectedFrame{}, disabledFrame{};
    std::string videoIcon{}, noVideoIcon{};
    std::string loadingIcon = "Common/loading.png", waitingIcon = "Common/cd.png";
    float iconScale = 1;
    float statusIconScale = 0;  // of the icons for loading and waiting; 0: as the other
    float iconX = 0;            // from the left edge
    std::string title = text("Common.Free");
    TextLook titleLook{.size = 0, .outline = 0x000000ff, .shadow = 0x000000ff};
    float loadingFontSize = 0;  // 0: as the title's
    float timeFontSize = 0;
    float titleOffset = 0;           // of all texts, from the middle
    float titleReservedWidth = 190;  // of the button, for the icon
    engine::Vec2 reminderOffset{};   // from the upper right corner, inwards
    float width = 500;
};

// Offers a rewarded video. Its owner knows whether there is one, and tells the button what to show.
class CommonVideoItem : public MenuItemSpriteExt {
public:
    static CommonVideoItem* create(const Callback& callback, const _VideoItemOptions& options);
    static CommonVideoItem* createGreenSmall(const Callback& callback, float width);
    static CommonVideoItem* createGreenBig(const Callback& callback, float width);
    static CommonVideoItem* createBlueSmall(const Callback& callback, float width);
    static CommonVideoItem* createBlueSmallWithIcon(const Callback& callback, float width,
                                                    const std::string& icon);
    static CommonVideoItem* createBlueMedium(const Callback& callback, float width);
    static CommonVideoItem* createBlueBig(const Callback& callback, float width);

    // --- One of three looks
    void showTitle(bool available);
    void showLoading();
    void showCD();  // waits; the time is told by `updateTimeLabel`
    void updateTimeLabel(int seconds);

    void setTitleString(const std::string& title);
    void setRemiderEnabled(bool enabled);  // the badge of an available video
    bool isRemiderEnabled() const { return isReminderEnabled_; }
    void updateVideoReminder(bool isShown);

    void setEnabled(bool enabled) override;
    engine::Vec2 getReminderPosition() override;

protected:
    bool initItem(const Callback& callback, const _VideoItemOptions& options);

private:
    void show(LabelExt* label, const std::string& icon, float iconScale);
    LabelExt* addText(LabelExt* label, float y);
    void createTimeLabel();
    void wait();
    float getStatusIconScale() const;
    const std::string& getIconFrameName(bool available) const {
        return available ? options_.videoIcon : options_.noVideoIcon;
    }

    _VideoItemOptions options_;
    bool isReminderEnabled_ = true;
    engine::Ptr<SpriteExt> icon_;
    engine::Ptr<LabelExt> titleLabel_, loadingLabel_, timeLabel_;  // made when first shown
};
