#include "config/ProduceItemPoolCfg.h"

#include "config/Tables.h"

using namespace tandrel2d;

void ProduceItemPoolCfg::parseCfg(const TDDictionary* cfg) {
    itemID_ = TDDictionary::tryToGetIntValue(cfg, "ItemID");
    for (const TDDictionary* row : tableRows(cfg, "Levels")) {
        const int level = row->tryToGetIntValue("Level"), index = row->tryToGetIntValue("Index");
        const TDArray* drops = row->tryToGetArrayValue("Drops");
        if (level < 1 || index < 1 || !drops) continue;
        Pool& pool = pools_[level][index];
        pool.isInherited = row->tryToGetIntValue("NotInherit") != 1;
        for (const TDDictionary* drop : tableRows(drops)) {
            const DropItem item{drop->tryToGetIntValue("DropID"), drop->tryToGetIntValue("DropLevel")};
            if (item.first != 0 && item.second >= 1) pool.drops.push_back(item);
        }
    }
}

const ProduceItemPoolCfg::Pool* ProduceItemPoolCfg::find(int level, int index) const {
    const auto pools = pools_.find(level);
    if (pools == pools_.end()) return nullptr;
    const auto pool = pools->second.find(index);
    return pool == pools->second.end() ? nullptr : &pool->second;
}

const std::vector<ProduceItemPoolCfg::DropItem>& ProduceItemPoolCfg::getDropItems(int level,
                                                                                  int index) const {
    static const std::vector<DropItem> kNone;
    const Pool* pool = find(level, index);
    return pool ? pool->drops : kNone;
}

const ProduceItemPoolCfg::DropItem* ProduceItemPoolCfg::getDropItem(int level, int index,
                                                                    int position) const {
    const std::vector<DropItem>& drops = getDropItems(level, index);
    return position >= 0 && position < static_cast<int>(drops.size()) ? &drops[position] : nullptr;
}

bool ProduceItemPoolCfg::canInherit(int level, int index) const {
    const Pool* pool = find(level, index);
    return !pool || pool->isInherited;
}
