#pragma once

#include <rapidjson/rapidjson.h>

#include <climits>
#include <string>
#include <vector>

#include "engine/base/Create.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"
#include "framework/value/TDNull.h"
#include "framework/value/TDNumber.h"
#include "framework/value/TDString.h"

namespace tandrel2d {

// Makes the framework's values of what a parser or a parsed value tells. Keeps finished ones on a stack until
// their array or object ends: by then its size is known. Inside the JSON layer only.
class TDJsonBuilder {
public:
    // Levels of arrays and objects in a text of ours. Deeper ones, which could exhaust the stack, are refused
    // by everybody who reads or writes.
    static constexpr int kDeepest = 500;

    bool Null() { return add(engine::make<TDNull>()); }
    bool Bool(bool value) { return add(engine::make<TDNumber>(value)); }
    bool Int(int value) { return add(engine::make<TDNumber>(value)); }
    bool Uint(unsigned int value) {
        return value <= INT_MAX ? Int(static_cast<int>(value)) : add(engine::make<TDNumber>(value));
    }
    bool Int64(int64_t value) { return add(engine::make<TDNumber>(value)); }
    bool Uint64(uint64_t value) {
        return value <= INT64_MAX ? Int64(static_cast<int64_t>(value)) : add(engine::make<TDNumber>(value));
    }
    bool Double(double value) { return add(engine::make<TDNumber>(value)); }
    bool RawNumber(const char*, rapidjson::SizeType, bool) { return false; }  // not asked for
    bool String(const char* text, rapidjson::SizeType, bool) { return add(engine::make<TDString>(text)); }
    bool Key(const char* text, rapidjson::SizeType, bool) {
        keys_.emplace_back(text);
        return true;
    }
    bool StartObject() { return ++depth_ <= kDeepest; }
    bool StartArray() { return ++depth_ <= kDeepest; }
    bool EndObject(rapidjson::SizeType count) {
        engine::Ptr<TDDictionary> dictionary = engine::make<TDDictionary>(count);
        const std::size_t value = values_.size() - count, key = keys_.size() - count;
        for (std::size_t i = 0; i < count; ++i) dictionary->set(values_[value + i], keys_[key + i]);
        keys_.resize(key);
        return end(count, std::move(dictionary));
    }
    bool EndArray(rapidjson::SizeType count) {
        engine::Ptr<TDArray> array = engine::make<TDArray>(count);
        for (std::size_t i = values_.size() - count; i < values_.size(); ++i) array->add(values_[i]);
        return end(count, std::move(array));
    }

    engine::Ptr<engine::Ref> result() const { return values_.empty() ? nullptr : values_.back(); }

private:
    bool add(engine::Ptr<engine::Ref> value) {
        values_.push_back(std::move(value));
        return true;
    }
    bool end(std::size_t count, engine::Ptr<engine::Ref> container) {
        --depth_;
        values_.resize(values_.size() - count);
        return add(std::move(container));
    }

    std::vector<engine::Ptr<engine::Ref>> values_;
    std::vector<std::string> keys_;
    int depth_ = 0;
};

}  // namespace tandrel2d
