/*
 * Converts between property lists in XML and Value trees. Reading starts at the first element in
 * plist: readValue picks the type by the element's name and leaves containers to readElements and
 * readEntries, which call it again for their content. None stands for what can't be read, and
 * containers leave it out rather than fail. Writing walks the tree the same way, but some types
 * come back as others, since the format knows fewer.
 */
#include "engine/files/PropertyList.h"

#include <climits>
#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/files/XmlText.h"

namespace engine {
namespace {

constexpr int kDeepest = 64;  // a damaged file must not exhaust the stack

Value readValue(const pugi::xml_node& element, int depth);

ValueList readElements(const pugi::xml_node& array, int depth) {
    ValueList list;
    for (const pugi::xml_node& element : array.children()) {
        Value value = readValue(element, depth);
        // What is skipped takes no index: of a string, a date and a string, the list holds two.
        if (!value.isNone()) list.push_back(std::move(value));
    }
    return list;
}

ValueMap readEntries(const pugi::xml_node& dictionary, int depth) {
    ValueMap map;
    for (const pugi::xml_node& key : dictionary.children("key")) {
        // Of two keys in a row the first has no value: its next element is a key, which reads as
        // None and is dropped. The same goes for a key at the end. Of equal keys the last one with
        // a value counts.
        pugi::xml_node element = key.next_sibling();
        while (element && element.type() != pugi::node_element) element = element.next_sibling();
        Value value = readValue(element, depth);
        if (!value.isNone()) map.insert_or_assign(key.text().get(), std::move(value));
    }
    return map;
}

Value readInteger(std::string_view text) {
    const int64_t value = parseInt64(text);
    // The first type that fits is taken: 3000000000 becomes an unsigned int, 5000000000 and
    // -3000000000 become doubles.
    if (value >= INT_MIN && value <= INT_MAX) return static_cast<int>(value);
    if (value > 0 && value <= UINT_MAX) return static_cast<unsigned int>(value);
    return parseDouble(text);
}

Value readValue(const pugi::xml_node& element, int depth) {
    const std::string_view kind = element.name();
    if (kind == "string") return std::string(element.text().get());
    if (kind == "integer") return readInteger(element.text().get());
    if (kind == "real") return parseDouble(element.text().get());
    if (kind == "true") return true;
    if (kind == "false") return false;
    // Tested after the plain kinds, so those are still read at depth 64, while a container there
    // is dropped with all its content. The outermost is at depth 0.
    if (depth >= kDeepest) return {};
    if (kind == "array") return readElements(element, depth + 1);
    if (kind == "dict") return readEntries(element, depth + 1);
    return {};
}

void writeValue(pugi::xml_node parent, const Value& value) {
    const auto add = [&](const char* kind) { return parent.append_child(kind); };
    switch (value.type()) {
        case Value::Type::None: return;
        // Once read back, a byte is an int and a float a double.
        case Value::Type::Byte:
        case Value::Type::Int:
        case Value::Type::UnsignedInt: add("integer").text().set(value.asText().c_str()); return;
        case Value::Type::Float:
        case Value::Type::Double: add("real").text().set(value.asText().c_str()); return;
        case Value::Type::Bool: add(value.asBool() ? "true" : "false"); return;
        case Value::Type::Text: add("string").text().set(value.asText().c_str()); return;
        case Value::Type::List: {
            pugi::xml_node array = add("array");
            for (const Value& element : value.asList()) writeValue(array, element);
            return;
        }
        case Value::Type::Map:
        case Value::Type::IntMap: {
            pugi::xml_node dictionary = add("dict");
            const auto addEntry = [&](const std::string& key, const Value& entry) {
                // The key has to go with its value, or the file would hold a key that stands for
                // nothing.
                if (entry.isNone()) return;
                dictionary.append_child("key").text().set(key.c_str());
                writeValue(dictionary, entry);
            };
            for (const auto& [key, entry] : value.asMap()) addEntry(key, entry);
            // Number keys become text, so an IntMap is read back as a Map. Both loops run for both
            // types and count on the other kind giving an empty map.
            for (const auto& [key, entry] : value.asIntMap()) addEntry(toText(key), entry);
            return;
        }
    }
}

std::string xmlText(const Value& value) {
    pugi::xml_document document;
    pugi::xml_node declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "UTF-8";
    pugi::xml_node root = document.append_child("plist");
    root.append_attribute("version") = "1.0";
    writeValue(root, value);
    return textOf(document, "\t");
}

Value read(std::string_view name, Value::Type wanted) {
    const std::optional<std::string> text = Files::shared().read(name);
    Value value = text ? parsePropertyList(*text) : Value();
    // Content that doesn't parse gives None and is reported as damaged, as is a list where a map
    // was wanted.
    if (value.type() == wanted) return value;
    log(std::string(text ? "Damaged property list: " : "Missing property list: ").append(name));
    return {};
}

}  // namespace

ValueMap readPropertyMap(std::string_view name) { return read(name, Value::Type::Map).asMap(); }
ValueList readPropertyList(std::string_view name) { return read(name, Value::Type::List).asList(); }

Value parsePropertyList(std::string_view xml) {
    pugi::xml_document document;
    // A text may consist of white space alone.
    if (!document.load_buffer(xml.data(), xml.size(), pugi::parse_default | pugi::parse_ws_pcdata_single))
        return {};
    // Only the first element counts. Without a plist element the loop has nothing to go through.
    for (const pugi::xml_node& element : document.child("plist").children())
        if (element.type() == pugi::node_element) return readValue(element, 0);
    return {};
}

std::string propertyListText(const ValueMap& map) { return xmlText(map); }
bool writePropertyList(const ValueMap& map, const std::string& path) {
    return Files::shared().write(path, xmlText(map));
}
bool writePropertyList(const ValueList& list, const std::string& path) {
    return Files::shared().write(path, xmlText(list));
}

}  // namespace engine
