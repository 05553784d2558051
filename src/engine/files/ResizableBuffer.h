#pragma once

#include <cstddef>

namespace engine {

// What a file can be read into. `resize` is called once, with the exact size in bytes.
class ResizableBuffer {
public:
    virtual ~ResizableBuffer() = default;
    virtual void resize(std::size_t bytes) = 0;
    virtual void* buffer() const = 0;  // null when there is no room
};

}  // namespace engine
