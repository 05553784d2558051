#include "app/GameApplication.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "host/Launcher.h"
#include "merge/board/MergeItemPanel.h"
#include "support/BoardStand.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr int kPanelZ = 40, kTipZ = 50;
constexpr Vec2 kPanelLift{0, 35}, kReminderLift{0, 60};
constexpr Color4 kGround{156, 204, 152, 255};

// Shows in its plainest form what the merge screen shows around the board.
class BoardScene : public BoardStand {
public:
    static BoardScene* create(MergeTilePageData* page) {
        return createWith<BoardScene>([page](BoardScene& scene) { return scene.initStand(page); });
    }

    void showTip(TipType type, Vec2 at) override {
        Node* const tip = put(this, label(tipText(type), style::hint), anchor::middle, {}, kTipZ);
        floatAway(tip, (convertToNodeSpace(at) - getContentSize().corner() / 2) * kDesignScale);
        tip->runAction(Sequence::create(Delay::create(2), RemoveSelf::create()));
    }
    void showItemTipPanel(MergeItemNode* node) override {
        MergeItemTipPanel* const panel = MergeItemTipPanel::create(node);
        panel->onCoinsAction = [this](MergeItemNode* item) {
            if (board()->onItemDidDiamondsSkip(item)) closePanel();
        };
        panel->onCollectAction = [this](MergeItemNode* item) { board()->collectItem(item); };
        open(panel, node);
    }
    void showItemCookPanel(MergeItemNode* node) override {
        MergeItemCookPanel* const panel = MergeItemCookPanel::create(node);
        panel->onCookAction = [this](MergeItemNode* cookware) { board()->onStartCooking(cookware); };
        open(panel, node);
    }
    void hiddenItemTipPanel(MergeItemNode* node) override {
        if (panel_ && panel_->getItemNode() == node) closePanel();
    }
    void hiddenItemCookPanel() override { closePanel(); }
    void showItemReminder(MergeItemNode* node, int itemIndex, ItemReminderType type) override {
        MergeItemReminder* const reminder = MergeItemReminder::create(itemIndex, type);
        addChild(reminder, kTipZ);
        reminder->setPosition(placeOf(node) + design(kReminderLift));
        reminder->showAction();
    }

private:
    Vec2 placeOf(const MergeItemNode* node) {
        return convertToNodeSpace(NodeUtil::convertToWorldSpace(node));
    }
    void open(MergeItemPanel* panel, const MergeItemNode* node) {
        closePanel();
        panel_ = panel;
        panel->onTouchOutside = [this] { closePanel(); };
        addChild(panel, kPanelZ);
        panel->showAction(placeOf(node) + design(kPanelLift));
    }
    void closePanel() {
        if (const Ptr<MergeItemPanel> panel = std::exchange(panel_, nullptr)) panel->hiddenAction();
    }

    Ptr<MergeItemPanel> panel_;
};

// Starts like the game and shows a board with some of every item.
class BoardApplication : public GameApplication {
public:
    bool applicationDidFinishLaunching() override {
        if (!GameApplication::applicationDidFinishLaunching()) return false;
        MergeData& merge = *DataManager::currentMergeData();
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
        for (const ItemID dish : {2001, 2006, 2011})
            order->addOrderItems(make<MergeOrderItem>(nullptr, dish, 1, 2));
        merge.getOrderManager()->addNewOrder(order);
        BoardStand::fill(merge.getTilePageData(), BoardStand::samples());
        Scene* const scene = Scene::create();
        scene->addChild(ColorLayer::create(kGround));
        scene->addChild(BoardScene::create(merge.getTilePageData()));
        Director::shared().replaceScene(scene);
        return true;
    }
};

}  // namespace

int main(int argumentCount, char** arguments) {
    return host::launch(argumentCount, arguments,
                        [](const auto&) { return std::make_unique<BoardApplication>(); });
}
