#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Random.h"

// Numbers in texts of saves and tables: "5_6" is a row, "5_6|7_8" two rows.
std::vector<int> splitInts(std::string_view text, char separator = '_');  // none for an empty text
std::string joinInts(const std::vector<int>& numbers, char separator = '_');
// Rows that have at least so many numbers; the others are skipped.
std::vector<std::vector<int>> splitRows(std::string_view text, std::size_t fields, char rowSeparator = '|',
                                        char separator = '_');
std::string joinRows(const std::vector<std::vector<int>>& rows, char rowSeparator = '|',
                     char separator = '_');

template <class List, class T>
bool contains(const List& list, const T& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}

template <class T>
void addOnce(std::vector<T>& list, const std::type_identity_t<T>& value) {
    if (!contains(list, value)) list.push_back(value);
}

// One of the entries of a list that has some, each as likely.
template <class T>
T drawOne(const std::vector<T>& list) {
    return list[engine::Random::shared().below(static_cast<uint32_t>(list.size()))];
}

// The same, and it leaves the list.
template <class T>
T takeOne(std::vector<T>& list) {
    const auto at = list.begin() + engine::Random::shared().below(static_cast<uint32_t>(list.size()));
    const T taken = *at;
    list.erase(at);
    return taken;
}

template <class T>
void shuffle(std::vector<T>& list) {
    for (auto i = static_cast<uint32_t>(list.size()); i > 1; --i)
        std::swap(list[i - 1], list[engine::Random::shared().below(i)]);
}

// One of the entries, each as likely as its rate; null when no rate is above 0.
template <class List, class Rate>
auto drawByWeight(const List& list, Rate rate) -> std::decay_t<decltype(*list.begin())> {
    int64_t sum = 0;
    for (auto* entry : list) sum += std::max<int64_t>(rate(entry), 0);
    if (sum < 1) return nullptr;
    auto left = static_cast<int64_t>(engine::Random::shared().unit() * sum);
    for (auto* entry : list)
        if ((left -= std::max<int64_t>(rate(entry), 0)) < 0) return entry;
    return nullptr;
}

// How many items of the first level it takes to merge one of this level; 0 for an impossible level.
constexpr int64_t levelUnits(int level) { return level >= 1 && level <= 31 ? int64_t{1} << (level - 1) : 0; }

// How many there are of each item, by item index. What is gone leaves no entry. Quick to ask and to copy.
class ItemCounts {
public:
    void add(int itemIndex, int count = 1);
    void remove(int itemIndex, int count = 1) { add(itemIndex, -count); }
    int of(int itemIndex) const;
    void clear() { counts_.clear(); }
    bool empty() const { return counts_.empty(); }
    bool operator==(const ItemCounts&) const = default;

    auto begin() const { return counts_.begin(); }  // pairs of index and count, by index
    auto end() const { return counts_.end(); }

private:
    std::vector<std::pair<int, int>> counts_;
};
