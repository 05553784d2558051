#include "liveops/mission/MissionTabNode.h"

#include "ui/Format.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kDay{.outline = 0x00193095, .outlineWidth = 5};
constexpr ByLanguage kDayLineSpacing{-20, {{kLanguageThai, -45}}};

struct TabLook {
    const char* background;
    float fontSize, textY;
    ByLanguage textWidth;
    float lockY;
};

Node* tabLook(const TabLook& look, const MissionGroup* group, Ptr<SpriteExt>& lock) {
    SpriteExt* const plate = frame(look.background);
    LocalizedLabel* const day = label(util::Format(text("MissionAlert.day"), group->getDay()),
                                      kDay.sized(look.fontSize), {look.textWidth});
    day->setLineSpacing(design(kDayLineSpacing));
    put(plate, day, anchor::bottom, {0, look.textY});
    lock = put(plate, frame("MissionAlert/lock_tab.png"), anchor::bottom, {0, look.lockY});
    return plate;
}

}  // namespace

MissionTabNode* MissionTabNode::create(MissionGroup* group, const Callback& callback) {
    static constexpr TabLook kOff{"MissionAlert/tab_1.png", 65, 190, {130, {{kLanguageItalian, 155}}}, 80};
    static constexpr TabLook kOn{"MissionAlert/tab_2.png", 80, 165, {150, {{kLanguageItalian, 175}}}, 75};
    return createWith<MissionTabNode>([&](MissionTabNode& tab) {
        tab.group_ = group;
        if (!tab.RadioMenuItem::init(tabLook(kOff, group, tab.locks_[0]), tabLook(kOn, group, tab.locks_[1]),
                                     callback))
            return false;
        tab.refresh();
        return true;
    });
}

void MissionTabNode::refresh() {
    for (SpriteExt* const lock : locks_) lock->setVisible(group_->isLocked());
    showReminder(group_->getCanClaimCount());
}

void MissionTabNode::switchMenuItem(bool isOn) {
    RadioMenuItem::switchMenuItem(isOn);
    if (group_ && locks_[1]) refresh();  // its place depends on the look
}

Vec2 MissionTabNode::getReminderPosition() { return design(isOn() ? Vec2{190, 260} : Vec2{150, 255}); }
