#pragma once

#include <map>
#include <utility>
#include <vector>

#include "common/Types.h"
#include "engine/base/Ref.h"

namespace tandrel2d {
class TDDictionary;
}

// What a generator drops first, in order, before chance decides: pools by level and by index. The first
// generator of a level gets the pool with index 1, the next one index 2. ProduceItemPoolData counts them.
class ProduceItemPoolCfg : public engine::Ref {
public:
    using DropItem = std::pair<ItemID, int>;  // id and level

    explicit ProduceItemPoolCfg(const tandrel2d::TDDictionary* cfg) { parseCfg(cfg); }

    void parseCfg(const tandrel2d::TDDictionary* cfg);
    ItemID getItemID() const { return itemID_; }
    bool hasProduceLevel(int level) const { return pools_.contains(level); }
    const std::vector<DropItem>& getDropItems(int level, int index) const;
    int getDropItemCount(int level, int index) const { return getDropItems(level, index).size(); }
    bool hasDropItems(int level, int index) const { return getDropItemCount(level, index) > 0; }
    const DropItem* getDropItem(int level, int index, int position) const;  // null beyond the pool
    // Whether a merge hands the rest of the pool on to the new generator.
    bool canInherit(int level, int index) const;

private:
    struct Pool {
        bool isInherited = true;
        std::vector<DropItem> drops;
    };

    const Pool* find(int level, int index) const;

    ItemID itemID_ = 0;
    std::map<int, std::map<int, Pool>> pools_;
};
