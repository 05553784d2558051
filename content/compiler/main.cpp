// The content compiler: `packer COMMAND [ARGUMENTS]`. Without a command it lists them.
#include <algorithm>
#include <cstdio>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "compiler/Steps.h"
#include "compiler/art/ContactSheets.h"
#include "compiler/catalogue/Catalogue.h"

namespace fs = std::filesystem;

namespace {

using Arguments = std::vector<std::string>;
using pack::kFailed;
using pack::kWrongArguments;

// The steps of the pack; each adds its goods.
constexpr void (*kSteps[])(pack::Build&) = {
    pack::addArt, pack::addTables, pack::addTexts, pack::addSounds, pack::addFonts, pack::addPriceFonts,
};

int buildPack(const pack::Folders& folders, const Arguments&) {
    pack::Build build(folders);
    for (const auto step : kSteps) step(build);
    if (!build.run()) return kFailed;
    const pack::Missing missing = pack::compareWithCatalogue(folders);
    for (const std::string& fault : missing.faults)
        std::fprintf(stderr, "The catalogue asks for %s\n", fault.c_str());
    std::printf("%zu names of the catalogue are still to come\n", missing.toCome.size());
    const std::vector<std::string> faults = pack::findFaultsOfPlay(folders);
    for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
    return missing.faults.empty() && faults.empty() ? 0 : kFailed;
}

int showMissing(const pack::Folders& folders, const Arguments&) {
    for (const std::string& name : pack::compareWithCatalogue(folders).toCome) std::puts(name.c_str());
    return 0;
}

int makeContactSheets(const pack::Folders& folders, const Arguments& arguments) {
    return pack::makeContactSheets(folders, arguments[0], arguments.size() > 1 ? arguments[1] : "");
}

int showTable(const pack::Folders& folders, const Arguments& arguments) {
    return pack::showTable(folders, arguments[0]);
}

struct Command {
    std::string_view name;
    std::string_view help;
    int (*run)(const pack::Folders&, const Arguments&);  // answers the exit code
    std::size_t leastArguments = 0, mostArguments = 0;
    bool readsPack = false;
};

constexpr Command kCommands[] = {
    {.name = "build", .help = "makes or refreshes the asset root", .run = buildPack},
    {.name = "missing",
     .help = "lists what the catalogue asks for and nobody has made yet",
     .run = showMissing,
     .readsPack = true},
    {.name = "look",
     .help = "FOLDER [PART OF A NAME]: lays out the pack's pictures on pages to look at",
     .run = makeContactSheets,
     .leastArguments = 1,
     .mostArguments = 2,
     .readsPack = true},
    {.name = "table",
     .help = "FILE/TABLE: prints a table with all that is composed",
     .run = showTable,
     .leastArguments = 1,
     .mostArguments = 1},
    {.name = "simulate",
     .help =
         "[--seeds COUNT] [--levels COUNT | --weeks COUNT] [--clock TIME] [--save FOLDER [--days COUNT]]: "
         "plays the game",
     .run = pack::showSimulation,
     .mostArguments = std::numeric_limits<std::size_t>::max(),
     .readsPack = true},
};

void showHelp() {
    std::puts("packer COMMAND [--source FOLDER] [--packages FOLDER] [--assets FOLDER] [ARGUMENTS]");
    for (const Command& command : kCommands)
        std::printf("  %-10s %s\n", command.name.data(), command.help.data());
    std::puts("A folder that is not named is the one of the target `pack`.");
}

int refuse(const std::string& reason) {
    std::fprintf(stderr, "%s\n", reason.c_str());
    return kWrongArguments;
}

int run(const Command& command, const pack::Folders& folders, const Arguments& arguments) {
    const std::string name(command.name);
    if (arguments.size() < command.leastArguments)
        return refuse(name + " wants " + std::string(command.help));
    if (arguments.size() > command.mostArguments)
        return refuse(name + " has no use for " + arguments[command.mostArguments]);
    if (command.readsPack && !fs::is_directory(folders.assets / "Config"))
        return refuse("There are no assets in " + folders.assets.string() + ": build the target `pack`");
    return command.run(folders, arguments);
}

int run(const Arguments& given) {
    pack::Folders folders{VELMORRAND_SOURCE, VELMORRAND_PACKAGES, VELMORRAND_ASSETS};
    Arguments arguments;
    for (std::size_t i = 0; i < given.size(); ++i) {
        const std::string& option = given[i];
        fs::path* const folder = option == "--source"     ? &folders.source
                                 : option == "--packages" ? &folders.packages
                                 : option == "--assets"   ? &folders.assets
                                                          : nullptr;
        if (!folder) {
            arguments.push_back(option);
            continue;
        }
        if (++i == given.size() || given[i].empty()) return refuse(option + " wants a folder");
        *folder = fs::absolute(given[i]).lexically_normal();
        // The asset root may still have to be made.
        if (folder != &folders.assets && !fs::is_directory(*folder))
            return refuse(option + " wants a folder, not " + given[i]);
    }
    const bool asksForHelp = std::ranges::count(arguments, "--help") > 0;
    if (arguments.empty() || asksForHelp) {
        showHelp();
        return asksForHelp ? 0 : kWrongArguments;
    }

    const auto command = std::ranges::find(kCommands, arguments.front(), &Command::name);
    if (command == std::end(kCommands))
        return refuse("Unknown command " + arguments.front() + ". See --help.");
    return run(*command, folders, {arguments.begin() + 1, arguments.end()});
}

}  // namespace

int main(int count, char** values) {
    try {
        const int code = run({values + 1, values + count});
        if (std::fflush(stdout) == 0 && !std::ferror(stdout)) return code;
        std::fputs("cannot write the standard output\n", stderr);
    } catch (const fs::filesystem_error& error) {  // a folder is there, but not what it should hold
        std::fprintf(stderr, "cannot read %s: %s\n", error.path1().c_str(), error.code().message().c_str());
    }
    return kFailed;
}
