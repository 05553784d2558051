/*
 * Keeps the countdown of a bubble: the timer starts on construction, and a saved begin time then
 * replaces that start, while item and level come from the constructor and are not saved here.
 */
#include "data/merge/MergeBubbleData.h"

#include "common/Records.h"
#include "config/MergeConstant.h"

using namespace tandrel2d;

MergeBubbleData::MergeBubbleData(TDCodingMark* mark, ItemID itemID, int itemLevel)
    : TDCoding(mark), itemID_(itemID), itemLevel_(itemLevel) {
    timer_.start();
}

int MergeBubbleData::getRemainSeconds() {
    return timer_.isRunning() ? timer_.remainSeconds(kMergeBubbleDuration, *this) : 0;
}

void MergeBubbleData::encodeWithCoder(TDCoder* coder) {
    coder->encodeDoubleForKey(timer_.at, kCoderKey_BeginTime);
}

void MergeBubbleData::initWithCoder(TDCoder* coder) {
    timer_.at = decodeMoment(coder, kCoderKey_BeginTime, timer_.at);
}
