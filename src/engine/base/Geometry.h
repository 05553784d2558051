#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;

    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    Vec2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    Vec2& operator-=(Vec2 other) { return *this = *this - other; }
    float length() const { return std::sqrt(x * x + y * y); }
    float distance(Vec2 other) const { return (*this - other).length(); }
    Vec2 midpoint(Vec2 other) const { return (*this + other) * 0.5f; }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    bool operator==(const Vec3&) const = default;
    Vec3 operator+(Vec3 other) const { return {x + other.x, y + other.y, z + other.z}; }
    Vec3 operator-(Vec3 other) const { return {x - other.x, y - other.y, z - other.z}; }
    Vec3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
};

struct Size {
    float width = 0, height = 0;

    bool operator==(const Size&) const = default;
    Size operator*(float factor) const { return {width * factor, height * factor}; }
    Size operator/(float divisor) const { return {width / divisor, height / divisor}; }
    Vec2 corner() const { return {width, height}; }
    static const Size zero;
};

// Edges count as inside.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height) : x(x), y(y), width(width), height(height) {}
    constexpr Rect(Vec2 origin, Size size) : Rect(origin.x, origin.y, size.width, size.height) {}

    bool operator==(const Rect&) const = default;
    Rect operator*(float factor) const { return {x * factor, y * factor, width * factor, height * factor}; }
    Rect operator/(float divisor) const {
        return {x / divisor, y / divisor, width / divisor, height / divisor};
    }
    Vec2 origin() const { return {x, y}; }
    Size size() const { return {width, height}; }
    float minX() const { return x; }
    float midX() const { return x + width / 2; }
    float maxX() const { return x + width; }
    float minY() const { return y; }
    float midY() const { return y + height / 2; }
    float maxY() const { return y + height; }
    bool contains(Vec2 point) const {
        return point.x >= minX() && point.x <= maxX() && point.y >= minY() && point.y <= maxY();
    }
    bool intersects(const Rect& other) const {
        return minX() <= other.maxX() && other.minX() <= maxX() && minY() <= other.maxY() &&
               other.minY() <= maxY();
    }
    Rect united(const Rect& other) const {
        const float left = std::min(minX(), other.minX()), bottom = std::min(minY(), other.minY());
        return {left, bottom, std::max(maxX(), other.maxX()) - left, std::max(maxY(), other.maxY()) - bottom};
    }
    // A zero rectangle when the two do not meet.
    Rect intersected(const Rect& other) const {
        if (!intersects(other)) return {};
        const float left = std::max(minX(), other.minX()), bottom = std::max(minY(), other.minY());
        return {left, bottom, std::min(maxX(), other.maxX()) - left, std::min(maxY(), other.maxY()) - bottom};
    }
    // To whole numbers. Its edges are rounded, not its size: neighbours that share an edge go on sharing it.
    Rect rounded() const {
        const float left = std::round(minX()), bottom = std::round(minY());
        return {left, bottom, std::round(maxX()) - left, std::round(maxY()) - bottom};
    }
    static const Rect zero;
};

inline const Size Size::zero{};
inline const Rect Rect::zero{};

// An affine map of the plane: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    bool operator==(const Transform&) const = default;
    Vec2 apply(Vec2 point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }
    // The upright box around the mapped rectangle.
    Rect apply(const Rect& rect) const;
    // First `inner`, then this.
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // A flattened plane has no way back: everything then maps to (0, 0).
    Transform inverse() const;
};

inline Rect Transform::apply(const Rect& rect) const {
    const Vec2 corners[] = {apply(Vec2{rect.minX(), rect.minY()}), apply(Vec2{rect.maxX(), rect.minY()}),
                            apply(Vec2{rect.minX(), rect.maxY()}), apply(Vec2{rect.maxX(), rect.maxY()})};
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

inline Transform Transform::inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0 || !std::isfinite(1 / determinant)) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

}  // namespace engine
