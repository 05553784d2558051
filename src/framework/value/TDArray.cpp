#include "framework/value/TDArray.h"

#include "framework/value/TDRandom.h"

namespace tandrel2d {

TDArray* TDArray::create() { return engine::makePooled<TDArray>(); }
TDArray* TDArray::create(const Objects& objects) { return engine::makePooled<TDArray>(objects); }
TDArray* TDArray::create(const TDArray* other) { return engine::makePooled<TDArray>(other); }

void TDArray::addUntilNull(std::initializer_list<engine::Ref*> objects) {
    for (engine::Ref* object : objects) {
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

void TDArray::insert(int64_t index, engine::Ref* object) {
    if (object && (has(index) || index == count())) objects_.insert(static_cast<std::size_t>(index), object);
}

void TDArray::replace(int64_t index, engine::Ref* object) {
    if (object && has(index)) objects_.replace(static_cast<std::size_t>(index), object);
}

void TDArray::swap(int64_t first, int64_t second) {
    if (has(first) && has(second))
        objects_.swap(static_cast<std::size_t>(first), static_cast<std::size_t>(second));
}

void TDArray::randomSwapObjects() {
    Objects left = objects_;
    objects_.clear();
    while (!left.empty()) {
        const auto pick = static_cast<std::size_t>(TDRandom::randomInt(static_cast<int>(left.size()) - 1));
        objects_.append(left[pick]);
        left.removeAt(pick);
    }
}

void TDArray::remove(const engine::Ref* object) { objects_.remove(object); }

void TDArray::removeAtIndex(int64_t index) {
    if (has(index)) objects_.removeAt(static_cast<std::size_t>(index));
}

engine::Ref* TDArray::objectAtIndex(int64_t index) const {
    return has(index) ? objects_[static_cast<std::size_t>(index)] : nullptr;
}

}  // namespace tandrel2d
