#include "merge/store/MergeStorePanels.h"

#include "common/Scenes.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/events/AdData.h"
#include "data/player/ValueData.h"
#include "framework/AppConstants.h"
#include "platform/AdManager.h"
#include "platform/FirebaseConfig.h"
#include "platform/TAEvents.h"
#include "platform/TAManager.h"
#include "ui/GridNode.h"

using namespace engine;
using namespace tandrel2d;
using current::user;

namespace {

constexpr float kWidth = 1560;
constexpr int kColumns = 3, kOffers = 6, kSpecials = 3, kPacks = 6;
constexpr Size kPitch{490, 660};
constexpr float kFirstRow = 510;  // its middle, below the top
constexpr TextLook kTitle{.outline = 0x195baeff, .outlineWidth = 6};
constexpr ByLanguage kTitleSize{100, {{kLanguageThai, 85}}};
constexpr ByLanguage kTitleY{-70,
                             {{kLanguageHindi, -85},
                              {kLanguageThai, -80},
                              {kLanguageSimplifiedChinese, -82},
                              {kLanguageTraditionalChinese, -82},
                              {kLanguageJapanese, -82},
                              {kLanguageKorean, -82}}};

constexpr TextLook kRefresh{.size = 70, .color = 0xab5932ff};
constexpr TextLook kRefreshPrice{.size = 70, .outline = 0x196dcaff, .outlineWidth = 5};

constexpr int kVideoDiamonds = 3;
constexpr auto kGemBonusVideo = static_cast<TAGemBonus>(3);  // only told here

Reward* give(MergeStoreItem* item) {
    Reward* const reward = Reward::create(kRewardItem, 1, item->getItemID(), item->getItemLevel());
    user().addReward(reward);
    item->didPurchase();
    return reward;
}

}  // namespace

MergeStorePanel::MergeStorePanel(float height, const char* title)
    : data_(current::store()), menu_(TDScrollMenu::create()) {
    const Size size{kWidth, height};
    setContentSize(design(size));
    put(this, picture("MergeLayer/Alert/MergeStoreBg_3.webp", size), anchor::middle);
    put(this, label(text(title, kMergeTextFile), kTitle.sized(kTitleSize), {1200}), anchor::top,
        {0, kTitleY});
    menu_->setContentSize(getContentSize());
    addChild(menu_, 100);
}

void MergeStorePanel::placeCell(Node* cell, int index) {
    const auto column = static_cast<float>(index % kColumns - 1), row = static_cast<float>(index / kColumns);
    put(this, cell, anchor::top, {kPitch.width * column, -kFirstRow - kPitch.height * row});
}

// --- Offers ---

MergeStoreItemPanel::MergeStoreItemPanel() : MergeStorePanel(1735, "MergeStore.ItemTitle") {
    createCells(kOffers);
    createRefreshBar();
}

void MergeStoreItemPanel::createCells(int count) {
    for (int i = 0; i < count; ++i) {
        MergeStoreItemCell* const cell = MergeStoreItemCell::create();
        cell->onPurchase = [this](MergeStoreItemCell* bought) { purchaseStoreItem(bought); };
        cell->onInfo = [this](ItemID itemID, int itemLevel) { onItemInfo(itemID, itemLevel); };
        placeCell(cell, i);
        cells_.append(cell);
    }
    refresh();
}

void MergeStoreItemPanel::refresh() {
    for (int i = 0; i < cells_.size(); ++i) cells_[i]->reloadCell(getStoreItem(i));
}

void MergeStoreItemPanel::createRefreshBar() {
    SpriteExt* const bar = put(this, frame("MergeStoreAlert/refreshBg.png"), anchor::bottom, {0, 145});
    put(bar, frame("MergeStoreAlert/icon_refresh.png"), anchor::left, {70, 0});
    put(bar, label(text("MergeStore.Refresh", kMergeTextFile), kRefresh, {360}), anchor::left, {310, 0});
    put(bar, frame("MergeStoreAlert/icon_clock.png"), anchor::left, {570, 0});
    time_ = put(bar, TimerLabel::create(), anchor::left, {775, 0});
    schedule(&MergeStoreItemPanel::updateTime, 1);
    updateTime(0);

    const auto ground = [](const char* name) { return stretched(name, {250, 118}); };
    MenuItemSpriteExt* const refresh =
        MenuItemSpriteExt::create(ground("Common/buttonBg_8_1.png"), ground("Common/buttonBg_8_2.png"),
                                  onPrice([this] { refreshAction(); }));
    LabelExt* const price = LabelExt::createWithTTF(std::to_string(kStoreRefreshDiamonds), kDefaultFontName,
                                                    design(kRefreshPrice.size));
    applyLook(price, kRefreshPrice);
    put(refresh, GridNode::create(design(5), frame("MergeStoreAlert/icon_diamond.png"), price),
        anchor::middle, {0, 4})
        ->setPerfectWidth(design(200));
    put(menu_, refresh, anchor::bottomRight, {-360, 145});

    refreshForVideo_ = MergeStoreAdRefreshItem::create(onPrice([this] { refreshForVideo(); }));
    put<Node>(menu_, refreshForVideo_, anchor::bottomRight, {-160, 145});
    video_ = VideoAdStatus::create(kVideoAdStoreRefresh);
    video_->showVideo = [this](bool isReady) {
        isReady ? refreshForVideo_->showWatch() : refreshForVideo_->showLoading();
    };
    video_->showWaiting = [this](int) { refreshForVideo_->showCD(); };
    video_->waitIsOver = [this] { onPrepareAdVideo(); };
    addChild(video_);
}

void MergeStoreItemPanel::updateVideoStatus() { video_->update(); }

void MergeStoreItemPanel::refreshItems(bool force) {
    data_.refreshItems(force);
    refresh();
}

void MergeStoreItemPanel::updateTime(float) {
    if (data_.getItemsRefreshSeconds() <= 0) refreshItems(false);
    time_->updateTimerLabel(data_.getItemsRefreshSeconds());
}

void MergeStoreItemPanel::refreshAction() {
    if (!current::diamonds().pay(kStoreRefreshDiamonds, kGemConsumeStoreRefresh))
        return onDiamondsNotEnough();
    refreshItems(true);
}

void MergeStoreItemPanel::refreshForVideo() {
    onWatchVideo([](bool) {
        current::ads().videoAdDidCompleted(kVideoAdStoreRefresh);
        current::store().refreshItems(true);
    });
}

void MergeStoreItemPanel::purchaseStoreItem(MergeStoreItemCell* cell) {
    const MergeStoreItem* const item = cell->getStoreItem();
    if (!item || item->isSoldOut()) return;
    if (!current::diamonds().pay(item->getDiamonds(), kGemConsumeStoreItem)) return onDiamondsNotEnough();
    if (onDidPurchaseItem) onDidPurchaseItem(cell);
    giveItem(cell);
}

void MergeStoreItemPanel::giveItem(MergeStoreItemCell* cell) { onClaimReward(give(cell->getStoreItem())); }

// --- Specials ---

MergeStoreSpecialsPanel::MergeStoreSpecialsPanel() : MergeStoreItemPanel(900, "MergeStore.SpecialsTitle") {
    createCells(kSpecials);
    getDailyBoxCell()->onWatchVideo = [this](MergeStoreItemCell*) { watchVideo(); };
    setDailyBoxGuideFree(false);
    schedule(&MergeStoreSpecialsPanel::refreshSpecials, 1);
}

void MergeStoreSpecialsPanel::refreshSpecials(float) { data_.refreshSpecials(); }

void MergeStoreSpecialsPanel::setDailyBoxGuideFree(bool isFree) {
    getDailyBoxCell()->setVideoAd(!isFree);
    if (!isFree) updateVideoStatus();
}

// The box has no limit but its own number.
void MergeStoreSpecialsPanel::updateVideoStatus() {
    getDailyBoxCell()->showVideo(AdManager::isAdVideoCached(true));
}

void MergeStoreSpecialsPanel::watchVideo() {
    onWatchVideo([this, box = Ptr<MergeStoreItem>(getDailyBoxCell()->getStoreItem())](bool isScreenThere) {
        TAManager::videoAdCompleted(TAEventVideoAd::create(kVideoAdSceneStoreSpecial, 1));
        const Ptr<Reward> reward = give(box);
        if (isScreenThere) onClaimReward(reward);
    });
}

// --- Diamonds ---

MergeStoreDiamondsPanel::MergeStoreDiamondsPanel(const std::function<void(IAPProduct*)>& buy)
    : MergeStorePanel(1560, "MergeStore.GemsTitle") {
    const bool givesDiamonds = FirebaseConfig::isStoreVideoDiamondsEnabled();
    if (givesDiamonds) {
        video_ = VideoAdStatus::create(kVideoAdFreeDiamonds);
        video_->waitIsOver = [this] { onPrepareAdVideo(); };
        addChild(video_);
        cells_.append(MergeStoreDiamondsCell::createVideo(kVideoDiamonds, 1, [this] { watchVideo(); }));
        video_->setButton(cells_.first()->getVideoItem());
    }
    for (int product = 0; cells_.size() < kPacks; ++product)
        cells_.append(
            MergeStoreDiamondsCell::create(data_.getDiamondsProduct(product), cells_.size() + 1, buy));
    for (int i = 0; i < kPacks; ++i) placeCell(cells_[i], i);
}

void MergeStoreDiamondsPanel::updateVideoStatus() {
    if (video_) video_->update();
}

void MergeStoreDiamondsPanel::watchVideo() {
    onWatchVideo([this](bool isScreenThere) {
        const Ptr<Reward> reward = Reward::create(kRewardDiamond, kVideoDiamonds);
        current::ads().videoAdDidCompleted(kVideoAdFreeDiamonds);
        user().addReward(reward, {.scene = kGemBonusVideo, .display = isScreenThere});
        if (isScreenThere) onClaimReward(reward);
    });
}

void MergeStoreDiamondsPanel::updatePriceLabel() {
    for (MergeStoreDiamondsCell* const cell : cells_) cell->updatePriceLabel();
}
