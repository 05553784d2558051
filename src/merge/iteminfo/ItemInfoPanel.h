#pragma once

#include <functional>

#include "data/merge/MergeTilePageData.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "merge/board/MergeItemNode.h"
#include "merge/iteminfo/ItemInfoButtons.h"
#include "ui/CountdownLabel.h"
#include "ui/FlambeModeTimerLabel.h"
#include "ui/Look.h"
#include "ui/ProgressNode.h"

// The bar under the board: tells about the selected item and offers what can be done with it. It changes no
// data itself: the screen around it does, through the call-backs.
//
// The sources: _Cookware (what cooks, and what it could cook), _CoolDown (of generators).
class ItemInfoPanel : public engine::Node {
public:
    static ItemInfoPanel* create(MergeTilePageData* page) { return engine::makePooled<ItemInfoPanel>(page); }
    explicit ItemInfoPanel(MergeTilePageData* page);  // without a page nothing is free

    using ItemCallback = std::function<void(MergeItemNode*)>;
    ItemCallback deleteItemCallback, sellItemCallback, openItemCallback, breakBubbleCallback;
    std::function<bool(MergeItemNode*)> undoItemCallback;  // false: the item stays sold
    std::function<void(ItemID, int)> showItemInfoCallback;
    std::function<void(MergeItemNode*, MergeItemData*, engine::Vec2)> returnIngredientCallback;
    ItemCallback startCookCallback, cancelCookCallback, skipCookingCallback;
    std::function<bool(MergeItemNode*)> skipCoolDownCallback;  // true when it was paid
    std::function<bool(MergeItemNode*)> showVideoAdCallback;   // true when it started
    std::function<void()> checkVideoAdStatusCallback;
    std::function<void()> freeRefillGuideCallback;  // a generator could be refilled for nothing

    void updatePanel(MergeItemNode* node);  // the selected item, or null
    void reload();                          // reads the selected item again
    bool isCurrentItemNode(const MergeItemNode* node) const { return node && node == node_; }
    // In the cookware that it shows.
    engine::Node* getFirstIngredient() const { return chips_->getChildByTag(0); }

    // --- For guides: the two buttons are lifted into their overlay. Null until they were first shown.
    MenuItemSpriteExt* getSkipButton() const { return skipCooking_; }
    MenuItemSpriteExt* getSkipCoolDownButton() const { return skipCoolDown_; }
    void restoreSkipButton() { restore(skipCooking_); }  // when somebody has left it elsewhere
    void restoreSkipCoolDownButton() { restore(skipCoolDown_); }
    bool canGuideCookIngredients() const;
    bool canGuideSpeedUpCook() const;
    bool canGuideSkipCoolDown() const;

    void onUpdateVideoAdStatus();  // of the video that refills a generator

    void update(float seconds) override;  // while a dish cooks

private:
    static constexpr engine::Vec2 kActionPlace{970, 125};

    // --- What it shows. Each part is made when it is first shown, and hidden by the next reload.
    template <class T, class Make>
    T* show(engine::Ptr<T>& part, Make make) {
        if (!part) {
            part = make();
            parts_.append(part);
        }
        part->setVisible(true);
        return part;
    }
    template <class T>
    static T* putLeft(engine::Node* parent, T* child, engine::Vec2 at) {  // with its left end there
        put(parent, child, anchor::bottomLeft, at)->setAnchorPoint(anchor::left);
        return child;
    }
    void hideAll();
    void showItem();
    void showHint(const char* key);
    void showTitle(MergeItemData* item);
    void showInfo(const std::string& text);
    std::string infoText(MergeItemData* item) const;
    const char* firstInfo(MergeItemData* item) const;
    bool isBoxWaiting() const { return page_ && page_->checkUnlockingBoxItem(); }
    void showItemIcon(MergeItemData* item);

    // --- The one action at the right end
    template <class T, class Make>
    T* showAction(engine::Ptr<T>& button, const char* title, Make make) {
        showActionTitle(title);
        action_ = show(button, [&] { return placeAction(make()); });
        return button;
    }
    template <class T>
    T* placeAction(T* button) {
        return put(menu_.get(), button, anchor::bottomLeft, kActionPlace);
    }
    void showActionTitle(const char* key);
    void showActionOf(MergeItemData* item);
    void showUndo();
    void followAction();  // after every change of it
    void restore(MenuItemSpriteExt* button);

    // --- Taps of the player. They wait while the board moves the item; the one action answers like a price.
    std::function<void()> withItem(ItemCallback call);
    engine::MenuItem::Callback onTap(ItemCallback call) { return onClick(withItem(std::move(call))); }
    engine::MenuItem::Callback onAction(ItemCallback call);
    template <class Chip>
    engine::MenuItem::Callback onChip(std::function<void(MergeItemNode*, Chip*)> action) {
        return [this, action](engine::Ref* sender) {
            const engine::Ptr<Chip> chip = static_cast<Chip*>(sender);  // the action may remove it
            onTap([&](MergeItemNode* node) { action(node, chip); })(sender);
        };
    }
    engine::MenuItem::Callback onInfo();
    void giveAway(const ItemCallback& callback);
    void undo(MergeItemNode* node);

    // --- _Cookware
    void showCookware(MergeItemData* item);
    void showCookInfoButton();
    void showCookProgress();
    void showDish(MergeItemData* dish);
    std::vector<int> getNeededDishes(MergeItemData* item) const;
    engine::Node* createStrip();
    void showCookIngredients(MergeItemData* item);
    void showNextDish(float seconds);
    void showDishInStrip();
    struct Chip {  // one that lies in the cookware, or one that is still missing
        engine::Ptr<MergeItemData> ingredient{};
        ItemID itemID = 0;
        int itemLevel = 0;
        bool isOnBoard = false;
        bool operator==(const Chip&) const = default;
    };
    std::vector<Chip> chipsFor(const MergeItemCfg* dish) const;
    void showChips(const MergeItemCfg* dish);
    engine::Node* createChip(const Chip& chip);
    void placeIngredient(engine::Node* chip, int place);
    void updateIngredientsScrollLayer(int chips);
    void showCookButton(ItemID dishID, int dishLevel, bool isPreview);

    // --- _CoolDown
    void showProduceCoolDown();
    void updateProduceCoolDown(float seconds);
    int getProduceCoolDownCost() const;
    bool hasFreeRefill() const;
    void updateProduceVideoButton();
    void setProduceVideoButtonLoading(bool isLoading);

    const engine::Ptr<MergeTilePageData> page_;
    engine::Ptr<MergeItemNode> node_;
    bool isSold_ = false;  // or deleted: it waits for its undo until another item is selected

    engine::Ptr<engine::Menu> menu_;
    const engine::Node* action_ = nullptr;             // at the right end; null for none
    std::pair<const engine::Node*, bool> lastAction_;  // that stood there, and whether for diamonds
    engine::Vector<engine::Node*> parts_;              // all that follow
    engine::Ptr<LabelExt> info_, titleLabel_, actionTitle_, sold_;
    engine::Ptr<Scale9SpriteExt> title_;
    engine::Ptr<MenuItemSpriteExt> titleInfo_, cookInfo_, break_, delete_, undoCook_, video_;
    engine::Ptr<ItemInfoOpenButton> open_;
    engine::Ptr<ItemInfoSellButton> sell_;
    engine::Ptr<ItemInfoCancelButton> undo_;
    engine::Ptr<ItemInfoSkipButton> skipCooking_, skipCoolDown_;
    engine::Ptr<SpriteExt> iconGround_, icon_, videoIcon_;

    engine::Ptr<ProgressNode> cookProgress_;
    engine::Ptr<CountdownLabel> cookTime_;
    engine::Ptr<engine::Node> dish_;
    engine::Ptr<SpriteExt> dishIcon_;

    engine::Ptr<engine::Node> strip_;  // of ingredients
    engine::Ptr<tandrel2d::TDScrollLayer> ingredients_;
    engine::Ptr<tandrel2d::TDScrollMenu> chips_;
    std::vector<Chip> shownChips_;  // tagged with their places
    engine::Ptr<ItemInfoCookButton> cook_;
    std::vector<int> neededDishes_;  // item indexes; the strip shows one after the other
    int nextDish_ = 0;

    engine::Ptr<engine::Node> coolDown_;
    engine::Ptr<FlambeModeTimerLabel> coolDownTime_;
};
