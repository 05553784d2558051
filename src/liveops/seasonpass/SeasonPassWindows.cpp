#include "liveops/seasonpass/SeasonPassWindows.h"

#include <utility>

#include "liveops/seasonpass/SeasonPassUI.h"
#include "ui/CommonItems.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

Size stateSize() { return season::byTheme(Size{1620, 2320}, Size{1620, 2331}, Size{1620, 2225}); }

constexpr TextLook kHelpTitle{.size = 140,
                              .outline = 0xab1d00ff,
                              .outlineWidth = 6,
                              .gradientTop = 0xffff5fff,
                              .gradientBottom = 0xffc100ff};
constexpr TextLook kHelpText{
    .size = 70, .outline = 0xd65528ff, .outlineWidth = 2, .shadow = 0xc65730ff, .shadowOffset = {0, -2}};

}  // namespace

// --- Begin and end ---

SeasonPassStateAlert::SeasonPassStateAlert(bool isOver)
    : AlertBoard({.size = stateSize(),
                  .close = season::themedFrame("close"),
                  .closeAt = season::byTheme(Vec2{1436, 1948}, Vec2{1540, 1969}, Vec2{1510, 1930}),
                  .perfectHeight = season::byTheme(3010.0f, 3010.0f, 3100.0f),
                  .sheets = {"LiveOps/SeasonPass/SeasonPassUI"}}),
      isOver_(isOver) {}

bool SeasonPassStateAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, picture(seasonPassThemeFile("start")), anchor::bottomLeft,
        {810, season::byTheme(735.0f, 793.0f, 735.0f)}, -2);
    put(this, season::dialogBorder(stateSize()), anchor::middle, {}, -1);
    const TextLook look{.size = 70, .outline = season::byTheme(0x19054dffu, 0x19054dffu, 0x081107ffu)};
    put(this, label(season::text(isOver_ ? "FinishInfo" : "StartInfo"), look, {1135, 250}),
        anchor::bottomLeft, {810, season::byTheme(350.0f, 365.0f, 335.0f)});
    const auto answer = [this] {
        didClickPlay_ = !isOver_;
        dismissAlert();
    };
    put(menu_.get(),
        CommonTitleItem::createWide(season::text(isOver_ ? "Continue" : "Play"), onClick(answer), 625),
        anchor::bottomLeft, {810, season::byTheme(65.0f, 80.0f, 60.0f)});
    return true;
}

// --- Help ---

SeasonPassHelpAlert::SeasonPassHelpAlert()
    : AlertBoard({.size = {1620, 2880}, .sheets = {"LiveOps/SeasonPass/SeasonPassUI"}}) {}

bool SeasonPassHelpAlert::createView() {
    if (!AlertBoard::createView()) return false;
    const auto add = [this](Node* piece, Vec2 at) { return put(this, piece, anchor::bottomLeft, at); };
    add(label(season::text("Help"), kHelpTitle, {1300}), {810, 2650});
    add(picture("MergeLayer/Alert/FireModeTip_1.webp"), {491, 2150})->setScale(1.1f);
    add(picture(season::file("help_progress")), {1140, 1568});
    add(seasonPassPoint(), {878, 1568})->setScale(0.84f);
    add(picture(season::file("help_rewards")), {512, 1031});
    add(season::frame("help_arrow"), {1011, 1863});
    add(season::frame("help_arrow"), {1054, 1176})->setRotation(96);
    add(label(text("SummerGardenHelp.info_5"), kHelpText, {700}), {491, 1800});
    add(label(season::text("HelpPoints"), kHelpText, {700}), {1140, 1458});
    add(label(text("PinataPartyHelp.info_3"), kHelpText, {700}), {498, 790});
    add(picture(season::file("help_passes")), {253, 439});
    LocalizedLabel* const passes = label(season::text("HelpPassInfo"), kHelpText, {1080, 210});
    passes->setAlignment(TextHAlignment::Left, TextVAlignment::Center);
    add(passes, {452, 450})->setAnchorPoint(anchor::left);
    add(label(text("TapToContinue"), kHelpText.sized(80), {1300}), {810, 150});
    return true;
}

void SeasonPassHelpAlert::onTouchEnded(Touch*, Event*) {
    if (!isEnabled()) return;
    playEffect(kSoundButtonClick);
    dismissAlert();
}

// --- Rewards ---

SeasonPassRewardsAlert::SeasonPassRewardsAlert(const Vector<Reward*>& rewards, UISpineAnimation* box)
    : ClaimRewardsLayer(Reward::combineRewards(rewards), box) {
    held_ = rewards;
}

void SeasonPassRewardsAlert::claimMenuItemAction(Ref* sender) {
    if (!collectRewardCallback) return ClaimRewardsLayer::claimMenuItemAction(sender);
    if (claimCallback) claimCallback(sender);
    const Vector<Reward*> flying = std::exchange(held_, {});
    for (Reward* const reward : flying) {
        Vec2 from = NodeUtil::convertToWorldSpace(layerContainer_);
        for (RewardNode* const node : rewardNodes_) {
            const Reward* const shown = node->getReward();
            if (shown->getType() != reward->getType() || shown->getItemID() != reward->getItemID() ||
                shown->getItemLevel() != reward->getItemLevel())
                continue;
            from = NodeUtil::convertToWorldSpace(node);
            break;
        }
        collectRewardCallback(from, reward);
    }
    dismiss(true);
}
