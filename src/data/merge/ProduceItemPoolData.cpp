#include "data/merge/ProduceItemPoolData.h"

#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "framework/coding/TDCoder.h"

using namespace tandrel2d;

int ProduceItemPoolData::getItemKey(ItemID itemID, int itemLevel) {
    return MergeConfig::getItemIndex(itemID, itemLevel);
}

int ProduceItemPoolData::getNextConfigIndex(ItemID itemID, int itemLevel) const {
    const auto next = nextIndexes_.find(getItemKey(itemID, itemLevel));
    return next == nextIndexes_.end() ? 1 : next->second;
}

int ProduceItemPoolData::assignConfigIndex(ItemID itemID, int itemLevel) {
    if (itemID == 0 || itemLevel < 1) return -1;
    const int index = getNextConfigIndex(itemID, itemLevel);
    nextIndexes_[getItemKey(itemID, itemLevel)] = addAmounts(index, 1);
    dataChanged();
    return index;
}

std::string ProduceItemPoolData::getDataString() const {
    std::vector<std::vector<int>> rows;
    for (const auto& [key, next] : nextIndexes_) rows.push_back({key, next});
    return joinRows(rows);
}

void ProduceItemPoolData::parseDataString(const std::string& text) {
    nextIndexes_.clear();
    for (const std::vector<int>& row : splitRows(text, 2))
        if (row[0] > 0 && row[1] > 1) nextIndexes_[row[0]] = row[1];
}

void ProduceItemPoolData::encodeWithCoder(TDCoder* coder) {
    if (!nextIndexes_.empty()) coder->encodeStringForKey(getDataString(), kCoderKey_NextConfigIndexs);
}

void ProduceItemPoolData::initWithCoder(TDCoder* coder) {
    parseDataString(decodeText(coder, kCoderKey_NextConfigIndexs));
}
