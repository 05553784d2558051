/*
 * Compares what the catalogue asks for with what the pack holds. Lines of `assets.tsv` are read,
 * their patterns are expanded into names with the help of the tables, and each name is looked up
 * among the files or the sheets' frames of the pack. What is not found goes to one of two lists:
 * faults, or things still to come, depending on the line's kind and need and on whether a frame's
 * sheet exists.
 */
#include "compiler/catalogue/Catalogue.h"

#include <algorithm>
#include <set>
#include <sstream>

#include "compiler/art/Choices.h"
#include "compiler/art/Picture.h"
#include "compiler/tables/Supply.h"
#include "compiler/tables/TableSources.h"
#include "engine/draw/SheetFormat.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// Small windows search these; the large pictures come from the same descriptions.
constexpr const char* kFolders[] = {"", "720P", "720P-R"};

// Items that have lines of their own in the catalogue.
constexpr int kFirstChest = 406, kLastChest = 408;
constexpr int kOwnSheets = 500;  // and all above

constexpr std::string_view kNeeds[] = {"", "optional", "must", "clear"};

// Changes the first occurrence and leaves the text alone if there is none.
void replace(std::string& text, const std::string& what, const std::string& with) {
    if (const std::size_t at = text.find(what); at != std::string::npos) text.replace(at, what.size(), with);
}

// The names that a pattern stands for; `{id}` and `{level}` are those of the tables. None for patterns of
// other values, which only some tables have.
std::vector<std::string> expand(std::string pattern, const Tables& tables) {
    std::vector<std::string> names;
    const bool perLevel = pattern.find("{level}") != std::string::npos;
    // Plain words take the place of the table placeholders before expandChoices sees the pattern;
    // the loops below put the values in.
    replace(pattern, "{level}", "level");
    // Must follow the replacement above, since it looks for "level_", as in "{level}_open".
    const bool perState = pattern.find("level_") != std::string::npos;  // closed and open chests
    const bool perItem = pattern.find("{id}") != std::string::npos;
    replace(pattern, "{id}", "id");
    // With no names the caller has nothing to look up, so such a line passes.
    for (const char* other : {"{n}", "{image}", "{AnimationID}", "{SpriteID}", "{OldIdle}", "{step}"})
        if (pattern.find(other) != std::string::npos) return names;
    for (const Choice& choice : expandChoices(pattern)) {
        if (!perLevel) {
            names.push_back(choice.name);
            continue;
        }
        for (const auto& [id, item] : tables.items) {
            const std::string folder = "/" + std::to_string(id) + "/";
            // Patterns by state are for the chests, 406 to 408, and patterns with `{id}` for items
            // below 500. Otherwise the name already holds an id as a folder, and just that item's
            // levels count; the slashes keep 12 from matching 112.
            const bool isMeant =
                perState  ? id >= kFirstChest && id <= kLastChest
                : perItem ? id < kOwnSheets
                          : id != kItemLeaderboardIngredient && choice.name.find(folder) != std::string::npos;
            if (!isMeant) continue;
            // "items/{id}/{level}.png" is "items/id/level.png" by now; item 12 with levels 1 and 2
            // gives "items/12/1.png" and "items/12/2.png".
            for (const auto& [level, values] : item.levels) {
                std::string& name = names.emplace_back(choice.name);
                replace(name, "/id/", folder);
                replace(name, "level", std::to_string(level));
            }
        }
    }
    return names;
}

// Frames of all sheets under `720P` are gathered once, while files are looked up on the disk when
// asked for.
class Pack {
public:
    explicit Pack(const fs::path& assets) : assets_(assets) {
        for (const auto& file : fs::recursive_directory_iterator(assets / "720P")) {
            std::string problem;
            if (file.path().extension() != ".plist") continue;
            // A property list that does not read as a sheet is passed over, and its problem is
            // dropped.
            if (const auto sheet = engine::readSheet(readFile(file.path()), problem))
                for (const auto& frame : sheet->frames) frames_.insert(frame.name);
        }
    }
    bool hasFrame(const std::string& name) const { return frames_.contains(name); }
    bool hasFile(const std::string& name) const {
        // One folder that has the file is enough; the empty name stands for the assets' own
        // folder.
        return std::ranges::any_of(kFolders,
                                   [&](const char* folder) { return fs::exists(assets_ / folder / name); });
    }
    // What lies behind such a background must be seen through it.
    bool isClearInTheMiddle(const std::string& name) const {
        const Picture picture = fromFile(readFile(assets_ / "720P-R" / name));
        // A pixel of 0 has no colour and no alpha; the slightest tint in the middle fails.
        return picture.at(picture.width / 2, picture.height / 2) == 0;
    }

private:
    fs::path assets_;
    std::set<std::string> frames_;
};

}  // namespace

std::vector<CatalogueLine> readCatalogue(const fs::path& source) {
    std::vector<CatalogueLine> lines;
    std::istringstream stream(readFile(source / "assets.tsv"));
    std::string text;
    std::getline(stream, text);  // the columns' names
    while (std::getline(stream, text)) {
        std::istringstream columns(text);
        CatalogueLine& line = lines.emplace_back();
        // Columns that a short line lacks stay empty, and an empty need is a valid one. Columns
        // after the fourth are not read.
        for (std::string* column : {&line.kind, &line.name, &line.file, &line.need})
            std::getline(columns, *column, '\t');
        if (line.file.ends_with('?')) line.file.pop_back();  // the frame may lie in another sheet
    }
    return lines;
}

Missing compareWithCatalogue(const Folders& folders) {
    constexpr std::string_view kWhole[] = {"bmfont", "json", "music", "plist", "sound"};
    Problems unsound;  // the tables' own step reports them
    const Tables tables = readTables(readTableSources(folders.source, unsound), unsound);
    const Pack pack(folders.assets);
    const std::string fonts = readFile(folders.assets / "Fonts/fonts.plist");
    Missing missing;
    for (const CatalogueLine& line : readCatalogue(folders.source)) {
        // The fault is noted, but the line is still checked like one without a need.
        if (std::ranges::count(kNeeds, line.need) == 0)
            missing.faults.push_back(line.kind + ' ' + line.name + " with an unknown need: " + line.need);
        if (line.need == "optional" || line.kind == "text") continue;
        if (line.kind == "font") {
            // Fonts are looked for as keys in the text of the pack's font table. A name outside
            // `Fonts/` is not a fault here.
            if (fonts.find("<key>" + line.file + "</key>") == std::string::npos &&
                line.file.starts_with("Fonts/"))
                missing.faults.push_back("font " + line.file);
            continue;
        }
        const bool isFrame = line.kind == "frame";
        // A frame missing from a sheet that exists is a fault; if the sheet itself is not there,
        // the frame is still to come. Other things are faults if they are a must or of a kind that
        // is made whole.
        const bool isFault = isFrame ? pack.hasFile(line.file)
                                     : line.need == "must" || std::ranges::count(kWhole, line.kind) > 0;
        // Frames have their pattern in the name column, other kinds in the file column.
        for (const std::string& name : expand(isFrame ? line.name : line.file, tables)) {
            if (!(isFrame ? pack.hasFrame(name) : pack.hasFile(name)))
                (isFault ? missing.faults : missing.toCome).push_back(line.kind + ' ' + name);
            else if (line.need == "clear" && !pack.isClearInTheMiddle(name))
                missing.faults.push_back(line.kind + ' ' + name + " with a clear middle");
        }
    }
    return missing;
}

}  // namespace pack
