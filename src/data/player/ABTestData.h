#pragma once

#include "common/Types.h"
#include "framework/coding/TDCoding.h"

// The player's groups in remotely steered experiments. Once chosen, a group is never drawn again.
class ABTestData : public tandrel2d::TDCoding {
public:
    using TDCoding::TDCoding;

    ABTestTag getABTest1();  // chooses the group at the first call
    ABTestTag getABTest2() const { return tags_[1]; }
    ABTestTag getABTest3() const { return tags_[2]; }
    void resetABTest1(ABTestTag tag);
    void resetABTest2(ABTestTag tag);
    void resetABTest3(ABTestTag tag);
    ABOrderCfgTest getABOrderCfg();
    void resetABOrderCfg(ABOrderCfgTest test);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    bool store(int test, ABTestTag tag);

    static constexpr ABTestTag kNotChosen = -1;
    ABTestTag tags_[3] = {kNotChosen, kNotChosen, kNotChosen};
    ABOrderCfgTest orderCfg_ = 0;
};
