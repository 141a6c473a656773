#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

// Places, areas, transforms and colours. Units are those of the stage, y points down, angles are degrees
// clockwise.
namespace stage {

struct Point {
    float x = 0, y = 0;
    bool operator==(const Point&) const = default;
};

inline Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
inline Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
inline float distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;

    float right() const { return x + width; }
    float bottom() const { return y + height; }
    bool isEmpty() const { return width <= 0 || height <= 0; }
    bool contains(Point point) const {
        return point.x >= x && point.x < right() && point.y >= y && point.y < bottom();
    }
    // The smallest area around both; an empty one adds nothing.
    Rect with(const Rect& other) const {
        if (isEmpty()) return other;
        if (other.isEmpty()) return *this;
        float left = std::min(x, other.x), top = std::min(y, other.y);
        return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
    }
    // What both cover, perhaps nothing.
    Rect within(const Rect& other) const {
        float left = std::max(x, other.x), top = std::max(y, other.y);
        return {left, top, std::max(0.0f, std::min(right(), other.right()) - left),
                std::max(0.0f, std::min(bottom(), other.bottom()) - top)};
    }
};

// Leads from an object's own units to its parent's: x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    bool operator==(const Matrix&) const = default;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Rect apply(const Rect& area) const;
    // First `inner`, then this.
    Matrix operator*(const Matrix& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // The way back. Where a scale is 0, everything leads to the object's origin.
    Matrix inverse() const;
};

struct Color {
    std::uint32_t rgb = 0xFFFFFF;
    float alpha = 1;
    bool operator==(const Color&) const = default;

    // Shares of the full light, 0 to 1.
    float red() const { return static_cast<float>(rgb >> 16 & 255) / 255; }
    float green() const { return static_cast<float>(rgb >> 8 & 255) / 255; }
    float blue() const { return static_cast<float>(rgb & 255) / 255; }
};

} // namespace stage
