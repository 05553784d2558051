/*
 * Parses a JSON text into a RapidJSON document and writes the held document out again as a string
 * or as bytes. Both parse overloads end in the one for texts, and all the writers end in
 * writeToBuffer. document_ is null until a parse succeeds and after one that fails; the root is
 * then null and writing fails.
 */
#include "framework/json/TDJsonDocument.h"

#include <rapidjson/document.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/base/Create.h"

namespace tandrel2d {
namespace {

constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";

}  // namespace

TDJsonDocument::TDJsonDocument() = default;
TDJsonDocument::~TDJsonDocument() = default;

TDJsonDocument* TDJsonDocument::create(std::string_view text, bool skipByteOrderMark) {
    return engine::createWith<TDJsonDocument>(
        [&](TDJsonDocument& document) { return document.parse(text, skipByteOrderMark); });
}

bool TDJsonDocument::parse(std::string_view text, bool skipByteOrderMark) {
    // Pointers taken from getJsonRoot before this call dangle from here on.
    document_.reset();
    if (text.empty()) return false;
    // A text of the mark alone passes the empty check above and then fails in the parser, which
    // finds no value.
    if (skipByteOrderMark && text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());

    auto document = std::make_unique<rapidjson::Document>();
    rapidjson::MemoryStream stream(text.data(), text.size());
    // Without recursion: some texts come from outside, and nesting must not exhaust the stack.
    if (document->ParseStream<rapidjson::kParseIterativeFlag, rapidjson::UTF8<>>(stream).HasParseError())
        return false;
    // Stored only after success, so getJsonRoot cannot show a half-parsed tree.
    document_ = std::move(document);
    return true;
}

bool TDJsonDocument::parse(const TDData* data) {
    // Null data goes the way of an empty text: the held document is dropped and the answer is
    // false.
    if (!data) return parse(std::string_view(), false);
    return parse(std::string_view(reinterpret_cast<const char*>(data->bytes()), data->size()), false);
}

const rapidjson::Value* TDJsonDocument::getJsonRoot() const { return document_.get(); }

TDString* TDJsonDocument::writeJson() const {
    rapidjson::StringBuffer buffer;
    return writeToBuffer(buffer) ? TDString::create({buffer.GetString(), buffer.GetSize()}) : nullptr;
}

TDData* TDJsonDocument::writeData() const {
    return engine::createWith<TDData>([&](TDData& data) { return writeToData(&data); });
}

bool TDJsonDocument::writeToData(TDData* data) const {
    rapidjson::StringBuffer buffer;
    if (!data || !writeToBuffer(buffer)) return false;
    data->setBytes(buffer.GetString(), buffer.GetSize());
    return true;
}

bool TDJsonDocument::writeToBuffer(rapidjson::StringBuffer& buffer) const {
    rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
    return document_ && document_->Accept(writer);
}

}  // namespace tandrel2d
