/*
 * Turns a sheet into property-list text and back, with pugixml for the XML. Reading goes from the
 * outside inwards: the texture's name, its size, then the frames, which are checked against that
 * size and so must come after it. The first thing wrong ends the reading with a reason and without
 * a sheet.
 */
#include "engine/draw/SheetFormat.h"

#include <array>
#include <charconv>
#include <pugixml.hpp>

#include "engine/files/XmlText.h"

namespace engine {
namespace {

constexpr int kLongestSide = 16384;  // more than any driver takes, and sums of two stay far from overflow

// Exactly as many whole numbers as the array holds, from 0 to the longest side.
template <std::size_t Count>
bool readNumbers(std::string_view text, std::array<int, Count>& numbers) {
    const char* at = text.data();
    const char* const end = at + text.size();
    for (int& number : numbers) {
        while (at != end && *at == ' ') ++at;
        // from_chars skips no blanks itself, hence the loop before it. It accepts a minus sign and
        // reports overflow as an error, so the next line has to test both.
        const auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc() || number < 0 || number > kLongestSide) return false;
        at = next;
    }
    // Text left over is refused, even a blank: for two numbers "3 4" passes, "3 4 5" and "3 4 " do
    // not.
    return at == end;
}

// Relies on readNumbers for numbers that are not negative. The place is tested with the sides as
// they lie in the texture: a turned frame 30 wide and 10 high at x = 95 reaches 105 and does not
// fit a texture 100 wide.
bool isSound(const SheetFrame& frame, const Sheet& sheet) {
    return frame.width > 0 && frame.height > 0 && frame.x + frame.textureWidth() <= sheet.width &&
           frame.y + frame.textureHeight() <= sheet.height && frame.left + frame.width <= frame.fullWidth &&
           frame.top + frame.height <= frame.fullHeight;
}

// A key without a value yields a null node, whose name is empty, so it fails the test for
// "string". `frame` is changed only on success.
bool readFrame(pugi::xml_node key, SheetFrame& frame) {
    const pugi::xml_node value = key.next_sibling();
    std::array<int, 9> n;
    if (std::string_view(value.name()) != "string" || !readNumbers(value.text().get(), n) || n[8] > 1)
        return false;
    frame = {key.text().get(), n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7], n[8] == 1};
    return true;
}

// The first key of that name counts. If there is none, the null node reads as empty text, which
// readSheet refuses for the texture and the size.
pugi::xml_node valueOf(pugi::xml_node dictionary, std::string_view name) {
    for (const pugi::xml_node key : dictionary.children("key"))
        if (key.text().get() == name) return key.next_sibling();
    return {};
}

void addEntry(pugi::xml_node dictionary, const std::string& key, const std::string& value) {
    dictionary.append_child("key").text().set(key.c_str());
    dictionary.append_child("string").text().set(value.c_str());
}

}  // namespace

std::string writeSheet(const Sheet& sheet) {
    pugi::xml_document document;
    pugi::xml_node list = document.append_child("plist");
    list.append_attribute("version") = "1.0";
    pugi::xml_node root = list.append_child("dict");
    addEntry(root, "texture", sheet.texture);
    addEntry(root, "size", std::to_string(sheet.width) + ' ' + std::to_string(sheet.height));
    root.append_child("key").text().set("frames");
    pugi::xml_node frames = root.append_child("dict");
    for (const SheetFrame& frame : sheet.frames) {
        std::string numbers;
        // The order must match the one in which readFrame fills the fields. The flag comes last
        // and without a blank, since readNumbers takes none at the end.
        for (const int number : {frame.x, frame.y, frame.width, frame.height, frame.left, frame.top,
                                 frame.fullWidth, frame.fullHeight})
            numbers += std::to_string(number) + ' ';
        addEntry(frames, frame.name, numbers + (frame.rotated ? '1' : '0'));
    }
    return textOf(document, "", pugi::format_default | pugi::format_no_empty_element_tags);
}

std::optional<Sheet> readSheet(std::string_view list, std::string& problem) {
    const auto refuse = [&problem](std::string why) {
        problem = std::move(why);
        return std::nullopt;
    };
    pugi::xml_document document;
    const pugi::xml_parse_result parsed = document.load_buffer(list.data(), list.size());
    if (!parsed) return refuse(parsed.description());

    const pugi::xml_node root = document.child("plist").child("dict");
    Sheet sheet;
    sheet.texture = valueOf(root, "texture").text().get();
    if (sheet.texture.empty()) return refuse("no texture is named");
    std::array<int, 2> size;
    if (!readNumbers(valueOf(root, "size").text().get(), size))
        return refuse("the texture's size is missing or wrong");
    sheet.width = size[0];
    sheet.height = size[1];

    // A missing dictionary of frames is no error: the loop then has nothing to visit, and the
    // sheet has no frames.
    for (const pugi::xml_node key : valueOf(root, "frames").children("key")) {
        SheetFrame frame;
        if (!readFrame(key, frame))
            return refuse("no nine numbers for frame " + std::string(key.text().get()));
        if (!isSound(frame, sheet)) return refuse("frame out of bounds: " + frame.name);
        sheet.frames.push_back(std::move(frame));
    }
    return sheet;
}

}  // namespace engine
