#pragma once

#include "compiler/Build.h"

namespace pack {

// Each step reads its sources and adds its goods to the build. A step lives in a folder of its own.
void addArt(Build& build);
void addTables(Build& build);
void addTexts(Build& build);
void addSounds(Build& build);
void addFonts(Build& build);
void addPriceFonts(Build& build);

// The first order levels and a garden, played on the finished pack: a sentence for each fault.
std::vector<std::string> findFaultsOfPlay(const Folders& folders);

// Each prints what its name says, or a line on what is wrong, and answers the exit code.
constexpr int kFailed = 1, kWrongArguments = 2;
int showSimulation(const Folders& folders, const std::vector<std::string>& options);  // what levels cost
int showTable(const Folders& folders, const std::string& name);  // "MergeConfig/MergeOrderCfg" for example

}  // namespace pack
