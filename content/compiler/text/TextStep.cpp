/*
 * Turns the JSON texts of each language into property lists for the game. English is read first
 * because the rest leans on it: its keys are checked against the tables and the catalogue,
 * translations are compared with it, and it fills the keys they lack. Problems with the texts
 * gather in one list that goes to build.fail at the end, so a fault in one language does not keep
 * the others from being checked.
 */
#include "compiler/Steps.h"
#include "compiler/catalogue/Catalogue.h"
#include "compiler/tables/TableSources.h"
#include "compiler/text/Translation.h"
#include "engine/base/ReleasePool.h"
#include "engine/files/PropertyList.h"
#include "framework/json/TDJson.h"
#include "framework/localization/TDLanguageManager.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

// The file of each string table, without its ending.
const std::map<std::string, std::string> kFiles = {
    {"GameText", "Text/Game/GameText"},
    {"MergeText", "Text/MergeText/MergeText"},
    {"NotificationText", "Text/Notification/NotificationText"},
    {"TDDateText", "Text/TDDateText/TDDateText"},
    {"TDLocalizedText", "Text/TDLocalizedText/TDLocalizedText"}};

StringTable readStrings(engine::Ref* values, const std::string& place, Problems& problems) {
    StringTable strings;
    const auto* dictionary = tandrel2d::valueCast<tandrel2d::TDDictionary>(values);
    if (!dictionary) problems.push_back(place + ": no object of texts");
    if (dictionary)
        for (const auto& [key, value] : *dictionary) {
            const auto* text = tandrel2d::valueCast<tandrel2d::TDString>(value);
            if (!text || text->getString().empty())
                problems.push_back(place + ": \"" + key + "\" has no text");
            // An empty text is reported but kept, so its key still counts as present in later
            // checks. A value that is no string is reported and dropped.
            if (text) strings[key] = text->getString();
        }
    return strings;
}

Language readLanguage(const fs::path& file, Problems& problems) {
    Language language;
    const auto* json = tandrel2d::TDJson::parseJson(readFile(file));
    // On failure the caller gets an empty language and can go on, with the problem noted.
    if (!json || !json->isDictionary()) {
        problems.push_back(file.filename().string() + ": no sound JSON");
        return language;
    }
    for (const auto& [table, values] : *json->dictionaryValue()) {
        const std::string place = file.filename().string() + ", " + table;
        // Only tables named in kFiles get into a language. The lookups with kFiles.at and
        // english.at in addTexts rely on this, as at throws for an unknown key.
        if (!kFiles.contains(table)) {
            problems.push_back(place + ": there is no such table");
            continue;
        }
        language[table] = readStrings(values, place, problems);
    }
    return language;
}

// Names for every item, a line for every bubble of a guide, and all keys that the catalogue lists one by one.
void checkEnglish(const Language& english, const Tables& tables, const std::vector<CatalogueLine>& catalogue,
                  Problems& problems) {
    const auto need = [&](const std::string& table, const std::string& key) {
        if (!english.contains(table) || !english.at(table).contains(key))
            problems.push_back("English, " + table + ": the text \"" + key + "\" is missing");
    };
    // An item 101 with levels 1 and 2 needs three texts: Item_101, Item_101_1 and Item_101_2.
    for (const auto& [id, item] : tables.items) {
        need("MergeText", "Item_" + std::to_string(id));
        for (const auto& [level, values] : item.levels)
            need("MergeText", "Item_" + std::to_string(id) + "_" + std::to_string(level));
    }
    for (const auto& step : tables.guides)
        if (step.bubble)
            need("MergeText", "MergeGuide_" + std::to_string(step.guide) + "_" + std::to_string(step.step));
    // The table is the file name without folder and ending, so Text/Game/GameText.plist leads to
    // GameText. A name such as GameText-En is not in kFiles and its line is passed over, as is a
    // key with a brace, which is a pattern and not one key.
    for (const CatalogueLine& line : catalogue) {
        const std::string table = fs::path(line.file).stem();
        if (line.kind == "text" && line.name.find('{') == std::string::npos && kFiles.contains(table))
            need(table, line.name);
    }
}

engine::ValueMap valuesOf(const StringTable& strings) {
    engine::ValueMap values;
    for (const auto& [key, text] : strings) values.emplace(key, text);
    return values;
}

}  // namespace

void addTexts(Build& build) {
    const fs::path& source = build.folders().source;
    Problems problems;
    const auto add = [&](const std::string& file, const StringTable& strings) {
        build.addFile(file, engine::propertyListText(valuesOf(strings)));
    };

    Language english = readLanguage(source / "texts/En.json", problems);
    // try_emplace puts in an empty table only where none stands, and second is true just then, so
    // one call fills the gap and tells that it was there.
    for (const auto& [table, file] : kFiles)  // the translations look into all of them
        if (english.try_emplace(table).second)
            problems.push_back("En.json: the table " + table + " is missing");
    // Problems in the tables do not stop the check of the English texts; it runs on the items and
    // guides that could be read.
    Problems tableProblems;  // the tables' own step reports them
    checkEnglish(english, readTables(readTableSources(source, tableProblems), tableProblems),
                 readCatalogue(source), problems);
    // The same English strings go out twice, under the plain name and under the one ending in -En.
    for (const auto& [table, strings] : english) {
        add(kFiles.at(table) + ".plist", strings);
        add(kFiles.at(table) + "-En.plist", strings);
    }
    // The languages' own names are the same in all of them.
    const auto* const json = tandrel2d::TDJson::parseJson(readFile(source / "texts/languages.json"));
    const StringTable names =
        readStrings(json ? json->dictionaryValue() : nullptr, "languages.json", problems);
    add("Text/TDLanguageText/TDLanguageText.plist", names);
    using Languages = tandrel2d::TDLanguageManager;
    for (const tandrel2d::TDLanguageType type : Languages::getGameLanguages()) {
        const std::string code = Languages::getLanguageCode(type);
        if (!names.contains(code)) problems.push_back("languages.json: \"" + code + "\" has no name");
        // English was written above, but its own name in languages.json has to be checked too, so
        // the skip comes after that test.
        if (type == tandrel2d::kLanguageEnglish) continue;
        const Language language = readLanguage(source / "texts" / (code + ".json"), problems);
        checkTranslation(code, language, english, problems);
        for (const auto& [table, strings] : language) {
            StringTable whole = strings;  // a key that a table lacks would show nothing
            // insert leaves keys that are already there alone, so the translation wins. With A
            // translated and A and B in English, the result holds the translated A and the English
            // B.
            whole.insert(english.at(table).begin(), english.at(table).end());
            add(kFiles.at(table) + "-" + code + ".plist", whole);
        }
    }
    // The files have been added by now; it is these calls that mark the build as failed.
    for (const std::string& problem : problems) build.fail(problem);
    engine::ReleasePool::shared().drain();
}

}  // namespace pack
