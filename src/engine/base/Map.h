#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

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
//
// The pairs lie in one block. Most maps of the game have a handful of them, which are found quickest by
// looking at each; a larger map has a table of hashes beside the block.
template <class K, class T>
class Map {
    static_assert(std::is_pointer_v<T>, "Map holds pointers to counted objects");
    using Object = std::remove_pointer_t<T>;
    using Item = std::pair<K, Ptr<Object>>;
    using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

public:
    // A used key takes the new object before it lets go of the old one; both may be the same.
    void insert(const K& key, T object) {
        const int index = indexOf(key);
        if (index >= 0) {
            items_[index].second = Ptr<Object>(object);
            return;
        }
        items_.emplace_back(key, Ptr<Object>(object));
        if (needsSlots(size())) buildSlots(size());
        else if (!slots_.empty()) slots_[slotOf(key)] = size();
    }

    T find(Key key) const {
        const int index = indexOf(key);
        return index >= 0 ? items_[index].second.get() : nullptr;
    }
    bool contains(Key key) const { return indexOf(key) >= 0; }

    // The object goes after the map is whole again: its destructor may look at it.
    bool erase(Key key) {
        const int index = indexOf(key);
        if (index < 0) return false;
        const Ptr<Object> held = std::move(items_[index].second);
        const int last = size() - 1;
        if (!slots_.empty()) {
            closeSlot(slotOf(key));
            if (index != last) slots_[slotOf(items_[last].first)] = index + 1;
        }
        if (index != last) items_[index] = std::move(items_[last]);
        items_.pop_back();
        return true;
    }
    // `matches` takes a key and an object. From the back: the last pair fills the place of an erased one.
    template <class Matches>
    void eraseIf(Matches matches) {
        for (int i = size() - 1; i >= 0; --i)
            if (i < size() && matches(items_[i].first, items_[i].second.get())) erase(K(items_[i].first));
    }
    void clear() {
        std::vector<Item> gone;
        gone.swap(items_);
        slots_.clear();
    }

    T random() const {
        return empty() ? nullptr : items_[Random::shared().below(items_.size())].second.get();
    }

    int size() const { return static_cast<int>(items_.size()); }
    bool empty() const { return items_.empty(); }
    void reserve(int count) {
        items_.reserve(count);
        if (needsSlots(count)) buildSlots(count);
    }

    // Walks pairs of key and retaining pointer: `for (const auto& [key, object] : map)`. Objects may be
    // replaced on the way, pairs neither added nor removed.
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

private:
    static constexpr int kFew = 12;

    // Short keys mostly differ in their last letter.
    static bool isSame(const K& a, Key b) {
        if constexpr (std::is_same_v<K, std::string>)
            if (a.size() != b.size() || (!a.empty() && a.back() != b.back())) return false;
        return a == b;
    }

    // -1 when there is no such key.
    int indexOf(Key key) const {
        if (!slots_.empty()) return slots_[slotOf(key)] - 1;
        for (int i = 0; i < size(); ++i)
            if (isSame(items_[i].first, key)) return i;
        return -1;
    }

    // Each slot holds a position in the block plus one, or 0. A key stands in the first slot from its home on
    // that was free.
    std::size_t homeOf(Key key) const {
        const uint64_t mixed = KeyHash()(key) * uint64_t{0x9E3779B97F4A7C15};
        return (mixed >> 32) & (slots_.size() - 1);
    }
    std::size_t next(std::size_t slot) const { return (slot + 1) & (slots_.size() - 1); }

    // The slot of a key, or the free one that it would take.
    std::size_t slotOf(Key key) const {
        std::size_t slot = homeOf(key);
        while (slots_[slot] != 0 && !isSame(items_[slots_[slot] - 1].first, key)) slot = next(slot);
        return slot;
    }

    bool needsSlots(int count) const { return count > kFew && count * 2 > std::ssize(slots_); }
    void buildSlots(int count) {
        slots_.assign(std::bit_ceil(std::size_t(count) * 3), 0);
        for (int i = 0; i < size(); ++i) slots_[slotOf(items_[i].first)] = i + 1;
    }

    // Frees a slot and moves up those behind it that would no longer be found.
    void closeSlot(std::size_t gap) {
        const std::size_t mask = slots_.size() - 1;
        for (std::size_t slot = next(gap); slots_[slot] != 0; slot = next(slot)) {
            const std::size_t home = homeOf(items_[slots_[slot] - 1].first);
            if (((slot - home) & mask) < ((slot - gap) & mask)) continue;
            slots_[gap] = slots_[slot];
            gap = slot;
        }
        slots_[gap] = 0;
    }

    std::vector<Item> items_;
    std::vector<int> slots_;  // a power of two, at most half of them in use; none for a small map
};

}  // namespace engine
