#include "liveops/seasonpass/SeasonPassItems.h"

#include <algorithm>

#include "ui/NodeUtil.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kLeastFill = 3 / 17.0f;  // of a bar that has begun

constexpr Size kItem{305, 305};

EventFace itemFace() {
    return {.button = SideButton::SeasonPass,
            .skeleton = kSpineSeasonPassItem + season::byTheme(0, 2, 4),
            .size = kItem,
            .badgeAt = season::byTheme(Vec2{245, 270}, Vec2{275, 275}, Vec2{275, 275}),
            .timer = _TimerOptions{.fontSize = 60,
                                   .color = 0xffffffff,
                                   .outline = season::byTheme(0xfd65ffffu, 0x3d429dffu, 0x923400ffu),
                                   .outlineWidth = 3,
                                   .width = design(season::byTheme(220.0f, 220.0f, 215.0f))},
            .timerY = season::byTheme(55.0f, 60.0f, 72.0f),
            .secondsLeft = season::secondsLeft,
            .waiting = [] { return current::seasonPass().getCanClaimRewardsCount(); }};
}

struct PanelLook {
    Size size;
    int skeleton;
    Vec2 skeletonAt;
    int barFrame;
    float barY;
    float fontSize;
    uint32_t outline;
    float timerY;
    Vec2 badgeAt;
};

PanelLook panelLook() {
    return {.size = season::byTheme(Size{450, 500}, Size{480, 500}, Size{460, 500}),
            .skeleton = kSpineSeasonPassItem + season::byTheme(1, 3, 5),
            .skeletonAt = season::byTheme(Vec2{225, 300}, Vec2{257, 230}, Vec2{240, 230}),
            .barFrame = season::byTheme(8, 10, 11),
            .barY = season::byTheme(122.0f, 120.0f, 122.0f),
            .fontSize = season::byTheme(52.0f, 52.0f, 60.0f),
            .outline = season::byTheme(0x75187dffu, 0x521d97ffu, 0x923400ffu),
            .timerY = season::byTheme(49.0f, 47.0f, 49.0f),
            .badgeAt = season::byTheme(Vec2{428, 192}, Vec2{443, 182}, Vec2{434, 182})};
}

}  // namespace

// --- The button ---

SeasonPassItem* SeasonPassItem::create() {
    return createWith<SeasonPassItem>([](SeasonPassItem& item) { return item.init({.size = kItem}); });
}

void SeasonPassItem::updateMenuItem() {
    current::seasonPass().didSyned();  // nothing flies to it
    if (theme_ != seasonPassThemeName()) {
        theme_ = seasonPassThemeName();
        setFace(itemFace());
    }
    MainMenuItem::updateMenuItem();
}

// --- The panel ---

SeasonPassPanel* SeasonPassPanel::create(const Callback& callback) {
    return createWith<SeasonPassPanel>([&](SeasonPassPanel& panel) { return panel.initPanel(callback); });
}

SeasonPassPanel::~SeasonPassPanel() {
    if (skeleton_) UISpineLoader::sharedInstance()->unload(skeleton_);
}

bool SeasonPassPanel::initPanel(const Callback& callback) {
    current::seasonPass().didSyned();
    if (!MergeLiveOpsPanel::initPanel(kPanelSeasonPass, {}, callback)) return false;
    setZoomActionEnable(false);
    sheet_.load("LiveOps/SeasonPass/SeasonPassPanel", kTextureWebp);
    updatePanel(false);
    return true;
}

void SeasonPassPanel::createTheme() {
    theme_ = seasonPassThemeName();
    const PanelLook look = panelLook();
    setContentSize(design(look.size));
    if (content_) content_->removeFromParent();
    if (const int old = std::exchange(skeleton_, look.skeleton)) UISpineLoader::sharedInstance()->unload(old);
    content_ = put(this, group(look.size), anchor::middle);
    if (UISpineAnimation* const picture = UISpineLoader::sharedInstance()->getAnimation(look.skeleton)) {
        put(content_.get(), picture, anchor::bottomLeft, look.skeletonAt);
        picture->setAnimation("Idle", true);
    }
    bar_ = put(content_.get(),
               ProgressNode::create(
                   {.backgroundFrame = "SeasonPassPanel/progressBg_" + std::to_string(look.barFrame) + ".png",
                    .barFrame = "SeasonPassPanel/progressBar.png",
                    .backgroundWidth = 330,
                    .barWidth = 340}),
               anchor::bottom, {0, look.barY}, 2);
    points_ = put(bar_.get(), TDLabelSpriteFrame::create("", "SeasonPassPanel/ProgressNumber/"),
                  anchor::middle, {}, 5);
    points_->setPerfectWidth(design(170));
    const TextLook letters{.size = 52, .outline = 0x46245eff, .outlineWidth = 3};
    maxLevel_ = put(bar_.get(), label(season::text("MaxLevel"), letters, {250}), anchor::middle, {}, 5);
    timerLabel_ = TimerLabel::create({.fontSize = look.fontSize,
                                      .color = 0xffffffff,
                                      .outline = look.outline,
                                      .outlineWidth = 4,
                                      .width = design(330)});
    put(content_.get(), timerLabel_.get(), anchor::bottom, {0, look.timerY}, 2);
}

void SeasonPassPanel::updatePanel(bool animated) {
    if (theme_ != seasonPassThemeName()) createTheme();
    const SeasonPassData& pass = current::seasonPass();
    const bool isLast = pass.getCurrentLevelDisplay() >= pass.getMaxLevel();
    const bool isFull = isLast && !pass.isSuperPassUnlocked();
    const int need = isLast ? pass.getMaxLevelNeedExp() : pass.getLevelNeedExpDisplay();
    const int have = pass.getCurrentExpDisplay();
    const float ratio =
        isFull ? 1 : std::clamp(static_cast<float>(have) / static_cast<float>(std::max(need, 1)), 0.0f, 1.0f);
    bar_->updateProgress(ratio > 0 ? std::max(ratio, kLeastFill) : 0, animated);
    points_->setString(std::to_string(have) + "/" + std::to_string(need));
    points_->setVisible(!isFull);
    maxLevel_->setVisible(isFull);
    timerLabel_->countDown(season::secondsLeft);
    showReminder(pass.getCanClaimRewardsCount());
}

Vec2 SeasonPassPanel::getCollectPosition() const { return NodeUtil::convertToWorldSpace(bar_); }
Vec2 SeasonPassPanel::getReminderPosition() { return design(panelLook().badgeAt); }
