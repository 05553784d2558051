#include "framework/coding/TDCoder.h"

#include <algorithm>

#include "engine/base/Create.h"
#include "engine/base/Log.h"

namespace tandrel2d {
namespace {

constexpr char kMarkerKey[] = "TDCK";
constexpr char kMarker[] = "TDC";
constexpr char kValuesKey[] = "TDVK";
constexpr int kUsualFields = 8;  // room for these from the start

// --- To values that can be archived

engine::Ptr<TDDictionary> encodedRecord(TDCoding& record) {
    TDCoder coder;
    record.encodeWithCoder(&coder);
    static TDString* const marker = new TDString(kMarker);  // one for all records, never destroyed
    engine::Ptr<TDDictionary> result = engine::make<TDDictionary>(2);
    result->set(marker, kMarkerKey);
    result->set(coder.getEncodeDic(), kValuesKey);
    return result;
}

engine::Ptr<TDDictionary> encoded(const TDDictionary& values);
engine::Ptr<TDArray> encoded(const TDArray& values);

// Null for what no archive can hold.
engine::Ptr<engine::Ref> encoded(engine::Ref* object) {
    if (valueCast<TDNumber>(object) || valueCast<TDString>(object)) return object;
    if (const auto* array = valueCast<TDArray>(object)) return encoded(*array);
    if (const auto* dictionary = valueCast<TDDictionary>(object)) return encoded(*dictionary);
    if (auto* record = dynamic_cast<TDCoding*>(object)) return encodedRecord(*record);
    return nullptr;
}

bool isFinite(engine::Ref* object) {
    const auto* number = valueCast<TDNumber>(object);
    return !number || number->isFinite();
}

void logLeftOut(const std::string& key) {
    engine::log("Warning: TDCoder leaves out a number that is not finite, key " + key);
}

engine::Ptr<TDDictionary> encoded(const TDDictionary& values) {
    engine::Ptr<TDDictionary> result = engine::make<TDDictionary>(values.count());
    for (const auto& [key, object] : values) {
        const engine::Ptr<engine::Ref> value = encoded(object);
        if (!value) engine::log("TDCoder unsupport object found in dictionary!");
        else if (isFinite(value)) result->set(value, key);
        else logLeftOut(key);
    }
    return result;
}

engine::Ptr<TDArray> encoded(const TDArray& values) {
    engine::Ptr<TDArray> result = engine::make<TDArray>(values.count());
    for (engine::Ref* object : values) {
        engine::Ptr<engine::Ref> value = encoded(object);
        if (!value) engine::log("TDCoder unsupport object found in array!");
        if (!isFinite(value)) {
            engine::log("Warning: TDCoder writes 0 for a number that is not finite, in an array");
            value = engine::make<TDNumber>(0.0);
        }
        result->add(value);
    }
    return result;
}

// --- And back

// The values of an archived record; null when the dictionary is none.
TDDictionary* valuesOfRecord(const TDDictionary& dictionary) {
    const TDString* marker = dictionary.tryToGetStringValue(kMarkerKey);
    return marker && marker->getString() == kMarker ? dictionary.tryToGetDictionaryValue(kValuesKey)
                                                    : nullptr;
}

bool isFlat(const TDDictionary& values) {
    return std::ranges::none_of(values, [](const auto& pair) {
        return valueCast<TDArray>(pair.second) || valueCast<TDDictionary>(pair.second);
    });
}

engine::Ptr<TDDictionary> decoded(const TDDictionary& values);
engine::Ptr<TDArray> decoded(const TDArray& values);

engine::Ptr<engine::Ref> decoded(engine::Ref* object) {
    if (const auto* array = valueCast<TDArray>(object)) return decoded(*array);
    const auto* dictionary = valueCast<TDDictionary>(object);
    if (!dictionary) return object;
    // Most records hold no others: they are taken as they are.
    TDDictionary* const record = valuesOfRecord(*dictionary);
    if (record) return engine::make<TDCoder>(isFlat(*record) ? record : decoded(*record).get());
    return decoded(*dictionary);
}

engine::Ptr<TDDictionary> decoded(const TDDictionary& values) {
    engine::Ptr<TDDictionary> result = engine::make<TDDictionary>(&values);
    for (const auto& [key, object] : values)
        if (const engine::Ptr<engine::Ref> value = decoded(object); value != object) result->set(value, key);
    return result;
}

engine::Ptr<TDArray> decoded(const TDArray& values) {
    engine::Ptr<TDArray> result = engine::make<TDArray>(values.count());
    for (engine::Ref* object : values) result->add(decoded(object));
    return result;
}

}  // namespace

TDCoder* TDCoder::create(TDDictionary* values) { return engine::makePooled<TDCoder>(values); }

TDCoder::TDCoder(TDDictionary* values)
    : values_(values ? engine::Ptr<TDDictionary>(values) : engine::make<TDDictionary>(kUsualFields)) {}

void TDCoder::encodeNumber(const TDNumber& value, const std::string& key) {
    if (value.isFinite()) return values_->set(engine::make<TDNumber>(value), key);
    values_->remove(key);
    logLeftOut(key);
}

void TDCoder::encodeIntForKey(int value, const std::string& key) { encodeNumber(value, key); }
void TDCoder::encodeInt64ForKey(int64_t value, const std::string& key) { encodeNumber(value, key); }
void TDCoder::encodeFloatForKey(float value, const std::string& key) { encodeNumber(value, key); }
void TDCoder::encodeDoubleForKey(double value, const std::string& key) { encodeNumber(value, key); }
void TDCoder::encodeBoolForKey(bool value, const std::string& key) { encodeNumber(value, key); }
void TDCoder::encodeStringForKey(const std::string& value, const std::string& key) {
    values_->set(engine::make<TDString>(value), key);
}
void TDCoder::encodeDictionaryForKey(TDDictionary* value, const std::string& key) {
    if (value) values_->set(encoded(*value), key);
}
void TDCoder::encodeArrayForKey(TDArray* value, const std::string& key) {
    if (value) values_->set(encoded(*value), key);
}
void TDCoder::encodeObjectForKey(TDCoding* value, const std::string& key) {
    if (value) values_->set(encodedRecord(*value), key);
}

template <class T>
T TDCoder::read(std::string_view key, T fallback, T (TDNumber::*convert)() const) const {
    const auto* number = valueCast<TDNumber>(values_->at(key));
    return number ? (number->*convert)() : fallback;
}

int TDCoder::decodeIntForKey(std::string_view key, int fallback) const {
    return read(key, fallback, &TDNumber::intValue);
}
int64_t TDCoder::decodeInt64ForKey(std::string_view key, int64_t fallback) const {
    return read(key, fallback, &TDNumber::int64Value);
}
float TDCoder::decodeFloatForKey(std::string_view key, float fallback) const {
    return read(key, fallback, &TDNumber::floatValue);
}
double TDCoder::decodeDoubleForKey(std::string_view key, double fallback) const {
    return read(key, fallback, &TDNumber::doubleValue);
}
bool TDCoder::decodeBoolForKey(std::string_view key, bool fallback) const {
    return read(key, fallback, &TDNumber::boolValue);
}
TDString* TDCoder::decodeStringForKey(std::string_view key, TDString* fallback) const {
    return values_->tryToGetStringValue(key, fallback);
}
TDDictionary* TDCoder::decodeDictionaryForKey(std::string_view key, TDDictionary* fallback) const {
    return values_->tryToGetDictionaryValue(key, fallback);
}
TDArray* TDCoder::decodeArrayForKey(std::string_view key, TDArray* fallback) const {
    return values_->tryToGetArrayValue(key, fallback);
}
TDCoder* TDCoder::decodeObjectForKey(std::string_view key) const {
    return valueCast<TDCoder>(values_->at(key));
}

TDDictionary* TDCoder::getEncodeObjectDictionary(TDCoding* record) {
    return record ? engine::pooled(encodedRecord(*record)) : nullptr;
}
TDDictionary* TDCoder::getEncodeDictionary(const TDDictionary* values) {
    return values ? engine::pooled(encoded(*values)) : nullptr;
}
TDArray* TDCoder::getEncodeArray(const TDArray* values) {
    return values ? engine::pooled(encoded(*values)) : nullptr;
}

void TDCoder::encodeDictionaryForKey(const TDDictionary* value, const std::string& key,
                                     TDDictionary* target) {
    if (value && target) target->set(encoded(*value), key);
}
void TDCoder::encodeArrayForKey(const TDArray* value, const std::string& key, TDDictionary* target) {
    if (value && target) target->set(encoded(*value), key);
}
void TDCoder::encodeDictionaryToArray(const TDDictionary* value, TDArray* target) {
    if (value && target) target->add(encoded(*value));
}
void TDCoder::encodeArrayToArray(const TDArray* value, TDArray* target) {
    if (value && target) target->add(encoded(*value));
}

TDCoder* TDCoder::decodeDictionaryToObject(const TDDictionary* record) {
    return record ? getDecodeObject(valuesOfRecord(*record)) : nullptr;
}
TDCoder* TDCoder::getDecodeObject(const TDDictionary* values) {
    return values ? create(decoded(*values)) : nullptr;
}
TDDictionary* TDCoder::getDecodeDictionary(const TDDictionary* values) {
    return values ? engine::pooled(decoded(*values)) : nullptr;
}
TDArray* TDCoder::getDecodeArray(const TDArray* values) {
    return values ? engine::pooled(decoded(*values)) : nullptr;
}

}  // namespace tandrel2d
