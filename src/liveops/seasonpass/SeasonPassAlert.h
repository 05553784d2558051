#pragma once

#include <map>

#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "liveops/seasonpass/SeasonPassLevelRow.h"
#include "liveops/seasonpass/SeasonPassUI.h"
#include "ui/CommonItems.h"
#include "ui/IAPAlert.h"
#include "ui/TipNode.h"

class UISpineAnimation;

// The season: its levels with a free and a premium reward each, and the boxes beyond the last one. When it
// opens, it first catches up with what the player has earned since.
//
// The sources: _Progress (catching up, and the windows that follow), _List (the levels).
class SeasonPassAlert : public IAPAlert {
public:
    static SeasonPassAlert* create() { return createAlert<SeasonPassAlert>(); }
    SeasonPassAlert();
    ~SeasonPassAlert() override;

    bool isDidClickPlay() const { return didClickPlay_; }  // the player wants to cook

    bool createView() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onKeyReleased(engine::KeyCode key, engine::Event* event) override;

protected:
    void refresh() override;
    void showActionDone() override;
    bool isCanHandleProduct(IAPProductCfg* product) override;
    void didPurchaseCompleted() override;
    void didPendingPurchaseCompleted(IAPTransaction* transaction) override;

private:
    // --- View
    void createFrame();
    void createBar();
    void updateBar(float points);
    void passAction();
    bool hasWindow() const { return getChildByTag(kDefaultAlertTag); }

    // --- Catching up. A tap or the back key ends the counting.
    void checkProgress();
    void runProgressStep();
    void animateProgress(int points, std::function<void()> done);
    void finishProgress();
    void showReached();
    bool skipProgress();  // answers whether it was counting
    void checkFollowup();
    void showPurchase();
    void showRewards(const engine::Vector<Reward*>& rewards, UISpineAnimation* box = nullptr);
    void openChild(AlertBoard* alert);

    // --- The levels
    std::vector<int> getListState() const;  // what all of them depend on
    void createList();
    void showRows();
    void createHeaders(float height);
    void createLine(float height);
    void createRow(int level, float y);
    void createEndlessRewards();
    void claimLevel(int level, bool isPremium);
    void showTip(TipNode* tip, const engine::Node* over);  // a second tap closes it
    void hideTip();
    void playLevelUpAnimations(int before);
    float getListOffset(int level) const;  // with this level on top

    int shownLevel_, shownPoints_;  // of the bar
    int listLevel_;                 // up to here levels count as reached in the list
    int boxes_ = 0;                 // still to be shown by the bar
    Hold catchUpHold_;
    bool offersPass_ = false, didClickPlay_ = false;

    engine::Ptr<engine::Node> fill_, endlessIcon_, levelFrame_, maxLevel_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> points_, level_;
    engine::Ptr<CommonTitleItem> passItem_;
    engine::Ptr<tandrel2d::TDScrollLayer> list_;
    engine::Ptr<tandrel2d::TDScrollMenu> listMenu_;
    engine::Ptr<engine::Node> line_;
    std::vector<int> listState_;
    std::map<int, SeasonPassLevelRow> rows_;  // by level, those that were seen
    engine::Ptr<TipNode> tip_;
    const engine::Node* tipOwner_ = nullptr;  // what the tip belongs to
};
