#pragma once

#include <pugixml.hpp>
#include <string>
#include <utility>

namespace engine {

// A document as text. Not through a stream: pugixml takes only those of the standard library that it was
// built with, which need not be ours.
inline std::string textOf(const pugi::xml_document& document, const char* indent,
                          unsigned int flags = pugi::format_default) {
    struct Writer final : pugi::xml_writer {
        void write(const void* data, std::size_t size) override {
            text.append(static_cast<const char*>(data), size);
        }
        std::string text;
    } writer;
    document.save(writer, indent, flags);
    return std::move(writer.text);
}

}  // namespace engine
