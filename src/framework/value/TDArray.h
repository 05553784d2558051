#pragma once

#include <initializer_list>

#include "engine/base/Create.h"
#include "engine/base/Vector.h"
#include "framework/value/TDTypedReads.h"

namespace tandrel2d {

class TDDictionary;

// An ordered list of counted values. It never holds null: adding null does nothing, nor does any call with an
// index outside the list.
class TDArray final : public engine::Ref, public TDTypedReads<TDArray, int64_t, TDDictionary> {
public:
    using Objects = engine::Vector<engine::Ref*>;

    static TDArray* create();
    template <std::integral Capacity>
    static TDArray* create(Capacity capacity) {
        return engine::makePooled<TDArray>(capacity);
    }
    static TDArray* create(const Objects& objects);
    static TDArray* create(const TDArray* other);
    // A list of objects that ends at the first null.
    template <std::convertible_to<engine::Ref*>... Others>
    static TDArray* create(engine::Ref* first, Others... others) {
        return engine::makePooled<TDArray>(first, others...);
    }

    TDArray() = default;
    template <std::integral Capacity>
    explicit TDArray(Capacity capacity) {
        if (capacity > 0) objects_.reserve(static_cast<std::size_t>(capacity));
    }
    explicit TDArray(const Objects& objects) { add(objects); }
    explicit TDArray(const TDArray* other) { addObjectsFromArray(other); }
    template <std::convertible_to<engine::Ref*>... Others>
    explicit TDArray(engine::Ref* first, Others... others) {
        addUntilNull({first, others...});
    }

    int64_t count() const { return static_cast<int64_t>(objects_.size()); }
    int64_t size() const { return count(); }
    bool empty() const { return objects_.empty(); }

    void add(engine::Ref* object);
    void add(const Objects& objects);
    void addObjectsFromArray(const TDArray* other);
    void insert(int64_t index, engine::Ref* object);  // an index equal to the count appends
    void replace(int64_t index, engine::Ref* object);
    void swap(int64_t first, int64_t second);
    void reverse() { objects_.reverse(); }
    void randomSwapObjects();

    void remove(const engine::Ref* object);  // the first occurrence
    void removeAtIndex(int64_t index);
    void removeLast() { objects_.removeLast(); }
    void clear() { objects_.clear(); }

    engine::Ref* objectAtIndex(int64_t index) const;
    engine::Ref* at(int64_t index) const { return objectAtIndex(index); }
    engine::Ref* operator[](int64_t index) const { return objectAtIndex(index); }
    int64_t getIndex(const engine::Ref* object) const { return objects_.indexOf(object); }
    bool contains(const engine::Ref* object) const { return objects_.contains(object); }
    engine::Ref* getRandomObject() const { return objects_.random(); }

    const Objects& objects() const { return objects_; }
    auto begin() const { return objects_.begin(); }
    auto end() const { return objects_.end(); }

private:
    void addUntilNull(std::initializer_list<engine::Ref*> objects);
    bool has(int64_t index) const { return index >= 0 && index < count(); }

    Objects objects_;
};

}  // namespace tandrel2d
