#include "liveops/pinata/PinataPartyItems.h"

#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"
#include "framework/view/Tell.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;
using current::pinataParty;

namespace {

constexpr int kPictures[] = {1, 6, 2, 7, 4, 8, 5, 3};  // in the party's order

constexpr Vec2 kBoostAt{480, 80};
constexpr float kBoostLift = 12, kBatsWidth = 270;

constexpr Size kPanel{500, 600};
constexpr float kRopeTop = 1070, kSwing = 3, kSwingTime = 1.5f;  // degrees, seconds
constexpr float kPanelBatsWidth = 280;
constexpr _TimerOptions kPanelTimer{
    .fontSize = 50, .color = 0xffffffff, .outline = 0x9119c3ff, .outlineWidth = 3, .width = design(280)};
constexpr float kPanelTimerY = 50;

constexpr Vec2 kBadge{250, 270};
constexpr _TimerOptions kButtonTimer{
    .fontSize = 60, .color = 0xffffffff, .outline = 0x890099ff, .outlineWidth = 2, .width = design(220)};

std::string numbered(const char* prefix, int number) { return prefix + std::to_string(number) + ".png"; }

}  // namespace

int PinataRes::getResID(int index) {
    return index >= 1 && index <= static_cast<int>(std::size(kPictures)) ? kPictures[index - 1] : 1;
}

std::string PinataRes::getSkinName(int index) { return "Party_" + std::to_string(getResID(index)); }

// --- The bats ---

PinataPartyBatPanel::PinataPartyBatPanel() : party_(&pinataParty()) {}

bool PinataPartyBatPanel::init() {
    SpriteExt* const background = frame("PinataPartyAlert/batBg.png");
    setContentSize(background->getContentSize());
    put(this, background, anchor::middle);
    put(this, frame("PinataPartyAlert/icon_bat.png"), anchor::bottomLeft, {60, 65});
    put(this, frame("PinataPartyAlert/boostBg.png"), anchor::bottomLeft, kBoostAt);
    count_ =
        put(this, TDLabelSpriteFrame::create("", "PinataPartyAlert/BatNumber/"), anchor::middle, {-40, 0});
    count_->setPerfectWidth(design(kBatsWidth));

    menu_ = Menu::create();
    menu_->setPosition(Vec2());
    addChild(menu_);
    switch_ = addSwitch(MenuItemSpriteExt::create("PinataPartyAlert/button_boost_1.png",
                                                  "PinataPartyAlert/button_boost_2.png", nullptr),
                        "PinataPartyAlert/BoostNumber1/");
    shortSwitch_ =
        addSwitch(MenuItemSpriteExt::create("PinataPartyAlert/button_boost_3.png", nullptr, Size::zero),
                  "PinataPartyAlert/BoostNumber2/");
    updatePanel();
    return true;
}

PinataPartyBatPanel::Switch PinataPartyBatPanel::addSwitch(MenuItemSpriteExt* button,
                                                           const std::string& digits) {
    button->setCallback(onClick([this] { onSwitchBoost(); }));
    button->setZoomActionEnable(false);
    put(menu_.get(), button, anchor::bottomLeft, kBoostAt);
    return {button, put(button, TDLabelSpriteFrame::create("", digits), anchor::middle, {0, kBoostLift})};
}

void PinataPartyBatPanel::updatePanel() {
    const int bats = party_->getPointCount(), boost = party_->getSmashBoost();
    count_->setString(std::to_string(bats));
    for (const Switch& each : {switch_, shortSwitch_}) each.boost->setString("x" + std::to_string(boost));
    const bool isShort = boost > 1 && bats < boost;
    switch_.button->setVisible(!isShort);
    shortSwitch_.button->setVisible(isShort);
}

void PinataPartyBatPanel::onSwitchBoost() {
    if (!party_->isActive()) return;
    party_->switchSmashBoost();
    updatePanel();
    tell(switchBoostCallback);
}

// --- The row of pinatas ---

PinataStateMenuItem::PinataStateMenuItem() : party_(&pinataParty()) {}

bool PinataStateMenuItem::init(int index, const Callback& callback) {
    if (!initWithCallback(callback)) return false;
    index_ = index;
    background_ = frame("PinataPartyAlert/pinata_bg_1.png");
    setContentSize(background_->getContentSize());
    put(this, background_.get(), anchor::middle);
    put(this, frame(numbered("PinataPartyAlert/pinata_", PinataRes::getResID(index))), anchor::middle,
        {2, 2});
    updateMenuItem();
    return true;
}

void PinataStateMenuItem::updateMenuItem() {
    const int present = party_->getIndex();
    background_->setSpriteFrame(numbered("PinataPartyAlert/pinata_bg_", index_ > present ? 1 : 2));
    mark(mark_, index_ < present, this, "PinataPartyAlert/icon_mark.png", anchor::middle, {0, -25});
}

// --- The button on the home screen ---

PinataPartyMainItem::PinataPartyMainItem() : party_(&pinataParty()) {}

bool PinataPartyMainItem::init() {
    const bool made =
        MainMenuItem::init({.button = SideButton::PinataParty,
                            .picture = "LiveOps/PinataParty/MainItem/buttonBg.png",
                            .badgeAt = kBadge,
                            .timer = kButtonTimer,
                            .timerY = 75,
                            .secondsLeft = [party = party_] { return party->getRemainSeconds(); },
                            .waiting = [party = party_] { return party->getPointCount(); }});
    if (!made) return false;
    pinata_ = put(this, SpriteExt::create("LiveOps/PinataParty/MainItem/1.png"), anchor::bottom, {0, 235});
    put(this, SpriteExt::create("LiveOps/PinataParty/MainItem/timerBg.png"), anchor::bottom, {0, 75});
    updatePinata();
    return true;
}

void PinataPartyMainItem::updateMenuItem() {
    MainMenuItem::updateMenuItem();
    updatePinata();
}

// The last one stays when all are broken.
void PinataPartyMainItem::updatePinata() {
    if (!pinata_ || party_->isClaimAllRewards()) return;
    const std::string file = numbered("LiveOps/PinataParty/MainItem/", party_->getIndex());
    if (Files::shared().exists(file)) pinata_->setTexture(TextureCache::shared().load(file));
}

// --- The panel beside the customers ---

PinataPartyPanel* PinataPartyPanel::create(const Callback& callback) {
    return createWith<PinataPartyPanel>([&](PinataPartyPanel& panel) { return panel.initPanel(callback); });
}

PinataPartyPanel::PinataPartyPanel() : party_(&pinataParty()) {}

bool PinataPartyPanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelPinataParty, kPanel, callback)) return false;
    setZoomActionEnable(false);
    sheet_.load("LiveOps/PinataParty/PinataPartyPanel", kTextureWebp);
    createPinata();
    createBats();
    createTimer();
    updatePanel(false);
    return true;
}

// It hangs from the ceiling and swings.
void PinataPartyPanel::createPinata() {
    SpriteExt* const rope = put(this, frame("PinataPartyPanel/line.png"), anchor::bottom, {0, kRopeTop});
    rope->setAnchorPoint(anchor::top);
    rope->setRotation(-kSwing);
    rope->runAction(Repeat::create(
        Sequence::create(Ease::create(RotateTo::create(kSwingTime, kSwing), ease::sineInOut),
                         Ease::create(RotateTo::create(kSwingTime, -kSwing), ease::sineInOut))));
    pinata_ = put(rope, frame("PinataPartyPanel/pinata_1.png"), anchor::bottom);
}

void PinataPartyPanel::createBats() {
    SpriteExt* const background =
        put(this, frame("PinataPartyPanel/background.png"), anchor::bottom, {0, -6});
    background->setAnchorPoint(anchor::bottom);
    bat_ = put(background, frame("PinataPartyPanel/icon_bat.png"), anchor::bottomLeft, {60, 125});
    count_ = put(background, AnimateLabel::createWithSpriteFrame("", "PinataPartyPanel/BatNumber/"),
                 anchor::bottom, {20, 130});
    count_->setNumberFormatting(false);
    count_->setPerfectWidth(design(kPanelBatsWidth));
}

void PinataPartyPanel::createTimer() {
    timerLabel_ = put(this, TimerLabel::create(kPanelTimer), anchor::bottom, {0, kPanelTimerY});
}

void PinataPartyPanel::updatePanel(bool animated) {
    pinata_->setSpriteFrame(numbered("PinataPartyPanel/pinata_", PinataRes::getResID(party_->getIndex())));
    count_->updateLabelNumber(party_->getPointCount(), animated);
    scheduleUpdateTime();
}

Vec2 PinataPartyPanel::getCollectPosition() const { return NodeUtil::convertToWorldSpace(bat_); }
