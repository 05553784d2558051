#pragma once

#include <string_view>

#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"

// Makes the game read its files from the real pack, which must be built. Call it before the first question to
// a configuration.
void openPack();

// Small tables written as JSON.
tandrel2d::TDArray* tableOf(std::string_view rows);
tandrel2d::TDDictionary* rowOf(std::string_view values);
