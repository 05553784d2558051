#pragma once

#include <cstdint>
#include <functional>
#include <iterator>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>

#include "engine/base/Ptr.h"
#include "engine/base/Random.h"

namespace engine {

// Hashes texts without making a std::string for a look-up; an int is its own hash.
struct KeyHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view key) const noexcept { return std::hash<std::string_view>()(key); }
    std::size_t operator()(int key) const noexcept { return static_cast<std::size_t>(key); }
};

// A map that retains its objects, keyed by text or int. It has no order to rely on.
template <class K, class T>
class Map {
    static_assert(std::is_pointer_v<T>, "Map holds pointers to counted objects");
    using Object = std::remove_pointer_t<T>;
    using Items = std::unordered_map<K, Ptr<Object>, KeyHash, std::equal_to<>>;

public:
    // A used key takes the new object before it lets go of the old one; both may be the same.
    void insert(const K& key, T object) { items_.insert_or_assign(key, Ptr<Object>(object)); }

    template <class Key>
    T find(const Key& key) const {
        const auto found = items_.find(key);
        return found == items_.end() ? nullptr : found->second.get();
    }
    template <class Key>
    bool contains(const Key& key) const { return items_.find(key) != items_.end(); }

    template <class Key>
    bool erase(const Key& key) {
        const auto found = items_.find(key);
        if (found == items_.end()) return false;
        const Ptr<Object> held = std::move(found->second);
        items_.erase(found);
        return true;
    }
    void clear() {
        Items gone;
        gone.swap(items_);
    }

    T random() const {
        if (items_.empty()) return nullptr;
        return std::next(items_.begin(), Random::shared().below(static_cast<uint32_t>(size())))->second.get();
    }

    std::size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }
    void reserve(std::size_t count) { items_.reserve(count); }

    // Walks pairs of key and retaining pointer: `for (const auto& [key, object] : map)`.
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

private:
    Items items_;
};

}  // namespace engine
