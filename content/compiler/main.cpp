// The content compiler: `packer COMMAND --source content --packages node_modules --assets FOLDER`.
#include <cstdio>
#include <string>
#include <string_view>
#include <vector>

#include "compiler/Steps.h"
#include "compiler/art/ContactSheets.h"
#include "compiler/catalogue/Catalogue.h"

namespace {

using Arguments = std::vector<std::string>;

// The steps of the pack; each adds its goods.
constexpr void (*kSteps[])(pack::Build&) = {
    pack::addArt, pack::addTables, pack::addTexts, pack::addSounds, pack::addFonts, pack::addPriceFonts,
};

int buildPack(const pack::Folders& folders, const Arguments&) {
    pack::Build build(folders);
    for (const auto step : kSteps) step(build);
    if (!build.run()) return 1;
    const pack::Missing missing = pack::compareWithCatalogue(folders);
    for (const std::string& fault : missing.faults)
        std::fprintf(stderr, "The catalogue asks for %s\n", fault.c_str());
    std::printf("%zu names of the catalogue are still to come\n", missing.toCome.size());
    const std::vector<std::string> faults = pack::findFaultsOfPlay(folders);
    for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
    return missing.faults.empty() && faults.empty() ? 0 : 1;
}

int showMissing(const pack::Folders& folders, const Arguments&) {
    for (const std::string& name : pack::compareWithCatalogue(folders).toCome) std::puts(name.c_str());
    return 0;
}

int makeContactSheets(const pack::Folders& folders, const Arguments& arguments) {
    if (arguments.empty()) return 2;
    return pack::makeContactSheets(folders, arguments[0], arguments.size() > 1 ? arguments[1] : "");
}

int showTable(const pack::Folders& folders, const Arguments& arguments) {
    return arguments.empty() ? 2 : pack::showTable(folders, arguments[0]);
}

struct Command {
    std::string_view name;
    std::string_view help;
    int (*run)(const pack::Folders&, const Arguments&);  // answers the exit code
};

constexpr Command kCommands[] = {
    {"build", "makes or refreshes the asset root", buildPack},
    {"missing", "lists what the catalogue asks for and nobody has made yet", showMissing},
    {"look", "FOLDER [PART OF A NAME]: lays out the pack's pictures on pages to look at", makeContactSheets},
    {"table", "FILE/TABLE: prints a table with all that is composed", showTable},
    {"simulate",
     "[--seeds COUNT] [--levels COUNT | --weeks COUNT] [--clock TIME] [--save FOLDER [--days COUNT]]: plays "
     "the game",
     pack::showSimulation},
};

int showHelp() {
    std::puts("packer COMMAND --source FOLDER --packages FOLDER --assets FOLDER [ARGUMENTS]");
    for (const Command& command : kCommands)
        std::printf("  %-10s %s\n", command.name.data(), command.help.data());
    return 2;
}

}  // namespace

int main(int count, char** values) {
    pack::Folders folders;
    Arguments arguments;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = values[i];
        std::filesystem::path* const folder = option == "--source"     ? &folders.source
                                              : option == "--packages" ? &folders.packages
                                              : option == "--assets"   ? &folders.assets
                                                                       : nullptr;
        if (!folder) arguments.emplace_back(option);
        else if (++i < count) *folder = std::filesystem::absolute(values[i]).lexically_normal();
    }
    if (arguments.empty() || folders.source.empty() || folders.assets.empty()) return showHelp();

    const std::string name = arguments.front();
    arguments.erase(arguments.begin());
    for (const Command& command : kCommands)
        if (command.name == name) return command.run(folders, arguments);
    return showHelp();
}
