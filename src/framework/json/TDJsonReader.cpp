/*
 * Parses a text in one pass: RapidJSON's reader calls a TDJsonBuilder for what it meets, and the
 * builder's last value is the result.
 */
#include "framework/json/TDJsonReader.h"

#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include "framework/json/TDJsonBuilder.h"

namespace tandrel2d {

engine::Ptr<engine::Ref> TDJsonReader::read(std::string_view text) {
    TDJsonBuilder builder;
    rapidjson::Reader reader;
    rapidjson::MemoryStream stream(text.data(), text.size());
    // A level that the builder refuses ends the parse with an error, which also bounds the
    // reader's recursion.
    return reader.Parse(stream, builder).IsError() ? nullptr : builder.result();
}

}  // namespace tandrel2d
