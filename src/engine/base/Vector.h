#pragma once

#include <algorithm>
#include <initializer_list>
#include <type_traits>
#include <vector>

#include "engine/base/Ptr.h"
#include "engine/base/Random.h"

namespace engine {

// A contiguous list that retains its objects: `Vector<Node*>`. Reads like a list of raw pointers.
template <class T>
class Vector {
    static_assert(std::is_pointer_v<T>, "Vector holds pointers to counted objects");
    using Object = std::remove_pointer_t<T>;

public:
    Vector() = default;
    Vector(std::initializer_list<T> objects) {
        items_.reserve(objects.size());
        for (T object : objects) append(object);
    }

    void append(T object) { items_.emplace_back(object); }
    void append(const Vector& other) {
        const int count = other.size();  // the list may be this one
        reserve(size() + count);
        for (int i = 0; i < count; ++i) append(other[i]);
    }
    void insert(int index, T object) {
        items_.insert(items_.begin() + std::min(index, size()), Ptr<Object>(object));
    }
    void replace(int index, T object) { items_[index] = Ptr<Object>(object); }
    void swap(int first, int second) { std::swap(items_[first], items_[second]); }
    void reverse() { std::reverse(items_.begin(), items_.end()); }
    // Every order is as likely. One draw for each place but the last.
    void shuffle() {
        for (auto place = items_.begin(); place != items_.end(); ++place) {
            const auto pick = place + Random::shared().below(items_.end() - place);
            std::rotate(place, pick, pick + 1);
        }
    }
    template <class Less>
    void sort(Less less) {
        std::stable_sort(items_.begin(), items_.end(),
                         [&](const Ptr<Object>& a, const Ptr<Object>& b) { return less(a.get(), b.get()); });
    }

    // Removes the first occurrence; answers whether there was one.
    bool remove(const Object* object) {
        const int index = indexOf(object);
        if (index < 0) return false;
        removeAt(index);
        return true;
    }
    // The object goes after the list is whole again: its destructor may walk the list.
    void removeAt(int index) {
        const Ptr<Object> held = std::move(items_[index]);
        items_.erase(items_.begin() + index);
    }
    void removeLast() {
        if (!empty()) removeAt(size() - 1);
    }
    // Keeps its capacity. From the back, one by one: a destructor may look at or change the list.
    void clear() {
        while (!empty()) removeLast();
    }

    int indexOf(const Object* object) const {
        for (int i = 0; i < size(); ++i)
            if (items_[i].get() == object) return i;
        return -1;
    }
    bool contains(const Object* object) const { return indexOf(object) >= 0; }
    T random() const { return empty() ? nullptr : items_[Random::shared().below(items_.size())]; }

    T operator[](int index) const { return items_[index].get(); }
    T at(int index) const { return index >= 0 && index < size() ? items_[index].get() : nullptr; }
    T first() const { return at(0); }
    T last() const { return empty() ? nullptr : items_.back().get(); }
    int size() const { return static_cast<int>(items_.size()); }
    bool empty() const { return items_.empty(); }
    void reserve(int count) { items_.reserve(count); }

    // Walks raw pointers.
    class Iterator {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = T;
        using reference = T;
        using pointer = const T*;
        using iterator_category = std::input_iterator_tag;
        using iterator_concept = std::forward_iterator_tag;
        explicit Iterator(const Ptr<Object>* at = nullptr) : at_(at) {}
        T operator*() const { return at_->get(); }
        Iterator& operator++() {
            ++at_;
            return *this;
        }
        Iterator operator++(int) { return Iterator(at_++); }
        bool operator==(const Iterator&) const = default;

    private:
        const Ptr<Object>* at_;
    };
    Iterator begin() const { return Iterator(items_.data()); }
    Iterator end() const { return Iterator(items_.data() + items_.size()); }

private:
    std::vector<Ptr<Object>> items_;
};

}  // namespace engine
