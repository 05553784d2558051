/*
 * Gives a text-keyed and an int-keyed dictionary one common body. The template passes each
 * concrete class to itself as Self, so create returns the right type and the typed reads know
 * which class they serve. Single values enter through setObjectForKey, which drops null, and the
 * merging forms of set feed it pair by pair.
 */
#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "engine/base/Create.h"
#include "engine/base/Map.h"
#include "framework/value/TDTypedReads.h"

namespace tandrel2d {

// What the two dictionaries share: an unordered map of counted values, none of them null. `Key` is the stored
// key, `KeyView` what a look-up takes.
template <class Self, class Key, class KeyView>
class TDKeyedValues : public engine::Ref, public TDTypedReads<Self, KeyView, Self> {
public:
    using Objects = engine::Map<Key, engine::Ref*>;

    static Self* create() { return engine::makePooled<Self>(); }
    // The number is room to reserve, not content; zero or less reserves nothing, and the
    // dictionary starts empty.
    template <std::integral Capacity>
    static Self* create(Capacity capacity) {
        return engine::makePooled<Self>(capacity);
    }
    static Self* create(const Objects& objects) { return engine::makePooled<Self>(objects); }
    static Self* create(const Self* other) { return engine::makePooled<Self>(other); }

    TDKeyedValues() = default;
    template <std::integral Capacity>
    explicit TDKeyedValues(Capacity capacity) {
        if (capacity > 0) objects_.reserve(capacity);
    }
    explicit TDKeyedValues(const Objects& objects) : objects_(objects) {}
    // A null dictionary counts as an empty one.
    explicit TDKeyedValues(const Self* other) : objects_(other ? other->objects() : Objects()) {}

    int count() const { return objects_.size(); }
    int size() const { return count(); }
    bool empty() const { return objects_.empty(); }

    // Null is not stored: what stands under the key stays.
    void setObjectForKey(engine::Ref* object, const Key& key) {
        if (object) objects_.insert(key, object);
    }
    void set(engine::Ref* object, const Key& key) { setObjectForKey(object, key); }
    void insert(engine::Ref* object, const Key& key) { setObjectForKey(object, key); }
    void set(const Objects& objects) {
        // This merges rather than replaces the whole: keys that `objects` lacks keep their values.
        for (const auto& [key, object] : objects) setObjectForKey(object, key);
    }
    void set(const Self* other) {
        if (other) set(other->objects());
    }

    // Takes the view type, so a text look-up accepts a literal or part of a longer string without
    // the caller building a std::string.
    engine::Ref* objectForKey(KeyView key) const { return objects_.find(key); }
    engine::Ref* at(KeyView key) const { return objects_.find(key); }
    engine::Ref* operator[](KeyView key) const { return objects_.find(key); }
    bool contains(KeyView key) const { return objects_.contains(key); }
    engine::Ref* getRandomObject() const { return objects_.random(); }

    void removeObjectForKey(KeyView key) { objects_.erase(key); }
    void remove(KeyView key) { objects_.erase(key); }
    void removeAllObjects() { objects_.clear(); }
    void clear() { objects_.clear(); }

    // Walks pairs in no particular order: `for (const auto& [key, object] : *dictionary)`.
    const Objects& objects() const { return objects_; }
    auto begin() const { return objects_.begin(); }
    auto end() const { return objects_.end(); }

private:
    Objects objects_;
};

// Stores std::string keys, because the map must own its text, and looks them up by
// std::string_view. The inherited constructors are what makePooled<Self> calls from the base's
// create functions.
class TDDictionary final : public TDKeyedValues<TDDictionary, std::string, std::string_view> {
public:
    using TDKeyedValues::TDKeyedValues;
};

// Key and view are both int here. It shares no common dictionary base with TDDictionary, as each
// instantiates the template separately.
class TDDictionaryInt final : public TDKeyedValues<TDDictionaryInt, int, int> {
public:
    using TDKeyedValues::TDKeyedValues;
};

}  // namespace tandrel2d
