/*
 * Reads the font description into two maps: where each file comes from, and which files and faces
 * draw each of the game's fonts. The files are read first, because the entries are checked against
 * them. Mistakes go to the caller's problems, and what could be read is returned all the same.
 */
#include "compiler/font/FontLists.h"

#include "engine/base/ReleasePool.h"
#include "framework/json/TDJson.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// "npm:" begins a path in the installed packages; others belong to the system.
fs::path fileOf(const std::string& source, const fs::path& packages) {
    constexpr std::string_view kPackage = "npm:";
    return source.starts_with(kPackage) ? packages / source.substr(kPackage.size()) : fs::path(source);
}

}  // namespace

FontLists readFontLists(const Folders& folders, Problems& problems) {
    const engine::ReleasePool pool;
    FontLists lists;
    const auto* json = tandrel2d::TDJson::parseJson(readFile(folders.source / "fonts/fonts.json"));
    // Text that does not parse and a missing "files" end in the same problem, so `json` is not
    // null below.
    auto* const sources = json ? json->getTDDictionaryForKey("files") : nullptr;
    if (!sources) {
        problems.push_back("fonts.json: no \"files\"");
        return lists;
    }
    // A source that is not a string is left out, and entries that name it then fail the check
    // below.
    for (const auto& [name, source] : *sources)
        if (const auto* path = tandrel2d::valueCast<tandrel2d::TDString>(source))
            lists.files[name] = fileOf(path->getString(), folders.packages);

    Record record(*json->dictionaryValue(), "fonts.json", problems);
    record.named("fonts", [&](const std::string& name, Record& entry) {
        const std::string file = entry.text("file");
        const int face = entry.integer("face");
        if (!lists.files.contains(file)) entry.fail("there is no file \"" + file + "\"");
        if (face < 0) entry.fail("a face has a number from 0 on");
        lists.fonts[name].push_back({file, face});
    });
    return lists;
}

}  // namespace pack
