#include "merge/board/MergeBoardHost.h"

#include "common/Texts.h"

std::string MergeBoardHost::tipText(TipType type) {
    const auto tip = [](const char* key) { return text(key, kMergeTextFile); };
    switch (type) {
        case kTipBoardFull: return tip("MergeTip.BoardFull");
        case kTipRecharging: return tip("MergeTip.Recharging");
        case kTipOpening: return tip("MergeTip.Opening");
        case kTipNewItem: return tip("MergeTip.NewItem");
        case kTipLocked: return tip("MergeTip.Locked");
        case kTipInventoryFull: return tip("MergeTip.InventoryFull");
        case kTipCannotStore: return tip("MergeTip.CannotStore");
        case kTipNobodyRests: return tip("MergeTip.NobodyRests");
    }
    return {};
}
