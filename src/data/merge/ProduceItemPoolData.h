#pragma once

#include <map>
#include <string>

#include "common/Types.h"
#include "framework/coding/TDCoding.h"

// Which of its pools (ProduceItemPoolCfg) the next generator of each kind and level gets.
class ProduceItemPoolData : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_NextConfigIndexs = "1";

    using TDCoding::TDCoding;

    int assignConfigIndex(ItemID itemID, int itemLevel);  // hands out the next one; -1 for no item
    int getNextConfigIndex(ItemID itemID, int itemLevel) const;
    static int getItemKey(ItemID itemID, int itemLevel);

    std::string getDataString() const;
    void parseDataString(const std::string& text);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    std::map<int, int> nextIndexes_;  // by item key; 1 when missing
};
