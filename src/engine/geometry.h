// Points, rectangles, colours and transforms. Units are design points; y grows upwards.
#pragma once

struct Vec2 {
    double x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(double k) const { return {x * k, y * k}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    bool operator==(const Vec2&) const = default;
    double length() const { return std::sqrt(x * x + y * y); }
};

struct Size {
    double w = 0, h = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    double x = 0, y = 0, w = 0, h = 0;

    bool operator==(const Rect&) const = default;
    bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
    bool overlaps(const Rect& o) const { return x < o.x + o.w && o.x < x + w && y < o.y + o.h && o.y < y + h; }
    Vec2 centre() const { return {x + w / 2, y + h / 2}; }
};

struct Colour {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Colour&) const = default;
};

inline const Colour WHITE{255, 255, 255, 255};

// Returns the colour of a text such as "#b23a2a" or "#b23a2a80", or of a name of the palette
// (`assets/layouts/README.md` lists them). An unknown text is reported and gives white.
Colour colourOf(std::string_view text);
bool isInPalette(std::string_view name);

// Moves, turns and scales points: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // Combines two transforms: applies this one first and then the outer one.
    Transform within(const Transform& outer) const {
        return {outer.a * a + outer.c * b,
                outer.b * a + outer.d * b,
                outer.a * c + outer.c * d,
                outer.b * c + outer.d * d,
                outer.a * tx + outer.c * ty + outer.tx,
                outer.b * tx + outer.d * ty + outer.ty};
    }
    Transform inverse() const {
        double det = a * d - b * c;
        if (det == 0) return {0, 0, 0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
};
