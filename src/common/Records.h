#pragma once

#include <concepts>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Create.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoder.h"

// What saved records have in common.

// Takes a new value over and marks the record; answers whether it differs.
template <class T>
bool changeValue(tandrel2d::TDCoding& record, T& value, const std::type_identity_t<T>& newValue) {
    if (value == newValue) return false;
    value = newValue;
    record.dataChanged();
    return true;
}

// A list of records under one key.
template <class T>
void encodeRecords(tandrel2d::TDCoder* coder, const engine::Vector<T*>& records, const std::string& key) {
    auto* array = tandrel2d::TDArray::create(records.size());
    for (T* record : records) array->add(record);
    coder->encodeArrayForKey(array, key);
}

// `make` gives an empty record with the owner's mark; entries that are no records are skipped.
template <class T, std::invocable Make>
engine::Vector<T*> decodeRecords(const tandrel2d::TDCoder* coder, const std::string& key, Make make) {
    engine::Vector<T*> records;
    const tandrel2d::TDArray* array = coder->decodeArrayForKey(key);
    if (!array) return records;
    for (engine::Ref* entry : array->objects()) {
        auto* values = tandrel2d::valueCast<tandrel2d::TDCoder>(entry);
        if (!values) continue;
        const engine::Ptr<T> record = make();
        record->initWithCoder(values);
        records.append(record);
    }
    return records;
}

// For records whose constructor takes the mark alone.
template <class T>
engine::Vector<T*> decodeRecords(const tandrel2d::TDCoder* coder, const std::string& key,
                                 tandrel2d::TDCodingMark* mark) {
    return decodeRecords<T>(coder, key, [mark] { return engine::make<T>(mark); });
}

// A list of numbers as one text; an empty list leaves no key.
void encodeInts(tandrel2d::TDCoder* coder, const std::vector<int>& numbers, const std::string& key);
std::vector<int> decodeInts(const tandrel2d::TDCoder* coder, const std::string& key);

// Numbers of a save may be damaged. An amount below 0 becomes 0, a moment that is no possible date the
// fallback.
int decodeAmount(const tandrel2d::TDCoder* coder, const std::string& key, int fallback = 0);
double decodeMoment(const tandrel2d::TDCoder* coder, const std::string& key, double fallback = -1);
// The fallback for a number outside the range.
int decodeWithin(const tandrel2d::TDCoder* coder, const std::string& key, int low, int high, int fallback);
// The level of an item: one that no merge reaches becomes the fallback.
int decodeItemLevel(const tandrel2d::TDCoder* coder, const std::string& key, int fallback = 0);

std::string decodeText(const tandrel2d::TDCoder* coder, const std::string& key);  // empty without one

// Sums of amounts stop at the largest int.
int addAmounts(int a, int b);
