#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

struct Folders {
    std::filesystem::path source;    // content/
    std::filesystem::path packages;  // installed icons and fonts (node_modules)
    std::filesystem::path assets;    // the asset root that the game reads
};

// Makes the pack: steps add their goods, `run` makes those whose recipe changed since the last run, in
// parallel, and removes files that no step claims any more. So it takes no folder that holds what others
// made.
class Build {
public:
    // Makes the outputs; answers what went wrong, or nothing. Runs on a worker thread.
    using Make = std::function<std::string()>;

    struct Goods {
        std::string name;    // unique, shown in messages
        std::string recipe;  // all that the outputs depend on: sources, settings, a version of the code
        std::vector<std::string> outputs;  // file names below the asset root
        Make make;
    };

    explicit Build(Folders folders);

    const Folders& folders() const { return folders_; }
    void add(Goods goods) { goods_.push_back(std::move(goods)); }
    void addFile(const std::string& output, const std::string& content);  // whose content is known already
    void fail(std::string problem) { problems_.push_back(std::move(problem)); }  // a fault found while adding

    // Writes one output whole or not at all; answers what went wrong, or nothing.
    std::string write(const std::string& output, std::string_view content) const;

    bool run();  // answers whether the pack is whole; problems stand in the error output

private:
    using Keys = std::map<std::string, std::string>;

    std::filesystem::path keysFile() const { return folders_.assets.string() + ".made"; }
    bool ownsFolder() const;
    Keys readKeys() const;
    bool writeKeys(const Keys& keys) const;
    bool isFresh(const Goods& goods, const Keys& made) const;
    void removeUnclaimed() const;

    Folders folders_;
    std::vector<Goods> goods_;
    std::vector<std::string> problems_;
};

// A whole file as text; empty when it can't be read.
std::string readFile(const std::filesystem::path& file);
// Whether nothing is in the way of a folder with this name: there is none yet, or an empty one.
bool isVacant(const std::filesystem::path& folder);
// With its parents. False, with a line in the error output, when it can't be made.
bool makeFolder(const std::filesystem::path& folder);

}  // namespace pack
