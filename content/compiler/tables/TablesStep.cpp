/*
 * Gathers the texts of the configuration tables, has them parsed and checked, and adds them to the
 * build only when no problem turned up. readTableSources serves both the build and showTable, and
 * it composes restaurants and levels after the files in the folders are read. For the build,
 * MergeGuide becomes a property list for each guide, while any other name becomes one enciphered
 * object.
 */
#include <cctype>
#include <cstdio>

#include "compiler/Steps.h"
#include "compiler/tables/Levels.h"
#include "compiler/tables/Restaurants.h"
#include "compiler/tables/Rules.h"
#include "compiler/tables/TableSources.h"
#include "engine/base/ReleasePool.h"
#include "engine/files/PropertyList.h"
#include "framework/AppConstants.h"
#include "framework/coding/TDEncryptRC4.h"
#include "framework/json/TDJson.h"
#include "framework/plist/TDPlistHelper.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

constexpr const char* kGuides = "MergeGuide";

// Without the white space between the values.
std::string compact(const std::string& json) {
    std::string result;
    bool inText = false;
    for (std::size_t i = 0; i < json.size(); ++i) {
        if (json[i] == '"') inText = !inText;
        if (inText || !std::isspace(static_cast<unsigned char>(json[i]))) result += json[i];
        // The character after a backslash is copied without being looked at, so the inner quote of
        // "a\" b" does not end the text and the space after it stays.
        if (json[i] == '\\' && i + 1 < json.size()) result += json[++i];
    }
    return result;
}

// One object with a member for each table, under the key that the game opens.
std::string enciphered(const std::map<std::string, std::string>& tables) {
    std::string text;
    for (const auto& [name, table] : tables)
        text += (text.empty() ? "{\"" : ",\"") + name + "\":" + compact(table);
    const engine::Ptr<tandrel2d::TDData> data = tandrel2d::TDData::create(text + "}");
    tandrel2d::TDEncryptRC4::encrypt(data, kGameEncryptKey);
    return data->asString();
}

// Each guide is a property list of its own, its steps under their numbers.
std::map<std::string, std::string> guideFiles(const std::string& json) {
    std::map<std::string, std::string> files;
    const auto guides = tandrel2d::TDPlistHelper::newValueMapFromTDDictionary(
        tandrel2d::TDJson::parseJson(json)->dictionaryValue());
    for (const auto& [guide, steps] : *guides) {
        // A guide may be a single step written as a bare object; it is wrapped so that the loop
        // below meets a list either way.
        const engine::ValueList list = steps.asMap().empty() ? steps.asList() : engine::ValueList{steps};
        engine::ValueMap numbered;
        // The size is read before the new entry goes in, so three steps get the keys "1", "2" and
        // "3" in list order.
        for (const engine::Value& step : list) numbered[std::to_string(numbered.size() + 1)] = step;
        files["Config/MergeGuide/Guide_" + guide + ".plist"] =
            engine::propertyListText({{"GuideID", std::stoi(guide)}, {"Steps", numbered}});
    }
    return files;
}

}  // namespace

TableTexts readTableSources(const fs::path& source, Problems& problems) {
    TableTexts texts;
    for (const auto& folder : fs::directory_iterator(source / "tables")) {
        if (!folder.is_directory()) continue;
        // The folder gives the outer key and the file name without its ending the inner one, as in
        // texts["MergeConfig"]["MergeOrderCfg"].
        for (const auto& file : fs::directory_iterator(folder))
            texts[folder.path().filename()][file.path().stem()] = readFile(file.path());
    }
    composeRestaurants(source, texts, problems);
    composeLevels(readFile(source / "tables/Levels.json"), texts, problems);
    return texts;
}

void addTables(Build& build) {
    Problems problems;
    const TableTexts texts = readTableSources(build.folders().source, problems);
    const Tables tables = problems.empty() ? readTables(texts, problems) : Tables();
    if (problems.empty()) checkTables(tables, problems);  // tables of a wrong form would break every rule
    // All problems are reported before the return, and no table has been added by then.
    for (const std::string& problem : problems) build.fail(problem);
    if (!problems.empty()) return;

    for (const auto& [name, files] : texts) {
        if (name != kGuides) {
            build.addFile("Config/" + name + ".bin", enciphered(files));
            continue;
        }
        for (const auto& [output, content] : guideFiles(files.at(kGuides))) build.addFile(output, content);
    }
    build.addFile("Promotion-GooglePlay.json",
                  readFile(build.folders().source / "tables/Promotion-GooglePlay.json"));
    engine::ReleasePool::shared().drain();
}

int showTable(const Folders& folders, const std::string& name) {
    Problems problems;
    const TableTexts texts = readTableSources(folders.source, problems);
    // Without a slash, find gives npos, and npos + 1 would wrap to 0, so "MergeGuide" would count
    // as both folder and table. The cap makes it "MergeGuid" and an empty name instead, which ends
    // in the message below.
    const std::size_t slash = std::min(name.find('/'), name.size() - 1);
    const auto file = texts.find(name.substr(0, slash));
    if (file == texts.end() || !file->second.contains(name.substr(slash + 1))) {
        std::fprintf(stderr, "There is no table %s: name one like MergeConfig/MergeOrderCfg\n", name.c_str());
        return kWrongArguments;
    }
    // This is the text after composing, but before compact and the cipher.
    std::fputs(file->second.at(name.substr(slash + 1)).c_str(), stdout);
    return 0;
}

}  // namespace pack
