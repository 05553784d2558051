/*
 * Answers fonts by file or family name and tells for a letter which face draws it. A request goes
 * to the table of the present asset root, which hands out a font made earlier or builds one from
 * its lists, from a font file or from what fontconfig offers. A font then tries its main face, the
 * sources of its list in order and at last the system. What was found is remembered at three
 * levels: fonts by name in the table, faces by letter in the font, and opened files in
 * FontFace::open. The raw face pointers kept here rely on that last cache.
 */
#include "engine/text/Font.h"

#include <fontconfig/fontconfig.h>

#include <map>
#include <optional>

#include "engine/base/Create.h"
#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"

namespace engine {
namespace {

constexpr const char* kTableFile = "Fonts/fonts.plist";

// What the system offers for a family and, unless 0, a letter.
FontFace* systemFace(const std::string& family, bool bold, char32_t letter) {
    // The pattern, the letter set and the match belong to this function and are destroyed on its
    // one way out. The pattern holds on to what is added to it, so the letter set can go at once.
    FcPattern* wanted = FcPatternCreate();
    FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
    FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    FcPatternAddBool(wanted, FC_OUTLINE, FcTrue);
    if (letter) {
        FcCharSet* letters = FcCharSetCreate();
        FcCharSetAddChar(letters, letter);
        FcPatternAddCharSet(wanted, FC_CHARSET, letters);
        FcCharSetDestroy(letters);
    }
    // Fontconfig expects both substitutions before a match: they add the configured aliases and
    // fill in the properties left open.
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);

    FontFace* face = nullptr;
    FcResult result;
    // The match is the nearest font, not an exact one. It may have another family or lack the
    // letter, which is why faceFor asks the face again.
    if (FcPattern* found = FcFontMatch(nullptr, wanted, &result)) {
        FcChar8* file = nullptr;
        int number = 0;
        // Without an index the number stays 0, the first face. For 0x00020001 the mask below
        // leaves face 1.
        FcPatternGetInteger(found, FC_INDEX, 0, &number);
        if (FcPatternGetString(found, FC_FILE, 0, &file) == FcResultMatch) {
            // Copied, because the string belongs to the match, which is destroyed below.
            const std::string path = reinterpret_cast<const char*>(file);
            // The upper half of the number names an instance of a variable font.
            face = FontFace::open(path, number & 0xFFFF);
        }
        FcPatternDestroy(found);
    }
    FcPatternDestroy(wanted);
    return face;
}

}  // namespace

// The lists of the assets, and the fonts made from them so far.
class FontTable {
public:
    // Tests and language packs may name another asset root; what belongs to the old one is forgotten.
    static FontTable& current() {
        // Allocated once and not destroyed at exit, so fonts stay usable while other statics go
        // down. The root is compared on each call. A new table drops the references of the old
        // one, so callers should not hold on to the table across a change of root.
        static auto& table = *new std::optional<FontTable>;
        const std::string root = Files::shared().root();
        if (!table || table->root_ != root) table.emplace(root);
        return *table;
    }

    explicit FontTable(std::string root) : root_(std::move(root)) {
        // Without the property list no name has a list, and names are then taken as font files or
        // families.
        if (!Files::shared().exists(kTableFile)) return;
        for (const auto& [name, list] : readPropertyMap(kTableFile)) lists_[name] = readList(list.asList());
    }

    Font* find(std::string_view name) const {
        const auto found = fonts_.find(name);
        return found == fonts_.end() ? nullptr : found->second.get();
    }

    // Null when neither the table nor the assets have the file.
    Font* makeFromFile(std::string_view name) {
        // An entry in the table goes before a file of the same name. An entry whose files are all
        // missing counts as none.
        std::vector<Font::Source> sources = listOf(name);
        if (sources.empty()) {
            std::string path = Files::shared().fullPath(name);
            if (path.empty()) return nullptr;
            sources.push_back({std::move(path)});
        }
        // The first source alone decides on the main face. If it does not open, nothing is kept
        // under the name and the answer is null.
        FontFace* face = FontFace::open(sources.front().path, sources.front().number);
        return face ? keep(name, std::move(sources), face) : nullptr;
    }

    Font* makeFromFamily(std::string_view family) {
        // "Arial-Bold" asks the system for the family "Arial" in bold; a name without a dash is
        // passed on whole.
        const bool bold = family.find("Bold") != std::string_view::npos;
        std::vector<Font::Source> sources = listOf(family);
        if (sources.empty()) sources = listOf("*");
        FontFace* face =
            sources.empty() ? nullptr : FontFace::open(sources.front().path, sources.front().number);
        if (!face) face = systemFace(std::string(family.substr(0, family.find('-'))), bold, 0);
        // Kept even without a face, so the caller gets a font in every case. Its measures then
        // fall back to an ascent of 1 and a line height of 1.25.
        return keep(family, std::move(sources), face);
    }

private:
    // Keeps the order of the list, since that is the order in which faces are tried. Entries
    // without a file name, or with a file that is not there, are left out; a missing face number
    // means 0.
    static std::vector<Font::Source> readList(const ValueList& list) {
        std::vector<Font::Source> sources;
        for (const Value& value : list) {
            const ValueMap& entry = value.asMap();
            const auto file = entry.find("file"), face = entry.find("face");
            if (file == entry.end()) continue;
            std::string path = Files::shared().fullPath("Fonts/" + file->second.asText());
            if (!path.empty())
                sources.push_back({std::move(path), face == entry.end() ? 0 : face->second.asInt()});
        }
        return sources;
    }

    // Answers a copy, so callers may move the sources out without emptying the table.
    std::vector<Font::Source> listOf(std::string_view name) const {
        const auto found = lists_.find(name);
        return found == lists_.end() ? std::vector<Font::Source>() : found->second;
    }

    // The list under "*" goes to the end of every font as a last resort before the system. An
    // existing name would not be replaced by emplace, so callers look with find first.
    Font* keep(std::string_view name, std::vector<Font::Source> sources, FontFace* face) {
        const Ptr<Font> font = make<Font>();
        font->sources_ = std::move(sources);
        for (Font::Source& last : listOf("*")) font->sources_.push_back(std::move(last));
        font->mainFace_ = face;
        font->bold_ = face && face->isBold();
        return fonts_.emplace(name, font).first->second;
    }

    std::string root_;
    std::map<std::string, std::vector<Font::Source>, std::less<>> lists_;
    std::map<std::string, Ptr<Font>, std::less<>> fonts_;
};

// Files and families share one map of names: whichever of named and system comes first decides
// what a name stands for.
Font* Font::named(std::string_view file) {
    FontTable& table = FontTable::current();
    Font* const font = table.find(file);
    return font ? font : table.makeFromFile(file);
}

Font* Font::system(std::string_view family) {
    FontTable& table = FontTable::current();
    Font* const font = table.find(family);
    return font ? font : table.makeFromFamily(family);
}

FontFace* Font::faceFor(char32_t letter) {
    if (mainFace_ && mainFace_->has(letter)) return mainFace_;
    // Asked after the main face, so the map holds just the letters that the main face lacks.
    if (const auto known = faces_.find(letter); known != faces_.end()) return known->second;

    const auto search = [&]() -> FontFace* {
        for (const Source& source : sources_) {
            FontFace* const face = FontFace::open(source.path, source.number);
            if (face && face->has(letter)) return face;
        }
        // When the system has no face with the letter either, the main face is the answer, which
        // is null if the font has none.
        FontFace* const face = systemFace("sans", bold_, letter);
        return face && face->has(letter) ? face : mainFace_.get();
    };
    // Failures are remembered too, so fontconfig is not searched again for a letter that no font
    // has.
    return faces_[letter] = search();
}

FontFace* Font::faceBeside(FontFace* neighbour, char32_t letter) {
    if (!neighbour || neighbour->has(letter)) return neighbour ? neighbour : faceFor(letter);
    // Enters a null first and fills it in below. The reference stays good meanwhile, because
    // faceFor changes another map and a std::map does not move its entries.
    const auto [known, isNew] = besides_.try_emplace({neighbour, letter});
    if (!isNew) return known->second;
    for (const Source& source : sources_) {
        FontFace* const face = FontFace::open(source.path, source.number);
        if (face && face->getFamily() == neighbour->getFamily() && face->has(letter))
            return known->second = face;
    }
    return known->second = faceFor(letter);
}

}  // namespace engine
