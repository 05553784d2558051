/*
 * Puts guards in front of an engine::Vector: the edits that take a single object or an index check
 * it here, and do nothing when it is null or outside the list. The create functions pass their
 * argument to the matching constructor through makePooled.
 */
#include "framework/value/TDArray.h"

namespace tandrel2d {

TDArray* TDArray::create() { return engine::makePooled<TDArray>(); }
TDArray* TDArray::create(const Objects& objects) { return engine::makePooled<TDArray>(objects); }
TDArray* TDArray::create(const TDArray* other) { return engine::makePooled<TDArray>(other); }

void TDArray::addUntilNull(std::initializer_list<engine::Ref*> objects) {
    for (engine::Ref* object : objects) {
        // Given a, null, b, only a is stored.
        if (!object) return;
        objects_.append(object);
    }
}

void TDArray::add(engine::Ref* object) {
    if (object) objects_.append(object);
}

void TDArray::add(const Objects& objects) { objects_.append(objects); }

void TDArray::addObjectsFromArray(const TDArray* other) {
    if (other) objects_.append(other->objects_);
}

void TDArray::insert(int index, engine::Ref* object) {
    // With three items, 0 to 3 are accepted; has alone would refuse 3, and also 0 in an empty
    // list.
    if (object && (has(index) || index == count())) objects_.insert(index, object);
}

void TDArray::replace(int index, engine::Ref* object) {
    if (object && has(index)) objects_.replace(index, object);
}

void TDArray::swap(int first, int second) {
    if (has(first) && has(second)) objects_.swap(first, second);
}

void TDArray::remove(const engine::Ref* object) { objects_.remove(object); }

void TDArray::removeAtIndex(int index) {
    if (has(index)) objects_.removeAt(index);
}

engine::Ref* TDArray::objectAtIndex(int index) const { return objects_.at(index); }

}  // namespace tandrel2d
