#include <map>

#include "compiler/Record.h"
#include "compiler/Steps.h"
#include "engine/base/ReleasePool.h"
#include "engine/files/PropertyList.h"
#include "framework/json/TDJson.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// "npm:" begins a path in the installed packages; others belong to the system.
fs::path fileOf(const std::string& source, const fs::path& packages) {
    constexpr std::string_view kPackage = "npm:";
    return source.starts_with(kPackage) ? packages / source.substr(kPackage.size()) : fs::path(source);
}

void addFont(Build& build, const std::string& name, const fs::path& source) {
    std::error_code missing;
    const auto size = fs::file_size(source, missing);
    if (missing) return build.fail("font " + name + ": \"" + source.string() + "\" is not installed");
    const std::string output = "Fonts/" + name;
    build.add({output, source.string() + ' ' + std::to_string(size), {output}, [&build, output, source] {
                   return build.write(output, readFile(source));
               }});
}

}  // namespace

void addFonts(Build& build) {
    const auto* json = tandrel2d::TDJson::parseJson(readFile(build.folders().source / "fonts/fonts.json"));
    auto* const sources = json ? json->getTDDictionaryForKey("files") : nullptr;
    auto* const fonts = json ? json->getTDDictionaryForKey("fonts") : nullptr;
    if (!sources || !fonts) return build.fail("fonts.json: no \"files\" and \"fonts\"");

    for (const auto& [name, source] : *sources)
        if (const auto* path = tandrel2d::valueCast<tandrel2d::TDString>(source))
            addFont(build, name, fileOf(path->getString(), build.folders().packages));

    Problems problems;
    Record record(*json->dictionaryValue(), "fonts.json", problems);
    std::map<std::string, engine::ValueList> lists;
    record.named("fonts", [&](const std::string& name, Record& entry) {
        const std::string file = entry.text("file");
        const int face = entry.integer("face");
        if (!sources->contains(file)) entry.fail("there is no file \"" + file + "\"");
        if (face < 0) entry.fail("a face has a number from 0 on");
        lists[name].push_back(engine::ValueMap{{"file", file}, {"face", face}});
    });
    for (const std::string& problem : problems) build.fail(problem);

    build.addFile("Fonts/fonts.plist", engine::propertyListText({lists.begin(), lists.end()}));
    engine::ReleasePool::shared().drain();
}

}  // namespace pack
