#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/files/ResizableBuffer.h"

namespace tandrel2d {

// An owned block of bytes: whole files are read into it and written from it.
class TDData final : public engine::Ref, public engine::ResizableBuffer {
public:
    static TDData* create();
    static TDData* create(const void* bytes, std::size_t size);
    static TDData* create(const std::string& text);
    static TDData* createWithFile(const std::string& path);  // null when it cannot be read

    TDData() = default;
    TDData(const void* bytes, std::size_t size) { setBytes(bytes, size); }
    explicit TDData(const std::string& text) { setString(text); }

    void setBytes(const void* bytes, std::size_t size);
    void setString(const std::string& text) { setBytes(text.data(), text.size()); }
    void clear();
    bool readFromFile(const std::string& path);  // a failure leaves everything as it was
    // True when every byte has left the app, `flush` or not. Empty data gives an empty file and false.
    bool writeToFile(const std::string& path, bool flush) const;

    bool empty() const { return size_ == 0; }
    uint64_t size() const { return size_; }
    uint8_t* bytes() const { return block_.get(); }
    uint8_t* getBytes() const { return bytes(); }
    std::string asString() const;

    // Keeps the leading bytes; without memory for the new size everything stays as it was.
    void resize(std::size_t size) override;
    void* buffer() const override { return bytes(); }

private:
    struct Free {
        void operator()(uint8_t* block) const { std::free(block); }
    };
    std::unique_ptr<uint8_t, Free> block_;
    std::size_t size_ = 0;
};

}  // namespace tandrel2d
