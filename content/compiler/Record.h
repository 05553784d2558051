#pragma once

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "framework/value/TDArray.h"
#include "framework/value/TDDictionary.h"

namespace pack {

using Problems = std::vector<std::string>;

// Reads one JSON object of a table and watches its form: for a misspelt key or a value of the wrong kind the
// game takes a default without a word, so the compiler must speak. Lives while its object is read.
class Record {
public:
    Record(const tandrel2d::TDDictionary& values, std::string place, Problems& problems)
        : values_(values), place_(std::move(place)), problems_(problems) {}

    bool has(std::string_view key) const { return values_.contains(key); }
    double number(std::string_view key, double fallback = 0);
    int integer(std::string_view key, int fallback = 0);
    bool flag(std::string_view key);
    std::string text(std::string_view key);
    std::vector<std::string> texts(std::string_view key);

    using Visit = std::function<void(Record&)>;
    void object(std::string_view key, const Visit& visit);
    void list(std::string_view key, const Visit& visit);  // each object of a list
    // {"name": {...}, "other": [...]}: each object, alone or in a list, with the name it stands under.
    void named(std::string_view key, const std::function<void(const std::string& name, Record&)>& visit);
    // The same where all names are numbers, in their order.
    void numbered(std::string_view key, const std::function<void(int number, Record&)>& visit);

    void finish();  // reports the keys that nobody asked for
    void fail(const std::string& what) { problems_.push_back(place_ + ": " + what); }
    void setPlace(std::string place) { place_ = std::move(place); }  // once the object's own name is known
    const std::string& getPlace() const { return place_; }

private:
    template <class T>
    T* take(std::string_view key, const char* kind);
    void enter(engine::Ref* value, const std::string& place, const Visit& visit);
    void enterEach(engine::Ref* value, const std::string& place, const Visit& visit);

    const tandrel2d::TDDictionary& values_;
    std::string place_;
    Problems& problems_;
    std::set<std::string, std::less<>> asked_;
};

}  // namespace pack
