/*
 * Reads the members of one JSON object by key and gathers everything wrong with it in a list of
 * problems that nested records share. All readers go through `take`, which notes the key as asked
 * for, and `finish` reports the keys left over. `enter` gives a nested object its own `Record` and
 * calls `finish` right after the visitor, so a visitor has to read every key it knows before it
 * returns. `has` alone does not count as reading.
 */
#include "compiler/Record.h"

#include <charconv>
#include <cmath>
#include <map>

using tandrel2d::TDArray;
using tandrel2d::TDDictionary;
using tandrel2d::TDNumber;
using tandrel2d::TDString;
using tandrel2d::valueCast;

namespace pack {

template <class T>
T* Record::take(std::string_view key, const char* kind) {
    // Noted before the kind is checked, so that a value of the wrong kind is not reported a second
    // time as unread.
    asked_.emplace(key);
    engine::Ref* const value = values_.at(key);
    T* const found = valueCast<T>(value);
    // A null value passes without a word, and the caller falls back to its default. The wrong kind
    // yields null as well, but with a problem.
    if (value && !found) fail("\"" + std::string(key) + "\" is not " + kind);
    return found;
}

double Record::number(std::string_view key, double fallback) {
    const auto* value = take<TDNumber>(key, "a number");
    return value ? value->doubleValue() : fallback;
}

int Record::integer(std::string_view key, int fallback) {
    const double value = number(key, fallback);
    // The value is used all the same, 2.5 as 2, so that one pass over the table can find further
    // faults.
    if (value != std::trunc(value)) fail("\"" + std::string(key) + "\" is not a whole number");
    return static_cast<int>(value);
}

bool Record::flag(std::string_view key) {
    // Truth values are held as `TDNumber`, so a plain number passes here too. A missing key means
    // false.
    const auto* value = take<TDNumber>(key, "true or false");
    return value && value->boolValue();
}

std::string Record::text(std::string_view key) {
    const auto* value = take<TDString>(key, "a text");
    return value ? value->getString() : "";
}

std::vector<std::string> Record::texts(std::string_view key) {
    std::vector<std::string> result;
    if (const auto* values = take<TDArray>(key, "a list"))
        for (engine::Ref* value : *values) {
            if (const auto* text = valueCast<TDString>(value)) result.push_back(text->getString());
            else fail("\"" + std::string(key) + "\" holds something that is not a text");
        }
    return result;
}

void Record::enter(engine::Ref* value, const std::string& place, const Visit& visit) {
    const auto* values = valueCast<TDDictionary>(value);
    if (!values) return problems_.push_back(place + ": not an object");
    Record record(*values, place, problems_);
    visit(record);
    record.finish();
}

void Record::object(std::string_view key, const Visit& visit) {
    if (auto* value = take<TDDictionary>(key, "an object"))
        enter(value, place_ + ", " + std::string(key), visit);
}

void Record::list(std::string_view key, const Visit& visit) {
    const auto* values = take<TDArray>(key, "a list");
    if (!values) return;
    int index = 0;
    for (engine::Ref* value : *values)
        enter(value, place_ + ", " + std::string(key) + " entry " + std::to_string(++index), visit);
}

void Record::enterEach(engine::Ref* value, const std::string& place, const Visit& visit) {
    const auto* list = valueCast<TDArray>(value);
    if (!list) return enter(value, place, visit);
    // An empty list would otherwise go unnoticed, since the visitor is never called for it.
    if (list->count() == 0) problems_.push_back(place + ": holds nothing");
    int index = 0;
    for (engine::Ref* entry : *list) enter(entry, place + " entry " + std::to_string(++index), visit);
}

void Record::named(std::string_view key, const std::function<void(const std::string&, Record&)>& visit) {
    const auto* members = take<TDDictionary>(key, "an object");
    if (!members) return;
    // A dictionary has no order, messages and files want one.
    const std::map<std::string, engine::Ref*> sorted(members->begin(), members->end());
    for (const auto& [name, value] : sorted)
        enterEach(value, place_ + ", " + std::string(key) + " " + name,
                  [&](Record& record) { visit(name, record); });
}

void Record::numbered(std::string_view key, const std::function<void(int, Record&)>& visit) {
    const auto* members = take<TDDictionary>(key, "an object");
    if (!members) return;
    // Sorted as numbers, 2 comes before 10; sorted as text, it would come after.
    std::map<int, engine::Ref*> sorted;
    for (const auto& [name, value] : *members) {
        int number = 0;
        const char* const end = name.data() + name.size();
        // The whole name has to be digits: for "12a" the parser stops at the "a", short of `end`,
        // and the name is refused.
        if (!name.empty() && std::from_chars(name.data(), end, number).ptr == end) sorted[number] = value;
        else fail("\"" + name + "\" in \"" + std::string(key) + "\" is no number");
    }
    for (const auto& [number, value] : sorted)
        enterEach(value, place_ + ", " + std::string(key) + " " + std::to_string(number),
                  [&, number = number](Record& record) { visit(number, record); });
}

void Record::finish() {
    for (const auto& [name, value] : values_)
        if (!asked_.contains(name)) fail("nothing reads \"" + name + "\"");
}

}  // namespace pack
