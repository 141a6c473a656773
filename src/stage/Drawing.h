#pragma once
#include "stage/Image.h"
#include "stage/Painter.h"
#include <array>
#include <functional>

struct _cairo;

namespace stage {

// What a surface is filled with.
struct Fill {
    struct Stop {
        float place; // 0 to 1
        Color color;
    };
    Fill(Color color) : stops{{0, color}} {}
    Fill(std::uint32_t rgb, float alpha = 1) : Fill(Color{rgb, alpha}) {}

    // From the top of the shape to its bottom, the usual light of the house.
    static Fill down(Color top, Color bottom) { return linear({0, 0}, {0, 1}, {{0, top}, {1, bottom}}); }
    // Points are shares of the shape's box.
    static Fill linear(Point from, Point to, std::vector<Stop> stops);
    static Fill radial(Point middle, float radius, std::vector<Stop> stops);

    enum class Kind : std::uint8_t { plain, linear, radial } kind = Kind::plain;
    Point from, to;
    float radius = 0;
    std::vector<Stop> stops;
};

struct Line {
    float width = 0; // 0: none
    Color color;
};

// Shapes and pictures laid one over the other in an object's own units. Plain rectangles and pictures are
// drawn as they are; everything else is rasterised once, sharp for the screen, and drawings that look the
// same share the result.
class Drawing {
public:
    void clear();
    bool isEmpty() const { return steps.empty(); }

    void rect(const Rect& area, const Fill& fill, Line line = {});
    void round(const Rect& area, float radius, const Fill& fill, Line line = {});
    // Radii from the top left corner clockwise.
    void round(const Rect& area, std::array<float, 4> radii, const Fill& fill, Line line = {});
    void circle(Point middle, float radius, const Fill& fill, Line line = {});
    void ellipse(const Rect& area, const Fill& fill, Line line = {});
    void polygon(std::vector<Point> points, const Fill& fill, Line line = {});
    void line(std::vector<Point> points, Line line);
    // A smooth line through all points.
    void curve(std::vector<Point> points, Line line);
    // Part of a ring, from `start` to `end` degrees clockwise, 0 at the top. With inner 0 it is a piece of a
    // pie.
    void ring(Point middle, float inner, float outer, float start, float end, const Fill& fill);
    void image(Image* image, const Rect& place, Color tint = {});
    void image(Image* image, Point place = {}) {
        if (image) this->image(image, {place.x, place.y, image->width(), image->height()});
    }

    void paint(Painter& painter) const;
    const Rect& box() const { return box_; }
    bool isPlainRect() const { return steps.size() == 1 && isPlain(steps[0]); }
    // Whether anything is drawn at that point, be it fully transparent.
    bool covers(Point point) const;

    // Told when it changes, so that the node is painted anew.
    std::function<void()> onChange;

private:
    enum class Kind : std::uint8_t { polygon, curve, round, ellipse, ring, image };
    struct Step {
        Kind kind;
        Rect area;
        Fill fill{Color{0, 0}};
        Line line{};
        std::array<float, 4> numbers{}; // radii, or inner, outer, start, end
        std::vector<Point> points{};
        base::Ref<Image> image{};
        mutable base::Ref<Image> picture{}; // the finished raster
        mutable float pictureScale = 0;

        // With its line.
        Rect box() const {
            return {area.x - line.width / 2, area.y - line.width / 2, area.width + line.width,
                    area.height + line.width};
        }
        // A line, which has no inside.
        bool isOpen() const { return kind == Kind::curve || (kind == Kind::polygon && numbers[0] == 1); }
    };
    void add(Step step);
    static bool isPlain(const Step& step);
    static void trace(_cairo* to, const Step& step);
    static base::Ref<Image> rasterise(const Step& step, float scale);
    static std::string keyOf(const Step& step, float scale);

    std::vector<Step> steps;
    Rect box_;
};

} // namespace stage
