/*
 * Keeps a byte block from realloc together with its size, and moves whole files in and out of it.
 * Changes of size go through resize or clear, so that block_ and size_ change together.
 */
#include "framework/value/TDData.h"

#include <cstring>

#include "engine/base/Create.h"
#include "engine/files/Files.h"

namespace tandrel2d {

TDData* TDData::create() { return engine::makePooled<TDData>(); }
TDData* TDData::create(const void* bytes, std::size_t size) {
    return engine::makePooled<TDData>(bytes, size);
}
TDData* TDData::create(const std::string& text) { return engine::makePooled<TDData>(text); }

TDData* TDData::createWithFile(const std::string& path) {
    return engine::createWith<TDData>([&](TDData& data) { return data.readFromFile(path); });
}

bool TDData::readFromFile(const std::string& path) {
    // Reading into a separate object keeps the present bytes until the read has succeeded.
    TDData fresh;
    if (!engine::Files::shared().read(path, fresh)) return false;
    block_ = std::move(fresh.block_);
    size_ = fresh.size_;
    return true;
}

bool TDData::writeToFile(const std::string& path, bool) const {
    if (path.empty()) return false;
    const std::string_view content(reinterpret_cast<const char*>(bytes()), size_);
    // The write must stand first: with the empty test before it, short-circuiting would skip the
    // write and leave no empty file.
    return engine::Files::shared().write(path, content) && !empty();
}

void TDData::setBytes(const void* bytes, std::size_t size) {
    // This frees the old block, so `bytes` must not point into it. If resize then finds no memory,
    // size_ stays 0 and nothing is copied.
    clear();
    resize(size);
    if (size_ > 0) std::memcpy(block_.get(), bytes, size_);
}

void TDData::clear() {
    block_.reset();
    size_ = 0;
}

std::string TDData::asString() const {
    return empty() ? std::string() : std::string(reinterpret_cast<const char*>(bytes()), size_);
}

void TDData::resize(std::size_t size) {
    if (size == size_) return;
    // What realloc does with size 0 depends on the implementation.
    if (size == 0) return clear();
    auto* block = static_cast<uint8_t*>(std::realloc(block_.get(), size));
    if (!block) return;
    static_cast<void>(block_.release());  // realloc has taken the old block
    block_.reset(block);
    size_ = size;
}

}  // namespace tandrel2d
