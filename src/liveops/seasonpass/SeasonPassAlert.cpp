/*
 * Builds the season window and draws its progress bar and button. What is drawn comes from
 * shownLevel_, shownPoints_ and listLevel_, which trail the real values in current::seasonPass()
 * until the catching up has brought them level. refresh redraws the bar and the button and
 * rebuilds the list if its state has changed; a touch or the back key cuts the counting short.
 */
#include "liveops/seasonpass/SeasonPassAlert.h"

#include <algorithm>

#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "liveops/seasonpass/SeasonPassWindows.h"
#include "platform/IAPTransaction.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPage{1620, 3000};
// From the border's foot to the header.
constexpr int kTiles = 4;
// Four tiles from a foot of 10 reach 10 + 4 * 530 = 2130 units.
constexpr Size kTile{1450, 530};
constexpr float kTilesFoot = 10;
// The fill runs from 270 to 270 + 1080 = 1350, so its middle is 810, half the page width, where
// the bar's labels are placed too.
constexpr float kBarY = 1990, kBarX = 270, kBarWidth = 1080;
constexpr Vec2 kLevelAt{1380, 1990};

}  // namespace

// The bar starts from what the player saw last, so that what came since can be counted up. The
// saved level is capped by the real one, as the counting only goes upwards. listLevel_ copies
// shownLevel_ and therefore has to stay declared after it.
SeasonPassAlert::SeasonPassAlert()
    : IAPAlert({.size = kPage,
                .close = season::themedFrame("close"),
                .closeAt = season::byTheme(Vec2{1465, 2675}, Vec2{1540, 2640}, Vec2{1520, 2695}),
                .perfectHeight = 3100,
                .sheets = {"LiveOps/SeasonPass/SeasonPassUI", "LiveOps/SeasonPass/SeasonPassNumbers",
                           "MergeLayer/Alert/MergeInventoryAlert"}}),
      shownLevel_(
          std::min(current::seasonPass().getMainLevelDisplay(), current::seasonPass().getCurrentLevel())),
      shownPoints_(current::seasonPass().getMainExpDisplay()),
      listLevel_(shownLevel_) {}

SeasonPassAlert::~SeasonPassAlert() { UISpineLoader::sharedInstance()->unload(kSpineSeasonPassMain); }

bool SeasonPassAlert::createView() {
    if (!IAPAlert::createView()) return false;
    createFrame();
    createBar();
    // Stays empty here. createList fills it from refresh, and showRows adds the rows as the list
    // scrolls.
    list_ = TDScrollLayer::create(design(Size{1380, 1780}));
    list_->setDirection(TDScrollLayer::kDirectionVertical);
    list_->beginDragCallback = [this](TDScrollLayer*) { hideTip(); };
    list_->didScrollCallback = [this](TDScrollLayer*) { showRows(); };
    put(this, list_.get(), anchor::bottomLeft, {120, 100}, 1)->setAnchorPoint(anchor::bottomLeft);
    passItem_ = CommonTitleItem::createWide(season::text("Unlock"), onClick([this] { passAction(); }), 760);
    Menu* const front = Menu::create();  // over the frame
    front->setContentSize(getContentSize());
    put(this, front, anchor::bottomLeft, {}, 7)->setAnchorPoint(anchor::bottomLeft);
    put(front, passItem_.get(), anchor::bottomLeft, {810, 80});
    return true;
}

void SeasonPassAlert::createFrame() {
    for (int i = 0; i < kTiles; ++i)
        put(this, picture(seasonPassThemeFile("tile"), kTile), anchor::bottomLeft,
            {810, kTilesFoot + kTile.height * i}, -3)
            ->setAnchorPoint(anchor::bottom);
    const float height = season::byTheme(2150.0f, 2088.0f, 2150.0f);
    put(this, picture(seasonPassThemeFile("border"), {kPage.width, height}), anchor::bottomLeft,
        {810, height / 2}, 4);

    Node* const header = put(this, picture(seasonPassThemeFile("header")), anchor::top, {}, 6);
    header->setAnchorPoint(anchor::top);
    const float titleY = season::titleY();
    put(header, season::title(), season::theme() == season::Thanksgiving ? anchor::middle : anchor::top,
        {0, season::byTheme(titleY - 453, titleY - 470, titleY)});
    put(header, season::countdown(64, 390),
        season::theme() == season::Thanksgiving ? anchor::middle : anchor::top,
        {0, season::byTheme(-860.0f, -295.0f, -414.0f)});

    MenuItemSpriteExt* const help = MenuItemSpriteExt::create(
        ::frame(season::themedFrame("help")), onClick([this] { openChild(SeasonPassHelpAlert::create()); }),
        design(Size{120, 120}));
    put(menu_.get(), help, anchor::bottomLeft,
        season::byTheme(Vec2{155, 2675}, Vec2{82, 2635}, Vec2{100, 2695}));
}

void SeasonPassAlert::createBar() {
    put(this, picture(seasonPassThemeFile("progress_panel")), anchor::bottomLeft, {810, 1995}, 5);
    put(this, stretched(season::themedFrame("progress_bg"), {1128, 0}), anchor::bottomLeft, {810, kBarY}, 5);
    fill_ = put(this, stretched("SeasonPassUI/progress_fill.png", {kBarWidth, 62}), anchor::bottomLeft,
                {kBarX, kBarY}, 5);
    // Keeps the left end in place while updateBar scales the width: a scale of 0.25 shows 270 of
    // the 1080 units.
    fill_->setAnchorPoint(anchor::left);
    SpriteExt* const point = put(this, seasonPassPoint(), anchor::bottomLeft, {240, kBarY}, 5);
    season::fit(point, {150, 150});
    levelFrame_ = put(this, season::frame("level"), anchor::bottomLeft, kLevelAt, 5);
    endlessIcon_ = put(this, season::frame("endless"), anchor::bottomLeft, {kLevelAt.x, 2010}, 5);
    endlessIcon_->setScale(0.4f);
    maxLevel_ = put(
        this, label(season::text("MaxLevel"), {.size = 72, .outline = 0x46245eff, .outlineWidth = 3}, {720}),
        anchor::bottomLeft, {810, kBarY}, 5);
    points_ = put(this, TDLabelSpriteFrame::create("", "SeasonPassNumbers/ProgressNumber/"),
                  anchor::bottomLeft, {810, kBarY}, 5);
    points_->setPerfectWidth(design(720));
    level_ = put(this, TDLabelSpriteFrame::create("", "SeasonPassNumbers/LevelNumber1/"), anchor::bottomLeft,
                 kLevelAt, 5);
    level_->setPerfectWidth(design(80));
}

// What has come since is caught up with, which may hand over a late purchase.
void SeasonPassAlert::refresh() {
    // showReached calls refresh while catchUpHold_ is still set; checkProgress then returns at
    // once, so no second run starts inside the first.
    if (isEnabled()) checkProgress();
    updateBar(shownPoints_);
    passItem_->setVisible(!current::seasonPass().isExpired());
    // The titles follow passAction: "Play" closes the window, the other two open the offer.
    passItem_->updateTitle(season::text(current::seasonPass().isSuperPassUnlocked() ? "Play"
                                        : current::seasonPass().isVipPassUnlocked() ? "Upgrade"
                                                                                    : "Unlock"));
    // The new state is stored whether or not it differs. On the first call listState_ is empty
    // while getListState gives at least three values, so the list is sure to be built.
    if (const std::vector<int> now = getListState(); now != std::exchange(listState_, now)) createList();
}

// The fill takes the fraction as it is, while the text shows the rounded shownPoints_, so the bar
// moves smoothly between whole points. With 30 points of 120 the scale is 0.25. A target below 1,
// or a missing next level, gives an empty bar instead of a division by zero.
void SeasonPassAlert::updateBar(float points) {
    const SeasonPassData& pass = current::seasonPass();
    const bool isLast = shownLevel_ >= pass.getMaxLevel();
    // At the last level the super pass decides: with it the bar goes on counting towards the next
    // box, without it the bar stays full and shows the text for the highest level.
    const bool earnsBoxes = isLast && pass.isSuperPassUnlocked(), isFull = isLast && !earnsBoxes;
    const SeasonPassLevel* const next = pass.getLevel(shownLevel_ + 1);
    const int target = isLast ? pass.getMaxLevelNeedExp() : next ? next->getTarget() : 0;
    const float filled = isFull ? 1 : target < 1 ? 0 : std::min(points / static_cast<float>(target), 1.0f);
    fill_->setScaleX(filled);
    maxLevel_->setVisible(isFull);
    points_->setVisible(!isFull);
    points_->setString(std::to_string(shownPoints_) + "_" + std::to_string(target));
    endlessIcon_->setVisible(earnsBoxes);
    levelFrame_->setVisible(!earnsBoxes);
    level_->setVisible(!earnsBoxes);
    // Shows the level being worked on, not the one reached. With 30 levels, 4 reached shows 5, and
    // 30 reached still shows 30.
    level_->setString(std::to_string(std::min(shownLevel_ + 1, pass.getMaxLevel())));
}

void SeasonPassAlert::passAction() {
    if (!current::seasonPass().isSuperPassUnlocked()) return showPurchase();
    didClickPlay_ = true;
    dismissAlert();
}

void SeasonPassAlert::onTouchEnded(Touch* touch, Event* event) {
    IAPAlert::onTouchEnded(touch, event);
    hideTip();
    // Does nothing unless the bar or the list is moving, so other touches just close the tip here.
    skipProgress();
}

// While it counts, the window is held and would not hear the key.
void SeasonPassAlert::onKeyReleased(KeyCode key, Event* event) {
    // skipProgress comes last in the condition because it acts as well as answers: it must run
    // only for a back key that nobody has handled. If nothing was counting, the key goes on to the
    // base class.
    if (key == KeyCode::Back && !event->isHandled() && skipProgress()) event->setHandled(true);
    else IAPAlert::onKeyReleased(key, event);
}

// The offer that lies over this window takes its purchases itself.
bool SeasonPassAlert::isCanHandleProduct(IAPProductCfg* product) {
    // Purchases are refused during the catching up too. checkFollowup looks for pending ones when
    // that is over and no other window has to come first.
    return product && product->isSeasonPass() && !isDidDismiss() && !hasWindow() && !catchUpHold_;
}
