/*
 * Wraps rectangles, sizes, points and number ranges in counted objects. The first four kinds are
 * plain holders that store what they are given, and their getters return a reference to the stored
 * value. A range does more: it keeps its lower end first through every change, and holds both ends
 * as TDNumber, so that they can be set and read as int or float.
 */
#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "framework/value/TDNumber.h"

namespace tandrel2d {

// Boxes around geometric values, so that they can stand in arrays and dictionaries.

class TDRect final : public engine::Ref {
public:
    static TDRect* create(const engine::Rect& rect);

    TDRect() = default;
    explicit TDRect(const engine::Rect& rect) : rect_(rect) {}

    // The reference follows later setRect calls and is good only while the box lives.
    const engine::Rect& getRect() const { return rect_; }
    void setRect(const engine::Rect& rect) { rect_ = rect; }
    void setRect(float x, float y, float width, float height) { rect_ = {x, y, width, height}; }

private:
    engine::Rect rect_;
};

class TDSize final : public engine::Ref {
public:
    static TDSize* create(const engine::Size& size);
    static TDSize* create(float width, float height) { return create({width, height}); }

    TDSize() = default;
    explicit TDSize(const engine::Size& size) : size_(size) {}
    TDSize(float width, float height) : size_{width, height} {}

    const engine::Size& getSize() const { return size_; }
    void setSize(const engine::Size& size) { size_ = size; }
    void setSize(float width, float height) { size_ = {width, height}; }

private:
    engine::Size size_;
};

class TDVec2 final : public engine::Ref {
public:
    static TDVec2* create(const engine::Vec2& point);
    // The type is spelled out because a bare {x, y} could also be taken as the start of a
    // std::string, which the text overload accepts.
    static TDVec2* create(float x, float y) { return create(engine::Vec2{x, y}); }
    static TDVec2* create(const std::string& text);  // "x,y"

    TDVec2() = default;
    explicit TDVec2(const engine::Vec2& point) : point_(point) {}
    TDVec2(float x, float y) : point_{x, y} {}
    explicit TDVec2(const std::string& text);

    const engine::Vec2& getVec2() const { return point_; }
    // A second name for getVec2; both return the same field, and the setPoint forms likewise end
    // in setVec2.
    const engine::Vec2& getPoint() const { return point_; }
    void setVec2(const engine::Vec2& point) { point_ = point; }
    void setVec2(float x, float y) { point_ = {x, y}; }
    void setPoint(const engine::Vec2& point) { setVec2(point); }
    void setPoint(float x, float y) { setVec2(x, y); }

private:
    engine::Vec2 point_;
};

class TDVec3 final : public engine::Ref {
public:
    static TDVec3* create(const engine::Vec3& point);
    static TDVec3* create(float x, float y, float z) { return create({x, y, z}); }

    TDVec3() = default;
    explicit TDVec3(const engine::Vec3& point) : point_(point) {}
    TDVec3(float x, float y, float z) : point_{x, y, z} {}

    const engine::Vec3& getVec3() const { return point_; }
    const engine::Vec3& getPoint3D() const { return point_; }
    void setVec3(const engine::Vec3& point) { point_ = point; }
    void setVec3(float x, float y, float z) { point_ = {x, y, z}; }
    void setPoint3D(const engine::Vec3& point) { setVec3(point); }
    void setPoint3D(float x, float y, float z) { setVec3(x, y, z); }

private:
    engine::Vec3 point_;
};

// Two numbers in order, both ends included.
class TDRange final : public engine::Ref {
public:
    // Both ends must have the same type: with create(1, 2.5f) neither the int nor the float
    // overload fits better, and the call does not compile. Two doubles are ambiguous as well.
    static TDRange* create(int a, int b);
    static TDRange* create(float a, float b);
    static TDRange* create(const std::string& text);  // "a,b", read as floats

    TDRange() = default;
    TDRange(int a, int b) { set(a, b); }
    TDRange(float a, float b) { set(a, b); }
    explicit TDRange(const std::string& text);

    int intFrom() const { return from_.intValue(); }
    int intTo() const { return to_.intValue(); }
    float floatFrom() const { return from_.floatValue(); }
    float floatTo() const { return to_.floatValue(); }

    void set(int a, int b);
    void set(float a, float b);
    // An end that passes the other one takes its place.
    void setFrom(int value);
    void setFrom(float value);
    void setTo(int value);
    void setTo(float value);

    // The ends are converted to the type of the argument before the test, so with fractional ends
    // the int and float overloads can answer differently for the same number.
    bool contains(int value) const { return intFrom() <= value && value <= intTo(); }
    bool contains(float value) const { return floatFrom() <= value && value <= floatTo(); }

private:
    // from_ must not exceed to_. The single-end setters write first and then call set to restore
    // the order if the ends have crossed.
    TDNumber from_, to_;
};

}  // namespace tandrel2d
