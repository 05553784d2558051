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
        reserve(objects.size());
        for (T object : objects) append(object);
    }

    void append(T object) { items_.emplace_back(object); }
    void append(const Vector& other) {
        const std::size_t count = other.size();  // the list may be this one
        reserve(size() + count);
        for (std::size_t i = 0; i < count; ++i) append(other[i]);
    }
    void insert(std::size_t index, T object) {
        items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(std::min(index, size())),
                      Ptr<Object>(object));
    }
    void replace(std::size_t index, T object) { items_[index] = Ptr<Object>(object); }
    void swap(std::size_t first, std::size_t second) { std::swap(items_[first], items_[second]); }
    void reverse() { std::reverse(items_.begin(), items_.end()); }
    template <class Less>
    void sort(Less less) {
        std::stable_sort(items_.begin(), items_.end(),
                         [&](const Ptr<Object>& a, const Ptr<Object>& b) { return less(a.get(), b.get()); });
    }

    // Removes the first occurrence; answers whether there was one.
    bool remove(const Object* object) {
        const int index = indexOf(object);
        if (index < 0) return false;
        removeAt(static_cast<std::size_t>(index));
        return true;
    }
    // The object goes after the list is whole again: its destructor may walk the list.
    void removeAt(std::size_t index) {
        const Ptr<Object> held = std::move(items_[index]);
        items_.erase(items_.begin() + static_cast<std::ptrdiff_t>(index));
    }
    void removeLast() {
        if (!empty()) removeAt(size() - 1);
    }
    // Keeps its capacity. From the back, one by one: a destructor may look at or change the list.
    void clear() {
        while (!empty()) removeLast();
    }

    int indexOf(const Object* object) const {
        for (std::size_t i = 0; i < items_.size(); ++i)
            if (items_[i].get() == object) return static_cast<int>(i);
        return -1;
    }
    bool contains(const Object* object) const { return indexOf(object) >= 0; }
    T random() const {
        return empty() ? nullptr : items_[Random::shared().below(static_cast<uint32_t>(size()))];
    }

    T operator[](std::size_t index) const { return items_[index].get(); }
    T at(std::size_t index) const { return index < size() ? items_[index].get() : nullptr; }
    T first() const { return at(0); }
    T last() const { return empty() ? nullptr : items_.back().get(); }
    std::size_t size() const { return items_.size(); }
    bool empty() const { return items_.empty(); }
    void reserve(std::size_t count) { items_.reserve(count); }

    // Walks raw pointers.
    class Iterator {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = T;
        using reference = T;
        using pointer = const T*;
        using iterator_category = std::input_iterator_tag;
        explicit Iterator(const Ptr<Object>* at = nullptr) : at_(at) {}
        T operator*() const { return at_->get(); }
        Iterator& operator++() {
            ++at_;
            return *this;
        }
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
