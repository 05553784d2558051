#include "framework/coding/TDCoding.h"

#include "engine/base/Create.h"
#include "framework/coding/Changes.h"
#include "framework/value/TDDictionary.h"

namespace tandrel2d {
namespace {

unsigned changeCount = 0, lastingChangeCount = 0;

template <class T>
void setValue(TDDictionary* dictionary, T value, const std::string& key) {
    if (dictionary) dictionary->set(TDNumber::create(value), key);
}

}  // namespace

unsigned changes() { return changeCount; }
void didChange() { ++changeCount; }
unsigned lastingChanges() { return lastingChangeCount; }

TDCodingBase::TDCodingBase(TDCodingMark* mark)
    : codingMark(mark ? engine::Ptr<TDCodingMark>(mark) : engine::make<TDCodingMark>()) {}

void TDCodingBase::dataChanged() {
    ++lastingChangeCount;
    didChange();
    dataRenewed();
}

void TDCodingBase::dataRenewed() {
    if (!codingMark) codingMark = engine::make<TDCodingMark>();
    codingMark->dataChanged();
}

bool TDCodingBase::isCoderNeed() const { return codingMark && codingMark->isCoderNeed(); }

void TDCodingBase::coderCompleted() {
    if (codingMark) codingMark->coderCompleted();
}

void TDDicCoding::setEncodeIntValue(TDDictionary* dictionary, int value, const std::string& key) {
    setValue(dictionary, value, key);
}
void TDDicCoding::setEncodeDoubleValue(TDDictionary* dictionary, double value, const std::string& key) {
    setValue(dictionary, value, key);
}
void TDDicCoding::setEncodeBoolValue(TDDictionary* dictionary, bool value, const std::string& key) {
    setValue(dictionary, value, key);
}

}  // namespace tandrel2d
