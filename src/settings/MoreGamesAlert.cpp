#include "settings/MoreGamesAlert.h"

#include "framework/system/TDAppHelper.h"
#include "framework/view/TDScrollMenu.h"
#include "platform/PromoteManager.h"
#include "ui/Look.h"
#include "ui/ResourceManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kView{1400, 1400}, kCell{1400, 475}, kPlay{435, 140};
constexpr int kRowsInView = 3;
constexpr float kMaxBounce = 50;

constexpr TextLook kPlayTitle{.size = 65, .outline = 0x1aa206ff, .shadow = 0x199800ff};
constexpr ByLanguage kPlayTitleLift{5, {{kLanguageHindi, -5}}};

std::string pictureOf(const PromoteItem* game) { return "Alert/Promote/" + game->getImage() + ".webp"; }

const Vector<PromoteItem*>& games() { return PromoteManager::sharedInstance()->getItems(); }

void play(const PromoteItem* game) {
    if (TDAppHelper::isInstalledApp(game->getUrlScheme()))
        TDAppHelper::openInstalledApp(game->getUrlScheme());
    else TDAppHelper::showStore(game->getAppID(), game->getMarketID());
}

// Each game keeps its own cell.
class MoreGameTableCell : public TDTableLayerCell {
public:
    static MoreGameTableCell* createWithIndex(int index) {
        return engine::createWith<MoreGameTableCell>(
            [&](MoreGameTableCell& cell) { return cell.initWithIndex(index); });
    }
    bool initWithIndex(int index) {
        if (!init(std::to_string(index))) return false;
        setContentSize(design(kCell));
        const PromoteItem* const game = games()[index];
        put(this, picture(pictureOf(game)), anchor::middle);

        TDScrollMenu* const menu = TDScrollMenu::create();
        menu->setContentSize(getContentSize());
        put(this, menu, anchor::bottomLeft, {}, 10)->setAnchorPoint(anchor::bottomLeft);
        MenuItemSpriteExt* const button = MenuItemSpriteExt::create(
            stretched("MoreGamesAlert/playButton_1.png", kPlay),
            stretched("MoreGamesAlert/playButton_2.png", kPlay), onClick([game] { play(game); }));
        put(menu, button, anchor::bottom, {0, 95});
        put(button, label(text("Common.PlayNow"), kPlayTitle, {350}), anchor::middle, {0, kPlayTitleLift}, 1);
        return true;
    }
};

}  // namespace

MoreGamesAlert::MoreGamesAlert()
    : AlertBoard(
          [] {
              AlertLook look = card({1531, 1900}, {1455, 1605});
              look.sheets = {"Alert/Settings/MoreGamesAlert"};
              return look;
          }(),
          FromTop) {}

MoreGamesAlert::~MoreGamesAlert() {
    for (const PromoteItem* const game : games()) ResourceManager::removeTextureForKey(pictureOf(game));
}

bool MoreGamesAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("Settings.MoreGames"));
    TDTableLayer* const table = TDTableLayer::create(design(kView), this);
    table->setDirection(TDTableLayer::kDirectionVertical);
    table->setMaxBounceDistanceY(design(kMaxBounce));
    table->setSwallowTouch(false);
    table->setRowHeight(design(kCell.height));
    put(this, table, anchor::bottom, {0, 850});
    if (games().size() <= kRowsInView) table->disableTouch();
    return true;
}

unsigned int MoreGamesAlert::tableLayerNumberOfRows(TDTableLayer*) { return games().size(); }

TDTableLayerCell* MoreGamesAlert::tableLayerCellForRow(TDTableLayer* table, unsigned int row) {
    TDTableLayerCell* const used = table->dequeueReusableCellWithIdentifier(std::to_string(row));
    return used ? used : MoreGameTableCell::createWithIndex(static_cast<int>(row));
}
