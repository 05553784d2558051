#pragma once

#include <cstdint>

// How often this program has asked for memory with `new`, the shared library included.
uint64_t countAllocations();
