/*
 * Writes trees of values as JSON by walking them with Teller, which makes the same calls to a text
 * writer and to a RapidJSON document under construction. Texts and data go through writeToBuffer,
 * which hands a view to its own document and walks dictionaries and arrays itself. A refused value
 * comes back as false through all levels and fails the whole tree. The ...JsonValue methods use
 * the same walk to build values in a caller's allocator.
 */
#include "framework/json/TDJsonWriter.h"

#include <rapidjson/writer.h>

#include <optional>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "framework/json/TDJsonBuilder.h"

namespace tandrel2d {
namespace {

// Tells a tree of values to a handler: the writer of a text, or a document that builds itself.
// False as soon as the handler refuses a value, and for trees that no reader would take back.
template <class Handler>
class Teller {
public:
    explicit Teller(Handler& handler) : handler_(handler) {}

    bool operator()(const TDDictionary& dictionary) {
        // Counted before the handler hears of the level, so 500 nested containers pass and the
        // 501st is refused. After a refusal depth_ stays raised, which does no harm as the walk
        // ends there.
        if (++depth_ > TDJsonBuilder::kDeepest || !handler_.StartObject()) return false;
        // Counts only the members told. A document takes this many off its stack in EndObject, so
        // with one of three entries skipped the count must be 2.
        rapidjson::SizeType count = 0;
        for (const auto& [key, object] : dictionary) {
            const std::string& name = key;
            const std::optional<bool> isTold = visit(object, [&](const auto& value) {
                // The key goes out only once the object is known to be writable; told earlier, a
                // skipped object would leave a key without a value.
                return handler_.Key(name.c_str(), lengthOf(name), true) && (*this)(value);
            });
            // No answer means an unknown type, which is skipped; false means a refusal, which ends
            // the walk.
            if (!isTold) engine::log("Warning: unsupport type to json string in dictionary! ignored!");
            else if (*isTold) ++count;
            else return false;
        }
        --depth_;
        return handler_.EndObject(count);
    }

    bool operator()(const TDArray& array) {
        if (++depth_ > TDJsonBuilder::kDeepest || !handler_.StartArray()) return false;
        rapidjson::SizeType count = 0;
        // Skipped elements leave no gap, so later ones move up: 1, an unknown object and 3 are
        // written as [1,3].
        for (engine::Ref* object : array) {
            const std::optional<bool> isTold = visit(object, *this);
            if (!isTold) engine::log("Warning: unsupport type to json string in array! ignored!");
            else if (*isTold) ++count;
            else return false;
        }
        --depth_;
        return handler_.EndArray(count);
    }

    bool operator()(const TDNumber& number) {
        // The type held picks the overload of tellPlain, so unsigned and 64-bit numbers reach the
        // handler without being narrowed.
        return std::visit([this](auto held) { return this->tellPlain(held); }, number.value());
    }

    bool operator()(const TDString& string) {
        // The true asks the handler to copy the bytes. A document needs that, because its values
        // may outlive this string.
        return handler_.String(string.getCString(), lengthOf(string.getString()), true);
    }

    bool operator()(const TDNull&) { return handler_.Null(); }

private:
    // Hands the object over as what it is; nothing for null and for what JSON does not know.
    template <class Visitor>
    static std::optional<bool> visit(engine::Ref* object, Visitor&& visitor) {
        // The visitor gets the concrete type and so must accept all five. Containers lead back
        // into operator(), which makes the walk recursive.
        if (const auto* number = valueCast<TDNumber>(object)) return visitor(*number);
        if (const auto* string = valueCast<TDString>(object)) return visitor(*string);
        if (const auto* dictionary = valueCast<TDDictionary>(object)) return visitor(*dictionary);
        if (const auto* array = valueCast<TDArray>(object)) return visitor(*array);
        if (const auto* null = valueCast<TDNull>(object)) return visitor(*null);
        return std::nullopt;
    }

    bool tellPlain(int value) { return handler_.Int(value); }
    bool tellPlain(unsigned int value) { return handler_.Uint(value); }
    bool tellPlain(bool value) { return handler_.Bool(value); }
    // The text writer refuses NaN and infinities, which fails the whole tree; a document under
    // construction accepts them.
    bool tellPlain(double value) { return handler_.Double(value); }  // floats too
    bool tellPlain(int64_t value) { return handler_.Int64(value); }
    bool tellPlain(uint64_t value) { return handler_.Uint64(value); }

    // A text ends at its first NUL.
    static rapidjson::SizeType lengthOf(const std::string& text) {
        // The characters a, b, NUL, c have the size 4 but give 2 here. TDJsonBuilder also reads
        // only up to the first NUL.
        return static_cast<rapidjson::SizeType>(std::char_traits<char>::length(text.c_str()));
    }

    Handler& handler_;
    // Containers open around the current value. Nested calls use this same Teller by reference, so
    // the count spans all levels.
    int depth_ = 0;
};

// Builds in the caller's allocator, so the value can join that document without a copy. A tree
// that Teller refuses gives a JSON null.
template <class T>
rapidjson::Value toJsonValue(const T& object, TDJsonWriter::Allocator& allocator) {
    rapidjson::Document builder(&allocator);
    auto tell = [&](rapidjson::Document& document) { return Teller(document)(object); };
    // Populate takes over the finished root only if `tell` answers true; otherwise the builder
    // stays null.
    builder.Populate(tell);
    // The cast moves the value part alone. Its memory belongs to the caller's allocator and so
    // survives the builder.
    return std::move(static_cast<rapidjson::Value&>(builder));
}

void logFailure(const TDJsonSource& source, bool asData) {
    if (std::holds_alternative<const TDJsonObject*>(source)) return;
    const bool isDictionary = std::holds_alternative<const TDDictionary*>(source);
    engine::log(asData && isDictionary ? "Error: writer to json data failed!"
                                       : "Error: writer to json string failed!");
}

}  // namespace

TDString* TDJsonWriter::writeJson(const TDJsonSource& source) {
    rapidjson::StringBuffer buffer;
    if (writeToBuffer(source, buffer)) return TDString::create({buffer.GetString(), buffer.GetSize()});
    logFailure(source, false);
    return nullptr;
}

TDData* TDJsonWriter::writeData(const TDJsonSource& source) {
    return engine::createWith<TDData>([&](TDData& data) { return writeData(source, &data); });
}

bool TDJsonWriter::writeData(const TDJsonSource& source, TDData* data) {
    // The text is finished here before `data` is touched, so a tree that fails halfway cannot
    // leave part of itself there.
    rapidjson::StringBuffer buffer;
    if (!data || !writeToBuffer(source, buffer)) {
        logFailure(source, true);
        return false;
    }
    data->setBytes(buffer.GetString(), buffer.GetSize());
    return true;
}

bool TDJsonWriter::writeToBuffer(const TDJsonSource& source, rapidjson::StringBuffer& buffer) {
    // Two kinds of null meet here: get_if gives one when the source is no view, and the view
    // inside may itself be null, which fails.
    if (const auto* view = std::get_if<const TDJsonObject*>(&source))
        return *view && (*view)->writeToBuffer(buffer);
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    const auto* dictionary = std::get_if<const TDDictionary*>(&source);
    if (dictionary) return *dictionary && Teller(writer)(**dictionary);
    // Only the array is left of the three kinds, so std::get cannot throw.
    const auto* array = std::get<const TDArray*>(source);
    return array && Teller(writer)(*array);
}

rapidjson::Value TDJsonWriter::dictionaryJsonValue(const TDDictionary* dictionary, Allocator& allocator) {
    return dictionary ? toJsonValue(*dictionary, allocator) : rapidjson::Value();
}

rapidjson::Value TDJsonWriter::arrayJsonValue(const TDArray* array, Allocator& allocator) {
    return array ? toJsonValue(*array, allocator) : rapidjson::Value();
}

rapidjson::Value TDJsonWriter::numberJsonValue(const TDNumber* number, Allocator& allocator) {
    return number ? toJsonValue(*number, allocator) : rapidjson::Value();
}

rapidjson::Value TDJsonWriter::stringJsonValue(const TDString* string, Allocator& allocator) {
    // The conditional makes a temporary TDString that goes after this statement; the value has its
    // own copy of the text by then.
    return toJsonValue(string ? *string : TDString(), allocator);
}

}  // namespace tandrel2d
