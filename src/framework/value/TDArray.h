/*
 * Defines a list of mixed counted objects on top of one engine::Vector. Every constructor fills
 * that vector through the same add functions that callers use, or only reserves room in it. Edits
 * by index are checked with has first, and the typed reads come from the TDTypedReads base.
 */
#pragma once

#include <initializer_list>

#include "engine/base/Create.h"
#include "engine/base/Vector.h"
#include "framework/value/TDTypedReads.h"

namespace tandrel2d {

class TDDictionary;

// An ordered list of counted values. It never holds null: adding null does nothing, nor does any call with an
// index outside the list.
class TDArray final : public engine::Ref, public TDTypedReads<TDArray, int, TDDictionary> {
public:
    using Objects = engine::Vector<engine::Ref*>;

    static TDArray* create();
    // create(5) makes an empty list with room for five. A literal 0 lands here too, since an int
    // matches exactly and a pointer would need a conversion.
    template <std::integral Capacity>
    static TDArray* create(Capacity capacity) {
        return engine::makePooled<TDArray>(capacity);
    }
    static TDArray* create(const Objects& objects);
    // A single TDArray* argument picks this overload over the object one, so the new list takes
    // the other's entries instead of holding the other list as its only entry. Null gives an empty
    // list.
    static TDArray* create(const TDArray* other);
    // A list of objects that ends at the first null.
    template <std::convertible_to<engine::Ref*>... Others>
    static TDArray* create(engine::Ref* first, Others... others) {
        return engine::makePooled<TDArray>(first, others...);
    }

    TDArray() = default;
    template <std::integral Capacity>
    explicit TDArray(Capacity capacity) {
        if (capacity > 0) objects_.reserve(capacity);
    }
    explicit TDArray(const Objects& objects) { add(objects); }
    explicit TDArray(const TDArray* other) { addObjectsFromArray(other); }
    template <std::convertible_to<engine::Ref*>... Others>
    explicit TDArray(engine::Ref* first, Others... others) {
        addUntilNull({first, others...});
    }

    int count() const { return objects_.size(); }
    int size() const { return count(); }
    bool empty() const { return objects_.empty(); }

    void add(engine::Ref* object);
    void add(const Objects& objects);
    void addObjectsFromArray(const TDArray* other);
    void insert(int index, engine::Ref* object);  // an index equal to the count appends
    void replace(int index, engine::Ref* object);
    void swap(int first, int second);
    void reverse() { objects_.reverse(); }
    void randomSwapObjects() { objects_.shuffle(); }

    void remove(const engine::Ref* object);  // the first occurrence
    void removeAtIndex(int index);
    void removeLast() { objects_.removeLast(); }
    void clear() { objects_.clear(); }

    engine::Ref* objectAtIndex(int index) const;
    engine::Ref* at(int index) const { return objectAtIndex(index); }
    engine::Ref* operator[](int index) const { return objectAtIndex(index); }
    int getIndex(const engine::Ref* object) const { return objects_.indexOf(object); }
    bool contains(const engine::Ref* object) const { return objects_.contains(object); }
    engine::Ref* getRandomObject() const { return objects_.random(); }

    // This is the list's own vector, not a copy: later edits show through it, and it must not
    // outlive the list.
    const Objects& objects() const { return objects_; }
    auto begin() const { return objects_.begin(); }
    auto end() const { return objects_.end(); }

private:
    void addUntilNull(std::initializer_list<engine::Ref*> objects);
    // Valid positions run from 0 to count() - 1, so an empty list has none.
    bool has(int index) const { return index >= 0 && index < count(); }

    Objects objects_;
};

}  // namespace tandrel2d
