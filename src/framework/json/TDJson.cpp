/*
 * Routes JSON calls to the classes that do the work: parsing fills a TDJsonObject view, writing
 * goes to TDJsonWriter. The file variants read or write one whole text through engine::Files
 * around those same calls.
 */
#include "framework/json/TDJson.h"

#include "engine/files/Files.h"
#include "framework/json/TDJsonWriter.h"

namespace tandrel2d {

TDJsonObject* TDJson::parseFile(const std::string& path) {
    const engine::Ptr<TDString> text = newJsonStringFromFile(path);
    // RapidJSON copies the strings it parses, so the view does not need `text` once this returns.
    return text ? parseJson(text->getString(), true) : nullptr;
}

engine::Ptr<TDString> TDJson::newJsonStringFromFile(const std::string& path) {
    std::optional<std::string> text = engine::Files::shared().read(path);
    return text ? engine::make<TDString>(*std::move(text)) : nullptr;
}

TDJsonObject* TDJson::parseJson(std::string_view text, bool skipByteOrderMark) {
    return engine::createWith<TDJsonObject>(
        [&](TDJsonObject& view) { return view.parse(text, skipByteOrderMark); });
}

TDJsonObject* TDJson::parseJson(const TDData* data) {
    return engine::createWith<TDJsonObject>([&](TDJsonObject& view) { return view.parse(data); });
}

TDString* TDJson::writeJson(const TDJsonSource& source) { return TDJsonWriter::writeJson(source); }
TDData* TDJson::writeData(const TDJsonSource& source) { return TDJsonWriter::writeData(source); }
bool TDJson::writeData(const TDJsonSource& source, TDData* data) {
    return TDJsonWriter::writeData(source, data);
}

bool TDJson::writeFile(const TDJsonSource& source, const std::string& path) {
    // Null when the source cannot be written; the && below then skips the write, so a failed
    // conversion does not touch the file.
    const TDString* text = writeJson(source);
    return text && engine::Files::shared().write(path, text->getString());
}

}  // namespace tandrel2d
