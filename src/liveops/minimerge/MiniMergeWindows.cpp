#include "liveops/minimerge/MiniMergeWindows.h"

#include <algorithm>
#include <map>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MiniMergeData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/Tell.h"
#include "ui/GridNode.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// --- The state
constexpr EventHeader kHeader{
    .title = "SummerGarden.title",
    .titleLook = {.size = 120, .color = 0xfffef2ff, .outline = 0xa23f1cff, .outlineWidth = 7},
    .titleWidth = 1100,
    .titleY = {2165, {{kLanguageHindi, 2150}}},
    .timer =
        {.fontSize = 68, .color = 0xffffffff, .outline = 0x1e5618ff, .outlineWidth = 4, .width = design(240)},
    .clockScale = 0.42f,
    .clockDrop = 6,
    .timerY = 2030};
constexpr TextLook kHeading{.size = 100, .color = 0xfff449ff, .outline = 0xa23f1cff, .outlineWidth = 6};
constexpr TextLook kStateInfo{.size = 70, .outline = 0x496f0cff};
constexpr ByLanguage kHeadingY{390, {{kLanguageHindi, 380}}}, kInfoBelowY{180, {{kLanguageHindi, 170}}};
constexpr float kFrameWidth = 1280, kFrameHeight = 350, kFrameWithHeading = 500;

struct Words {
    const char *heading, *info, *answer;
};
constexpr Words kWords[] = {{"SummerGarden.eventStart", "SummerGarden.startInfo", "Common.Play"},
                            {nullptr, "SummerGarden.finishInfo", "Common.Continue"},
                            {"SummerGarden.eventOver", "SummerGarden.timeoutInfo", "Common.Finished"}};

std::function<int()> secondsOfEvent() {
    return [event = Ptr(&current::miniMerge())] { return event->getRemainSeconds(); };
}

// --- Help
constexpr TextLook kTip{.size = 70, .outline = 0xd65528ff, .outlineWidth = 3};
constexpr TextLook kBanner{.size = 70, .color = 0xffe93eff, .outline = 0xd65528ff, .outlineWidth = 3};

// --- The last question
constexpr TextLook kQuitTitle{.size = 120, .outline = 0xa23f1cff, .outlineWidth = 8};
constexpr TextLook kQuitInfo{.size = 70, .color = 0xfff798ff, .outline = 0x913500ff, .outlineWidth = 5};
constexpr float kTile = 300, kTileGap = 60, kListMargin = 40;
constexpr Size kList{1290, 310};
constexpr int kTilesInView = 3;

}  // namespace

// --- The state ---

MiniMergeStateAlert::MiniMergeStateAlert(Status status)
    : EventStateAlert({.background = "LiveOps/SummerGarden/SummerGardenStateFrame.webp",
                       .close = "SummerGardenInfoAlert/button_close.png",
                       .closeAt = {1405, 2050},
                       .sheets = {"LiveOps/SummerGarden/SummerGardenInfoAlert"}},
                      {.header = kHeader, .answer = kWords[status - 1].answer, .answerY = 15},
                      status == Start ? secondsOfEvent() : nullptr),
      status_(status) {}

bool MiniMergeStateAlert::createView() {
    if (!EventStateAlert::createView()) return false;
    const Words& words = kWords[status_ - 1];
    const float height = words.heading ? kFrameWithHeading : kFrameHeight;
    Node* const paper = put(this, stretched("SummerGardenInfoAlert/infoFrame.png", {kFrameWidth, height}),
                            anchor::bottom, {0, 445});
    if (words.heading)
        put(paper, label(text(words.heading), kHeading, {1000}), anchor::bottom, {0, kHeadingY});
    put(paper, label(text(words.info), kStateInfo, {1200, 300}), anchor::bottom,
        {0, words.heading ? float{kInfoBelowY} : height / 2});
    return true;
}

// --- Help ---

bool MiniMergeHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    const auto words = [](const char* key, Size fit = {1300, 300}) { return label(text(key), kTip, fit); };
    stageTitle(text("HowToPlay.title"), 1220);
    stage(tip("LiveOps/SummerGarden/SummerGardenHelpAlertBg_1.webp", {}, words("SummerGardenHelp.info_1"),
              {0, -220}),
          {0, 815});
    stage(tip("LiveOps/SummerGarden/SummerGardenHelpAlertBg_2.webp", {}, words("SummerGardenHelp.info_2"),
              {0, -220}),
          {0, 240});
    stage(tip("LiveOps/SummerGarden/SummerGardenHelpAlertBorder.webp", {},
              label(text("SummerGardenHelp.info_3"), kBanner, {1000, 100}), {}),
          {0, -290});
    Node* const sources = tip("LiveOps/SummerGarden/SummerGardenHelpAlertBg_3.webp", {},
                              words("SummerGardenHelp.info_4", {560, 300}), {-290, -270});
    put(sources, words("SummerGardenHelp.info_5", {560, 300}), anchor::middle, {290, -270});
    stage(sources, {0, -680}, 0.1f);
    stageTapToContinue(kTip, -1310);
    return true;
}

// --- The last question ---

MiniMergeFinalAlert::MiniMergeFinalAlert()
    : AlertBoard({.background = "LiveOps/SummerGarden/SummerGardenFinalFrame.webp",
                  .sheets = {"LiveOps/SummerGarden/SummerGardenFinalAlert"}}) {}

bool MiniMergeFinalAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, label(text("SummerGardenQuit.title"), kQuitTitle, {960}), anchor::bottom,
        {0, ByLanguage(1430, {{kLanguageHindi, 1405}})});
    put(this, label(text("SummerGardenQuit.info"), kQuitInfo, {1150, 250}), anchor::bottom, {0, 465})
        ->setLineKerning(design(-10));
    createList();
    addAnswers({text("SummerGardenQuit.info_1"),
                [this] {
                    tell(quitCallback);
                    dismissAlert();
                }},
               {text("SummerGardenQuit.info_2")}, 220);
    return true;
}

void MiniMergeFinalAlert::createList() {
    std::map<int, int> counts;  // by item and level
    for (const MergeItemData* const item : current::miniMerge().getInventoryData()->getItemDatas())
        ++counts[MergeConfig::getItemIndex(item->getItemID(), item->getItemLevel())];
    Vector<Node*> tiles;
    for (const auto& [index, count] : counts)
        tiles.append(
            createRemainItemNode(MergeConfig::getItemID(index), MergeConfig::getItemLevel(index), count));

    GridNode* const row = GridNode::createWithNodes(design(kTileGap), tiles);
    const Size content{row->getContentSize().width + design(2 * kListMargin), design(kList.height)};
    TDScrollLayer* const list =
        TDScrollLayer::create({std::min(design(kList.width), content.width), content.height}, content);
    list->setDirection(TDScrollLayer::kDirectionHorizontal);
    if (tiles.size() <= kTilesInView) list->disableTouch();
    put(this, list, anchor::bottom, {0, 900});
    put(list, row, anchor::bottomLeft, {kListMargin, 0})->setAnchorPoint(anchor::bottomLeft);
}

Node* MiniMergeFinalAlert::createRemainItemNode(ItemID itemID, int itemLevel, int count) const {
    Node* const tile = group({kTile, kTile});
    put(tile, itemPicture(itemID, itemLevel, 1.3f), anchor::middle);
    put(tile, TDLabelSpriteFrame::create("x" + std::to_string(count), "SummerGardenFinalAlert/Number/"),
        anchor::bottom, {0, 45});
    return tile;
}
