#include "settings/UpdateAlerts.h"

#include "config/Reward.h"
#include "data/Current.h"
#include "framework/system/TDAppHelper.h"
#include "ui/CommonItems.h"
#include "ui/GridNode.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kEnergy = 50;  // for an update

constexpr TextLook kReminderTitle{
    .size = 90, .outline = 0xbb1b05ff, .shadow = 0xb31905ff, .shadowOffset = {0, -4}};
constexpr ByLanguage kReminderTitleY{170, {{kLanguageHindi, 160}}};
constexpr TextLook kMessage{.size = 80, .color = 0xcb634dff, .shadow = 0xfff4e2bf, .shadowOffset = {2, -2}};
constexpr TextLook kRewardTitle{.outline = 0xb9604eff, .shadow = 0xb9604eff};
constexpr TextLook kAmount{
    .size = 90, .color = 0xffe844ff, .outline = 0xba4c00ff, .shadow = 0xc14629ff, .shadowOffset = {0, -2}};

AlertLook updateLook(const char* sheet) {
    return {.background = "Alert/UpdateAlert/UpdateAlertBg.webp",
            .scale = 1.1f,
            .sheets = {sheet, "Common/RewardNode"}};
}

LocalizedLabel* amount() { return label(std::to_string(kEnergy), kAmount); }

CommonTitleItem* button(const char* frame, const char* title, std::function<void()> call) {
    return CommonTitleItem::create(
        onClick(std::move(call)),
        {.normalFrame = frame, .title = text(title), .fontSize = 95, .width = 500, .titleWidth = 440});
}

}  // namespace

// --- The reminder ---

UpdateReminderAlert::UpdateReminderAlert()
    : AlertBoard([] {
          AlertLook look = updateLook("Alert/UpdateAlert/UpdateReminderAlert");
          look.close = "UpdateReminderAlert/button_close.png";
          look.closeAt = {1260, 1520};
          return look;
      }()) {}

bool UpdateReminderAlert::createView() {
    if (!AlertBoard::createView()) return false;
    Node* const plate = put(this, frame("UpdateReminderAlert/titleBg.png"), anchor::bottomLeft, {6, 1480}, 2);
    plate->setAnchorPoint(anchor::left);
    put(plate, label(text("UpdateAlert.title_1"), kReminderTitle, {560}), anchor::bottomLeft,
        {425, kReminderTitleY})
        ->setRotation(-6);

    put(this, picture("Alert/UpdateAlert/UpdateReminderCell.webp"), anchor::bottomLeft, {700, 1180}, 1);
    put(this, label(text("UpdateAlert.info_1"), kMessage, {1080, 200}), anchor::bottomLeft, {700, 715});

    Node* const reward = put(this, frame("UpdateReminderAlert/rewardBg.png"), anchor::bottomLeft, {700, 450});
    put(reward,
        GridNode::create(design(20), label(text("UpdateAlert.rewards"), kRewardTitle),
                         frame("RewardNode/energy.png"), amount()),
        anchor::middle);

    put(menu_.get(),
        button("UpdateReminderAlert/buttonBg.png", "UpdateAlert.update", [this] { updateMenuItemAction(); }),
        anchor::bottomLeft, {700, 200});
    return true;
}

void UpdateReminderAlert::updateMenuItemAction() {
    if (!isTestAlert()) {
        DataManager::sharedAppInfo()->didClickUpdateVersion();
        TDAppHelper::showStore(false);
    }
    dismiss(true);
}

// --- The reward ---

UpdateRewardAlert::UpdateRewardAlert() : AlertBoard(updateLook("Alert/UpdateAlert/UpdateRewardAlert")) {}

bool UpdateRewardAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, label(text("UpdateAlert.title_2"), style::info.sized(90), {1100}), anchor::bottomLeft,
        {700, 1450});
    LocalizedLabel* const message = label(text("UpdateAlert.info_2"), kMessage.sized(70), {1150, 560});
    message->setAlignment(TextHAlignment::Left, TextVAlignment::Top);
    put(this, message, anchor::bottomLeft, {700, 1340})->setAnchorPoint(anchor::top);
    put(this, picture("Alert/UpdateAlert/UpdateRewardCell.webp"), anchor::bottomLeft, {330, 410});
    energyIcon_ = frame("RewardNode/energy.png");
    put(this, GridNode::create(design(10), energyIcon_.get(), amount()), anchor::bottomLeft, {955, 525});
    put(menu_.get(),
        button("UpdateRewardAlert/buttonBg.png", "Common.Claim", [this] { claimMenuItemAction(); }),
        anchor::bottomLeft, {955, 280});
    return true;
}

void UpdateRewardAlert::claimMenuItemAction() {
    if (!isTestAlert()) {
        Reward* const reward = Reward::create(kRewardEnergy, kEnergy);
        const bool flies = static_cast<bool>(collectRewardCallback);
        current::user().addReward(reward, {.display = flies});
        DataManager::sharedAppInfo()->didClaimUpdateReward();
        if (flies) collectRewardCallback(NodeUtil::convertToWorldSpace(energyIcon_), reward);
    }
    dismiss(true);
}
