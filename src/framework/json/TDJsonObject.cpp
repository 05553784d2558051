/*
 * Implements the view as a pointer into a parsed document, the type derived from it and a
 * reference to that document. Parsing replaces the whole view with one on the new root. Scalar
 * reads convert numbers through TDNumber and texts through the parsers of TDString, while arrays
 * and dictionaries are rebuilt by replaying the value into a TDJsonBuilder.
 */
#include "framework/json/TDJsonObject.h"

#include <rapidjson/document.h>

#include "framework/json/TDJsonBuilder.h"

namespace tandrel2d {
namespace {

// Null for a value that is nested too deep.
template <class T>
engine::Ptr<T> built(const rapidjson::Value& value) {
    TDJsonBuilder builder;
    // The cast is unchecked, so callers test the type first. Accept recurses, but it stops as soon
    // as the builder refuses a level, so kDeepest bounds the stack use too.
    return value.Accept(builder) ? static_cast<T*>(builder.result().get()) : nullptr;
}

}  // namespace

TDJsonObject* TDJsonObject::create() { return engine::makePooled<TDJsonObject>(); }

// A null document, which TDJsonDocument::create gives for bad JSON, makes an empty view. That is
// how parse notices the failure.
TDJsonObject::TDJsonObject(TDJsonDocument* document)
    : TDJsonObject(document ? document->getJsonRoot() : nullptr, document) {}

TDJsonObject::TDJsonObject(const rapidjson::Value* value, TDJsonDocument* document)
    : value_(value), document_(document) {
    readObjectType();
}

bool TDJsonObject::parse(std::string_view text, bool skipByteOrderMark) {
    *this = TDJsonObject(TDJsonDocument::create(text, skipByteOrderMark));
    // The text null succeeds: its root exists and merely has the type kNull.
    return value_ != nullptr;
}

bool TDJsonObject::parse(const TDData* data) {
    if (!data) return false;
    const engine::Ptr<TDJsonDocument> document = engine::make<TDJsonDocument>();
    *this = document->parse(data) ? TDJsonObject(document) : TDJsonObject();
    return value_ != nullptr;
}

void TDJsonObject::readObjectType() {
    // Indexed by rapidjson::Type, whose order is null, false, true, object, array, string, number.
    // An object has the index 3 and gives kDictionary; false and true share kBool.
    static constexpr Type kTypes[] = {kNull, kBool, kBool, kDictionary, kArray, kString, kNumber};
    type_ = value_ ? kTypes[value_->GetType()] : kNull;
}

template <class T>
T TDJsonObject::read(T (TDNumber::*convert)() const, T (*parse)(std::string_view)) const {
    // A lone number opens no level, so built cannot give null here and may be dereferenced.
    if (isNumber()) return (*built<TDNumber>(*value_).*convert)();
    return isString() ? parse(value_->GetString()) : T();
}

bool TDJsonObject::boolValue() const {
    if (isBool()) return value_->GetBool();
    return read<bool>(&TDNumber::boolValue, [](std::string_view text) {
        return TDString::lowercaseString(std::string(text)) == "true" || TDString::intValue(text) == 1;
    });
}

int TDJsonObject::intValue() const { return read(&TDNumber::intValue, &TDString::intValue); }
unsigned int TDJsonObject::uintValue() const { return read(&TDNumber::uintValue, &TDString::uintValue); }
int64_t TDJsonObject::int64Value() const { return read(&TDNumber::int64Value, &TDString::int64Value); }
uint64_t TDJsonObject::uint64Value() const { return read(&TDNumber::uint64Value, &TDString::uint64Value); }
float TDJsonObject::floatValue() const { return read(&TDNumber::floatValue, &TDString::floatValue); }
double TDJsonObject::doubleValue() const { return read(&TDNumber::doubleValue, &TDString::doubleValue); }
const char* TDJsonObject::cstringValue() const { return isString() ? value_->GetString() : nullptr; }
std::string TDJsonObject::text() const { return isString() ? value_->GetString() : std::string(); }

engine::Ptr<TDNumber> TDJsonObject::newNumberValue() const {
    if (isNumber() || isBool()) return built<TDNumber>(*value_);
    return isString() ? engine::make<TDNumber>(text()) : nullptr;
}

engine::Ptr<TDString> TDJsonObject::newStringValue() const {
    return isString() ? engine::make<TDString>(text()) : nullptr;
}
engine::Ptr<TDArray> TDJsonObject::newArrayValue() const {
    return isArray() ? built<TDArray>(*value_) : nullptr;
}
engine::Ptr<TDDictionary> TDJsonObject::newDictionaryValue() const {
    return isDictionary() ? built<TDDictionary>(*value_) : nullptr;
}
engine::Ptr<TDNull> TDJsonObject::newNullValue() const {
    // isNull is also true for an empty view; the test of value_ keeps a missing value from passing
    // as a JSON null.
    return value_ && isNull() ? engine::make<TDNull>() : nullptr;
}

TDJsonObject TDJsonObject::forKey(std::string_view key) const {
    if (!isDictionary()) return {};
    // StringRef points at the key and takes its length, so nothing is copied and the key needs no
    // closing NUL.
    const auto name = rapidjson::StringRef(key.data(), key.size());
    const auto found = value_->FindMember(rapidjson::Value(name));
    return found == value_->MemberEnd() ? TDJsonObject() : TDJsonObject(&found->value, document_);
}

TDJsonObject TDJsonObject::atIndex(int index) const {
    // The count is 0 for anything but an array, so this check also stops wrong types and empty
    // views before RapidJSON's unchecked access.
    if (index < 0 || index >= getArrayCount()) return {};
    return {&(*value_)[index], document_};
}

int TDJsonObject::getArrayCount() const { return isArray() ? value_->Size() : 0; }

engine::Ptr<TDJsonObject> TDJsonObject::newView(const TDJsonObject& view) {
    return view.value_ ? engine::make<TDJsonObject>(view) : nullptr;
}

}  // namespace tandrel2d
