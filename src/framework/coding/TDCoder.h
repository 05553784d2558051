#pragma once

#include "framework/coding/TDCoding.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"

namespace tandrel2d {

// The values of one record, by short keys. Records write themselves into it and read themselves from it;
// whole records inside dictionaries and arrays go in as TDCoding and come back as TDCoder.
//
// Numbers that are not finite are left out (in an array they become 0): no file could hold them.
class TDCoder final : public engine::Ref {
public:
    static TDCoder* create() { return create(nullptr); }
    static TDCoder* create(TDDictionary* values);

    TDCoder() : TDCoder(nullptr) {}
    explicit TDCoder(TDDictionary* values);  // shared, not copied; null gives an empty one

    TDDictionary* getEncodeDic() const { return values_; }

    void encodeIntForKey(int value, const std::string& key);
    void encodeInt64ForKey(int64_t value, const std::string& key);
    void encodeFloatForKey(float value, const std::string& key);
    void encodeDoubleForKey(double value, const std::string& key);
    void encodeBoolForKey(bool value, const std::string& key);
    void encodeStringForKey(const std::string& value, const std::string& key);
    // Null leaves the key as it was.
    void encodeTDStringForKey(TDString* value, const std::string& key) { values_->set(value, key); }
    void encodeDictionaryForKey(TDDictionary* value, const std::string& key);
    void encodeArrayForKey(TDArray* value, const std::string& key);
    void encodeObjectForKey(TDCoding* value, const std::string& key);

    // The fallback for a missing key and for a value of another kind: a text of digits is no number here.
    int decodeIntForKey(std::string_view key, int fallback = 0) const;
    int64_t decodeInt64ForKey(std::string_view key, int64_t fallback = 0) const;
    float decodeFloatForKey(std::string_view key, float fallback = 0) const;
    double decodeDoubleForKey(std::string_view key, double fallback = 0) const;
    bool decodeBoolForKey(std::string_view key, bool fallback = false) const;
    TDString* decodeStringForKey(std::string_view key, TDString* fallback = nullptr) const;
    TDDictionary* decodeDictionaryForKey(std::string_view key, TDDictionary* fallback = nullptr) const;
    TDArray* decodeArrayForKey(std::string_view key, TDArray* fallback = nullptr) const;
    TDCoder* decodeObjectForKey(std::string_view key) const;

    // --- Trees of values to trees that can be archived, and back. Null gives null.
    static TDDictionary* getEncodeObjectDictionary(TDCoding* record);  // {"TDCK": "TDC", "TDVK": {values}}
    static TDDictionary* getEncodeDictionary(const TDDictionary* values);
    static TDArray* getEncodeArray(const TDArray* values);
    static void encodeDictionaryForKey(const TDDictionary* value, const std::string& key,
                                       TDDictionary* target);
    static void encodeArrayForKey(const TDArray* value, const std::string& key, TDDictionary* target);
    static void encodeDictionaryToArray(const TDDictionary* value, TDArray* target);
    static void encodeArrayToArray(const TDArray* value, TDArray* target);

    static TDCoder* decodeDictionaryToObject(const TDDictionary* record);  // null without the right markers
    static TDCoder* getDecodeObject(const TDDictionary* values);
    static TDDictionary* getDecodeDictionary(const TDDictionary* values);
    static TDArray* getDecodeArray(const TDArray* values);

private:
    template <class T>
    T read(std::string_view key, T fallback, T (TDNumber::*convert)() const) const;
    void encodeNumber(const TDNumber& value, const std::string& key);

    engine::Ptr<TDDictionary> values_;
};

}  // namespace tandrel2d
