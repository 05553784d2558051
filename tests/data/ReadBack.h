#pragma once

#include "framework/coding/TDCoder.h"

// Writes a record as a save does and reads it into another one.
inline void readBack(tandrel2d::TDCoding& from, tandrel2d::TDCoding& to) {
    tandrel2d::TDCoder coder;
    from.encodeWithCoder(&coder);
    to.initWithCoder(tandrel2d::TDCoder::getDecodeObject(coder.getEncodeDic()));
}
