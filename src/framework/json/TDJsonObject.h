/*
 * Declares a view on one value of a parsed JSON document, with typed access to the value and its
 * parts. Access by key or index first makes a small view by value through forKey or atIndex and
 * then asks that view, so a missing part, a wrong container and a wrong type end in the same
 * default. Methods named new... return an engine::Ptr; their plain-pointer counterparts pass the
 * same result through engine::pooled. Views of parts share the document of the view they come
 * from.
 */
#pragma once

#include "engine/base/Create.h"
#include "framework/json/TDJsonDocument.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"
#include "framework/value/TDNull.h"

namespace tandrel2d {

// A view of one value inside a parsed JSON text. It answers questions about a missing or different value with
// null, false, 0 or empty text, and turns whole subtrees into the framework's values.
class TDJsonObject final : public engine::Ref {
public:
    // The order differs from RapidJSON's own types, so readObjectType translates; a cast would
    // give wrong types.
    enum Type { kNull, kBool, kNumber, kString, kArray, kDictionary };

    // Gives an empty view, to be filled by parse.
    static TDJsonObject* create();

    TDJsonObject() = default;
    explicit TDJsonObject(TDJsonDocument* document);  // the document's root

    // Turn to the root of a new text. Bad JSON leaves the view empty.
    bool parse(std::string_view text, bool skipByteOrderMark);
    // A byte-order mark is not skipped here, so bytes that start with one are refused as bad JSON.
    bool parse(const TDData* data);

    // Derives type_ from value_. It has to run whenever value_ is set, because the is... tests
    // look at type_ alone; the constructor that takes a value does so, and copies carry both.
    void readObjectType();
    int getType() const { return type_; }
    bool isNull() const { return type_ == kNull; }  // also without any value
    bool isBool() const { return type_ == kBool; }
    bool isNumber() const { return type_ == kNumber; }
    bool isString() const { return type_ == kString; }
    bool isArray() const { return type_ == kArray; }
    bool isDictionary() const { return type_ == kDictionary; }

    // These write the whole document, also from a view of a part of it.
    TDString* writeToJsonString() const { return document_ ? document_->writeJson() : nullptr; }
    TDData* writeToData() const { return document_ ? document_->writeData() : nullptr; }
    // False without a document or for null data. The bytes in `data` are replaced only after the
    // whole text is written.
    bool writeToData(TDData* data) const { return document_ && document_->writeToData(data); }
    // The text goes behind whatever the buffer already holds, as nothing here clears it.
    bool writeToBuffer(rapidjson::StringBuffer& buffer) const {
        return document_ && document_->writeToBuffer(buffer);
    }

    // --- The value itself
    bool boolValue() const;  // of a text: "true" in any case, or a number that is 1
    // This and the numeric reads below take numbers and texts. Other values give 0, and that
    // includes true.
    int intValue() const;
    unsigned int uintValue() const;
    int64_t int64Value() const;
    uint64_t uint64Value() const;
    float floatValue() const;
    double doubleValue() const;
    const char* cstringValue() const;  // lives as long as the document; null when this is no text

    // True and false give a TDNumber as well; null, containers and a missing value give a null
    // Ptr.
    engine::Ptr<TDNumber> newNumberValue() const;  // texts are read as numbers
    engine::Ptr<TDString> newStringValue() const;
    // Each call builds the whole subtree anew, so keep the result rather than ask again in a loop.
    // Parsing a document sets no limit on nesting, so a view can be an array and still give null
    // here, when it has more than TDJsonBuilder::kDeepest levels.
    engine::Ptr<TDArray> newArrayValue() const;
    engine::Ptr<TDDictionary> newDictionaryValue() const;
    engine::Ptr<TDNull> newNullValue() const;
    TDNumber* numberValue() const { return engine::pooled(newNumberValue()); }
    TDString* stringValue() const { return engine::pooled(newStringValue()); }
    TDArray* arrayValue() const { return engine::pooled(newArrayValue()); }
    TDDictionary* dictionaryValue() const { return engine::pooled(newDictionaryValue()); }
    TDNull* nullValue() const { return engine::pooled(newNullValue()); }

    // --- Members of an object
    engine::Ptr<TDJsonObject> newObjectForKey(std::string_view key) const { return newView(forKey(key)); }
    // Null when this is no object or lacks the key. A member that holds a JSON null still gives a
    // view, of type kNull.
    TDJsonObject* getObjectForKey(std::string_view key) const { return engine::pooled(newObjectForKey(key)); }
    TDJsonObject* operator[](std::string_view key) const { return getObjectForKey(key); }
    // Stricter than getObjectForKey: a member of another type gives null too.
    TDJsonObject* getDictionaryForKey(std::string_view key) const {
        return typedView(forKey(key), kDictionary);
    }
    TDJsonObject* getArrayForKey(std::string_view key) const { return typedView(forKey(key), kArray); }

    bool getBoolForKey(std::string_view key) const { return forKey(key).boolValue(); }
    // A member that is 0 and a missing one look alike here; getObjectForKey tells them apart.
    int getIntForKey(std::string_view key) const { return forKey(key).intValue(); }
    unsigned int getUintForKey(std::string_view key) const { return forKey(key).uintValue(); }
    int64_t getInt64ForKey(std::string_view key) const { return forKey(key).int64Value(); }
    uint64_t getUint64ForKey(std::string_view key) const { return forKey(key).uint64Value(); }
    float getFloatForKey(std::string_view key) const { return forKey(key).floatValue(); }
    double getDoubleForKey(std::string_view key) const { return forKey(key).doubleValue(); }
    // The pointer leads into the document, not into the temporary view of forKey, so it outlives
    // this call.
    const char* getCStringForKey(std::string_view key) const { return forKey(key).cstringValue(); }
    // Numbers are not turned into text: for {"n":5} the key n gives an empty string.
    std::string getStringForKey(std::string_view key) const { return forKey(key).text(); }

    // Null, not an empty text, when the member is missing or is no text.
    TDString* getTDStringForKey(std::string_view key) const { return forKey(key).stringValue(); }
    TDArray* getTDArrayForKey(std::string_view key) const { return forKey(key).arrayValue(); }
    TDDictionary* getTDDictionaryForKey(std::string_view key) const { return forKey(key).dictionaryValue(); }
    engine::Ptr<TDArray> newTDArrayForKey(std::string_view key) const { return forKey(key).newArrayValue(); }
    engine::Ptr<TDDictionary> newTDDictionaryForKey(std::string_view key) const {
        return forKey(key).newDictionaryValue();
    }

    // --- Elements of an array
    int getArrayCount() const;
    // Null for a negative index, for one past the end and when this is no array.
    engine::Ptr<TDJsonObject> newObjectAtIndex(int index) const { return newView(atIndex(index)); }
    TDJsonObject* getObjectAtIndex(int index) const { return engine::pooled(newObjectAtIndex(index)); }
    // The result is a pointer, so a second [1] right behind it would move that pointer instead of
    // asking the element. Test it for null and dereference it first, as in (*element)[1].
    TDJsonObject* operator[](int index) const { return getObjectAtIndex(index); }
    TDJsonObject* getDictionaryAtIndex(int index) const { return typedView(atIndex(index), kDictionary); }
    TDJsonObject* getArrayAtIndex(int index) const { return typedView(atIndex(index), kArray); }

    // For [true, "TRUE", []] the indexes 0 and 1 give true, while 2 and the missing 3 give false.
    bool getBoolAtIndex(int index) const { return atIndex(index).boolValue(); }
    int getIntAtIndex(int index) const { return atIndex(index).intValue(); }
    unsigned int getUintAtIndex(int index) const { return atIndex(index).uintValue(); }
    int64_t getInt64AtIndex(int index) const { return atIndex(index).int64Value(); }
    uint64_t getUint64AtIndex(int index) const { return atIndex(index).uint64Value(); }
    float getFloatAtIndex(int index) const { return atIndex(index).floatValue(); }
    double getDoubleAtIndex(int index) const { return atIndex(index).doubleValue(); }
    const char* getCStringAtIndex(int index) const { return atIndex(index).cstringValue(); }
    std::string getStringAtIndex(int index) const { return atIndex(index).text(); }

    TDString* getTDStringAtIndex(int index) const { return atIndex(index).stringValue(); }
    TDArray* getTDArrayAtIndex(int index) const { return atIndex(index).arrayValue(); }
    TDDictionary* getTDDictionaryAtIndex(int index) const { return atIndex(index).dictionaryValue(); }
    engine::Ptr<TDArray> newTDArrayAtIndex(int index) const { return atIndex(index).newArrayValue(); }
    engine::Ptr<TDDictionary> newTDDictionaryAtIndex(int index) const {
        return atIndex(index).newDictionaryValue();
    }

private:
    // The value must belong to the document. Nothing checks this, and a value from another
    // document would dangle once that one goes.
    TDJsonObject(const rapidjson::Value* value, TDJsonDocument* document);

    // Views by value; an empty one when there is no such part.
    TDJsonObject forKey(std::string_view key) const;
    TDJsonObject atIndex(int index) const;

    static engine::Ptr<TDJsonObject> newView(const TDJsonObject& view);  // null for an empty one
    // An empty view has the type kNull, which no caller here asks for, so a missing part fails the
    // same test as a wrong type.
    static TDJsonObject* typedView(const TDJsonObject& view, Type type) {
        return view.type_ == type ? engine::pooled(newView(view)) : nullptr;
    }
    template <class T>
    T read(T (TDNumber::*convert)() const, T (*parse)(std::string_view)) const;
    std::string text() const;

    // Points into the tree of document_, or is null for an empty view. Parsing that document again
    // would leave it dangling.
    const rapidjson::Value* value_ = nullptr;
    Type type_ = kNull;
    // Keeps the tree alive for this view, even after the view it was taken from is gone.
    engine::Ptr<TDJsonDocument> document_;
};

}  // namespace tandrel2d
