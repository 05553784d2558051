#include "engine/Allocations.h"

#include <cstdlib>
#include <new>

namespace {

thread_local constinit uint64_t allocations = 0;  // cheap enough not to be measured itself

void* allocate(std::size_t size) noexcept {
    ++allocations;
    return std::malloc(size ? size : 1);
}

}  // namespace

uint64_t countAllocations() { return allocations; }

void* operator new(std::size_t size) {
    if (void* memory = allocate(size)) return memory;
    throw std::bad_alloc();
}
void* operator new(std::size_t size, const std::nothrow_t&) noexcept { return allocate(size); }
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
