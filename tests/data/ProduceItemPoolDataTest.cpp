#include "data/merge/ProduceItemPoolData.h"

#include <gtest/gtest.h>

#include "framework/coding/TDCoder.h"

using tandrel2d::TDCoder;

namespace {

TEST(ProduceItemPoolData, EachKindOfGeneratorCountsForItself) {
    ProduceItemPoolData data;
    for (const int index : {1, 2, 3}) EXPECT_EQ(data.assignConfigIndex(601, 3), index);
    EXPECT_EQ(data.assignConfigIndex(602, 1), 1);
    EXPECT_EQ(data.getNextConfigIndex(601, 3), 4);
    EXPECT_EQ(data.getNextConfigIndex(601, 2), 1);
    EXPECT_EQ(data.getDataString(), "6010003_4|6020001_2");
}

TEST(ProduceItemPoolData, ImpossibleItemsGetNone) {
    ProduceItemPoolData data;
    EXPECT_EQ(data.assignConfigIndex(0, 3), -1);
    EXPECT_EQ(data.assignConfigIndex(601, 0), -1);
    EXPECT_FALSE(data.isCoderNeed());
    TDCoder* coder = TDCoder::create();
    data.encodeWithCoder(coder);
    EXPECT_TRUE(coder->getEncodeDic()->empty());
}

TEST(ProduceItemPoolData, LoadingKeepsWhatCanBeTrue) {
    ProduceItemPoolData data;
    data.assignConfigIndex(605, 1);
    TDCoder* coder = TDCoder::create();
    coder->encodeStringForKey("6010003_2|0_5|6020001_1|6030001_-7|x|6040001_2_9", "1");
    data.initWithCoder(coder);
    EXPECT_EQ(data.getDataString(), "6010003_2|6040001_2");
}

}  // namespace
