/*
 * Builds the confirmation cards shown before a rare tool is used, and sees to it that the caller
 * gets an answer. Each createView() runs the one of its base first, then adds its own text,
 * pictures and buttons on top. OK goes through confirm(), which marks the alert as answered before
 * it closes; a dismiss() without that mark is reported as a cancel.
 */
#include "merge/iteminfo/UseItemAlert.h"

#include "ui/AlertMenuItem.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/TDRadioMenu.h"

using namespace engine;

namespace {

constexpr float kColumn = 200;     // between the pictures of an exchange
constexpr float kResultRow = 150;  // of two results, above and below the middle
constexpr float kOptionPitch = 440;

}  // namespace

UseItemAlert::UseItemAlert(MergeItemData* item, Size size, Vec2 closeAt)
    : AlertBoard(card(size, closeAt)), item_(item) {
    look_.sheets = {"MergeLayer/Alert/UseItemAlert"};
}

bool UseItemAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(MergeItemRes::getItemName(item_->getItemID(), item_->getItemLevel()));
    return true;
}

// However it closes, the tool in the player's hand waits for an answer.
void UseItemAlert::dismiss(bool animated) {
    // Worked out before the base call closes the alert. If it was already dismissed, no second
    // cancel goes out.
    const bool isCancelled = !isConfirmed_ && !isDidDismiss();
    AlertBoard::dismiss(animated);
    if (isCancelled && cancelCallback) cancelCallback();
}

void UseItemAlert::confirm(const std::function<void()>& call) {
    // Set before the callback and the closing, or dismiss() would take this for a cancel and run
    // cancelCallback as well.
    isConfirmed_ = true;
    if (call) call();
    dismissAlert();
}

void UseItemAlert::putInfo(const char* key, Size fit, float y) {
    put(this, label(text(key, kMergeTextFile), style::info.sized(75), fit), anchor::bottom, {0, y});
}

void UseItemAlert::putItem(ItemID itemID, int itemLevel, Vec2 at) {
    SpriteExt* const ground = put(this, frame("UseItemAlert/bg.png"), anchor::bottom, at);
    put(ground, itemPicture(itemID, itemLevel), anchor::middle);
}

void UseItemAlert::putExchange(MergeItemData* target, float y) {
    // The columns are 200 apart: tool at -400, plus at -200, target at 0, arrow at 200. The
    // results at 400 are left to the caller, as their level and number depend on the tool.
    putItem(item_->getItemID(), item_->getItemLevel(), {-2 * kColumn, y});
    put(this, frame("UseItemAlert/+.png"), anchor::bottom, {-kColumn, y});
    putItem(target->getItemID(), target->getItemLevel(), {0, y});
    put(this, frame("UseItemAlert/arrow.png"), anchor::bottom, {kColumn, y});
    // The lambda reads confirmCallback when OK is tapped, so it can still be set after the alert
    // is built.
    addAnswers({text("Common.Cancel")}, {text("Common.OK"), [this] { confirm(confirmCallback); }}, 230);
}

// --- Tools ---

UseRainbowItemAlert::UseRainbowItemAlert(MergeItemData* rainbow, MergeItemData* target)
    : UseItemAlert(rainbow, {1531, 1300}, {1440, 1000}), target_(target) {}

bool UseRainbowItemAlert::createView() {
    constexpr float kRow = 570;
    if (!UseItemAlert::createView()) return false;
    putInfo("ItemRainbow.useInfo", {1250, 250}, 860);
    putExchange(target_, kRow);
    // One level up: a target of level 4 is shown becoming level 5.
    putItem(target_->getItemID(), target_->getItemLevel() + 1, {2 * kColumn, kRow});
    return true;
}

UseScissorsItemAlert::UseScissorsItemAlert(MergeItemData* scissors, MergeItemData* target)
    : UseItemAlert(scissors, {1531, 1500}, {1440, 1200}), target_(target) {}

bool UseScissorsItemAlert::createView() {
    constexpr float kRow = 670;
    if (!UseItemAlert::createView()) return false;
    putInfo("ItemScissors.useInfo", {1250, 250}, 1080);
    putExchange(target_, kRow);
    // Cutting a level 5 target shows two pictures of level 4, at heights 820 and 520, which is 150
    // above and below the row.
    for (const float y : {kRow + kResultRow, kRow - kResultRow})
        putItem(target_->getItemID(), target_->getItemLevel() - 1, {2 * kColumn, y});
    return true;
}

// --- Choice ---

UseChoiceItemAlert::UseChoiceItemAlert(MergeItemData* choice)
    : UseItemAlert(choice, {1531, 1555}, {1435, 1255}) {}

bool UseChoiceItemAlert::createView() {
    if (!UseItemAlert::createView()) return false;
    putInfo("ItemChoice.useInfo", {1250}, 1155);
    TDRadioMenu* const options = TDRadioMenu::create();
    // As large as the alert, so that positions inside the menu match positions on the alert.
    options->setContentSize(getContentSize());
    put(this, options, anchor::middle);
    // Starts one pitch left of the middle, so three options stand at -440, 0 and 440.
    float x = -kOptionPitch;
    for (MergeItemData* const option : item_->getOptionsItems()) {
        put(options, createOption(option), anchor::bottom, {x, 740});
        x += kOptionPitch;
    }
    ok_ = addAnswer({text("Common.OK"),
                     [this] {
                         confirm([this] {
                             if (choiceCallback) choiceCallback(chosen_);
                         });
                     }},
                    255);
    // Until an option is tapped chosen_ is null, and OK would hand that to choiceCallback.
    ok_->setEnabled(false);
    return true;
}

MenuItem* UseChoiceItemAlert::createOption(MergeItemData* option) {
    SpriteExt* const chosen = frame("UseItemAlert/optionItemBg_2.png");
    put(chosen, frame("UseItemAlert/selected.png"), anchor::bottom, {0, 80});
    MenuItemSpriteExt* const card =
        MenuItemSpriteExt::create(frame("UseItemAlert/optionItemBg_1.png"), chosen,
                                  onClick([this, option = Ptr<MergeItemData>(option)] {
                                      // A later tap simply replaces the choice; nothing is
                                      // reported before OK.
                                      ok_->setEnabled(true);
                                      chosen_ = option;
                                  }));
    card->setZoomActionEnable(false);
    put(card, itemPicture(option->getItemID(), option->getItemLevel(), 1.15f), anchor::bottom, {0, 355});
    return card;
}
