#pragma once

#include <vector>

#include "common/SavedRecord.h"

// Every record of the current player that has a file of its own, and the app's. Those that nobody has asked
// for are made and loaded.
std::vector<SavedRecord*> savedRecords();

// Every event and sale that can run at this moment begins.
void startEvents();
