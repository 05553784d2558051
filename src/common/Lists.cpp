#include "common/Lists.h"

#include "common/Records.h"
#include "engine/base/Text.h"

namespace {

// Where an item stands in sorted counts, or would stand.
template <class Counts>
auto placeOf(Counts& counts, int itemIndex) {
    return std::lower_bound(counts.begin(), counts.end(), itemIndex,
                            [](const auto& entry, int index) { return entry.first < index; });
}

template <class Take>
void split(std::string_view text, char separator, Take take) {
    if (text.empty()) return;
    for (std::size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        take(text.substr(0, end));
    take(text);
}

}  // namespace

std::vector<int> splitInts(std::string_view text, char separator) {
    std::vector<int> numbers;
    split(text, separator, [&](std::string_view piece) { numbers.push_back(engine::parseInt(piece)); });
    return numbers;
}

std::string joinInts(const std::vector<int>& numbers, char separator) {
    std::string text;
    for (const int number : numbers) {
        if (!text.empty()) text += separator;
        text += engine::toText(number);
    }
    return text;
}

std::vector<std::vector<int>> splitRows(std::string_view text, std::size_t fields, char rowSeparator,
                                        char separator) {
    std::vector<std::vector<int>> rows;
    split(text, rowSeparator, [&](std::string_view piece) {
        std::vector<int> row = splitInts(piece, separator);
        if (row.size() >= fields) rows.push_back(std::move(row));
    });
    return rows;
}

std::string joinRows(const std::vector<std::vector<int>>& rows, char rowSeparator, char separator) {
    std::string text;
    for (const std::vector<int>& row : rows) {
        if (!text.empty()) text += rowSeparator;
        text += joinInts(row, separator);
    }
    return text;
}

void ItemCounts::add(int itemIndex, int count) {
    const auto place = placeOf(counts_, itemIndex);
    const bool isThere = place != counts_.end() && place->first == itemIndex;
    const int now = addAmounts(isThere ? place->second : 0, count);
    if (now > 0 && isThere) place->second = now;
    else if (now > 0) counts_.insert(place, {itemIndex, now});
    else if (isThere) counts_.erase(place);
}

int ItemCounts::of(int itemIndex) const {
    const auto place = placeOf(counts_, itemIndex);
    return place == counts_.end() || place->first != itemIndex ? 0 : place->second;
}
