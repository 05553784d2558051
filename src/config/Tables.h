#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Vector.h"
#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"

// How the records of the pack read their tables. Null stands for a table or a row that is missing.

// The rows of a table; entries that are no dictionaries are passed over.
engine::Vector<tandrel2d::TDDictionary*> tableRows(const tandrel2d::TDArray* table);
inline engine::Vector<tandrel2d::TDDictionary*> tableRows(const tandrel2d::TDDictionary* row,
                                                          std::string_view key) {
    return tableRows(tandrel2d::TDDictionary::tryToGetArrayValue(row, key));
}

// A text under a key, empty when there is none.
const std::string& tableText(const tandrel2d::TDDictionary* row, std::string_view key);

// The point under two keys of numbers, like "PositionX" and "PositionY".
engine::Vec2 tablePoint(const tandrel2d::TDDictionary* row, std::string_view x, std::string_view y);
