/*
 * Keeps a list of shapes and pictures and paints them in the order they were added. The methods
 * that draw only record a step through add(), which also widens the box and reports the change.
 * paint() sends images and plain rectangles straight to the painter; other shapes go through
 * rasterise(), which draws them with Cairo at the painter's scale and shares the result among
 * equal steps by a key. covers() traces the same paths to test a point.
 */
#include "stage/Drawing.h"
#include "stage/Canvas.h"
#include "stage/Page.h"
#include <numbers>
#include <unordered_map>

namespace stage {

namespace {

constexpr double pi = std::numbers::pi;

Rect around(const std::vector<Point>& points) {
    if (points.empty()) return {};
    Point least = points[0], most = points[0];
    for (Point each : points) {
        least = {std::min(least.x, each.x), std::min(least.y, each.y)};
        most = {std::max(most.x, each.x), std::max(most.y, each.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void tracePolygon(cairo_t* to, const std::vector<Point>& points) {
    for (Point each : points) cairo_line_to(to, each.x, each.y);
}

// A Catmull-Rom spline through the points, as Bézier pieces; the neighbours missing at both ends
// are replaced by the end points. For (0,0), (6,0), (12,6) the first piece has its control points
// at (1,0) and (4,-1). There must be at least one point.
void traceCurve(cairo_t* to, const std::vector<Point>& points) {
    int last = static_cast<int>(points.size()) - 1;
    auto at = [&](int i) { return points[std::clamp(i, 0, last)]; };
    cairo_move_to(to, points[0].x, points[0].y);
    for (int i = 0; i < last; ++i) {
        Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        cairo_curve_to(to, b.x + (c.x - a.x) / 6, b.y + (c.y - a.y) / 6, c.x - (d.x - b.x) / 6,
                       c.y - (d.y - b.y) / 6, c.x, c.y);
    }
}

void traceRound(cairo_t* to, const Rect& area, const std::array<float, 4>& radii) {
    // Larger radii would overlap: an area of 40 by 20 allows 10.
    double most = std::min(area.width, area.height) / 2;
    double corners[][2] = {
        {area.x, area.y}, {area.right(), area.y}, {area.right(), area.bottom()}, {area.x, area.bottom()}};
    for (int i = 0; i < 4; ++i) {
        double radius = std::min<double>(radii[i], most);
        double x = corners[i][0] + (i == 0 || i == 3 ? radius : -radius);
        double y = corners[i][1] + (i < 2 ? radius : -radius);
        // Clockwise from the top left; cairo_arc itself draws the straight edge from the end of
        // the previous corner.
        cairo_arc(to, x, y, radius, pi + i * pi / 2, pi * 1.5 + i * pi / 2);
    }
    cairo_close_path(to);
}

void traceEllipse(cairo_t* to, const Rect& area) {
    cairo_save(to);
    cairo_translate(to, area.x + area.width / 2, area.y + area.height / 2);
    cairo_scale(to, area.width / 2, area.height / 2);
    cairo_arc(to, 0, 0, 1, 0, 2 * pi);
    // Undone before anything is stroked, or the line would be scaled too and come out uneven in
    // width.
    cairo_restore(to);
    cairo_close_path(to);
}

void traceRing(cairo_t* to, const Rect& area, const std::array<float, 4>& numbers) {
    auto [inner, outer, start, end] = numbers;
    double x = area.x + area.width / 2, y = area.y + area.height / 2;
    // Degrees count clockwise from the top, while Cairo has 0 at the right: 0 to 90 is the upper
    // right quarter.
    double from = (start - 90) * pi / 180, until = (end - 90) * pi / 180;
    cairo_arc(to, x, y, outer, from, until);
    // The inner arc runs back the other way, so that the path encloses only the band. Without a
    // hole the path goes to the middle and makes a wedge.
    if (inner > 0) {
        cairo_arc_negative(to, x, y, inner, until, from);
    } else {
        cairo_line_to(to, x, y);
    }
    cairo_close_path(to);
}

void setFill(cairo_t* to, const Canvas& canvas, const Fill& fill, const Rect& area) {
    if (fill.kind == Fill::Kind::plain) return canvas.setColor(fill.stops[0].color);
    // Places in a fill are shares of the area: in one at y 20 and 50 high, a share of 0.5 is at
    // 45.
    auto place = [&](Point share) {
        return Point{area.x + share.x * area.width, area.y + share.y * area.height};
    };
    Point from = place(fill.from), until = place(fill.to);
    cairo_pattern_t* pattern =
        fill.kind == Fill::Kind::linear
            ? cairo_pattern_create_linear(from.x, from.y, until.x, until.y)
            : cairo_pattern_create_radial(from.x, from.y, 0, from.x, from.y,
                                          fill.radius * std::max(area.width, area.height));
    for (auto& stop : fill.stops) {
        cairo_pattern_add_color_stop_rgba(pattern, stop.place, stop.color.red(), stop.color.green(),
                                          stop.color.blue(), stop.color.alpha);
    }
    cairo_set_source(to, pattern);
    cairo_pattern_destroy(pattern);
}

} // namespace

Fill Fill::linear(Point from, Point to, std::vector<Stop> stops) {
    Fill fill{Color()};
    fill.kind = Kind::linear;
    fill.from = from;
    fill.to = to;
    fill.stops = std::move(stops);
    return fill;
}

Fill Fill::radial(Point middle, float radius, std::vector<Stop> stops) {
    Fill fill = linear(middle, middle, std::move(stops));
    fill.kind = Kind::radial;
    fill.radius = radius;
    return fill;
}

void Drawing::add(Step step) {
    box_ = box_.with(step.box());
    steps.push_back(std::move(step));
    if (onChange) onChange();
}

void Drawing::clear() {
    if (steps.empty()) return;
    steps.clear();
    box_ = {};
    if (onChange) onChange();
}

void Drawing::rect(const Rect& area, const Fill& fill, Line line) { round(area, 0, fill, line); }
void Drawing::round(const Rect& area, float radius, const Fill& fill, Line line) {
    round(area, {radius, radius, radius, radius}, fill, line);
}
void Drawing::round(const Rect& area, std::array<float, 4> radii, const Fill& fill, Line line) {
    add({.kind = Kind::round, .area = area, .fill = fill, .line = line, .numbers = radii});
}
void Drawing::circle(Point middle, float radius, const Fill& fill, Line line) {
    ellipse({middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, fill, line);
}
void Drawing::ellipse(const Rect& area, const Fill& fill, Line line) {
    add({.kind = Kind::ellipse, .area = area, .fill = fill, .line = line});
}
void Drawing::polygon(std::vector<Point> points, const Fill& fill, Line line) {
    Rect area = around(points);
    add({.kind = Kind::polygon, .area = area, .fill = fill, .line = line, .points = std::move(points)});
}
void Drawing::line(std::vector<Point> points, Line line) {
    Rect area = around(points);
    // The 1 in numbers gives an open line another key than a polygon through the same points, as
    // keyOf() puts in numbers but not isOpen().
    add({.kind = Kind::polygon, .area = area, .line = line, .numbers = {1}, .points = std::move(points)});
}
void Drawing::curve(std::vector<Point> points, Line line) {
    Rect area = around(points);
    add({.kind = Kind::curve, .area = area, .line = line, .points = std::move(points)});
}
void Drawing::ring(Point middle, float inner, float outer, float start, float end, const Fill& fill) {
    // Cairo adds full turns until the end lies past the start, so 90 to 0 would come out as three
    // quarters of a ring.
    if (end <= start) return;
    add({.kind = Kind::ring,
         .area = {middle.x - outer, middle.y - outer, 2 * outer, 2 * outer},
         .fill = fill,
         .numbers = {inner, outer, start, end}});
}
void Drawing::image(Image* image, const Rect& place, Color tint) {
    if (image) add({.kind = Kind::image, .area = place, .fill = tint, .image = image});
}

// An upright rectangle in one colour, or with light from above.
bool Drawing::isPlain(const Step& step) {
    if (step.kind != Kind::round || step.line.width > 0 || step.numbers != std::array<float, 4>{})
        return false;
    const Fill& fill = step.fill;
    // lit() is given just two colours, so a gradient must run from top to bottom with one stop at
    // each end.
    return fill.kind == Fill::Kind::plain ||
           (fill.kind == Fill::Kind::linear && fill.from == Point{0, 0} && fill.to == Point{0, 1} &&
            fill.stops.size() == 2 && fill.stops[0].place == 0 && fill.stops[1].place == 1);
}

// Steps with the same key share one picture, so whatever changes a pixel must go in. Of the
// position only the fraction of a pixel counts: at scale 1, equal shapes at x 10.25 and 30.25 look
// alike.
std::string Drawing::keyOf(const Step& step, float scale) {
    std::string key;
    auto put = [&](auto value) { key.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    auto fraction = [&](float place) { return place * scale - std::floor(place * scale); };
    put(step.kind);
    put(scale);
    put(fraction(step.area.x));
    put(fraction(step.area.y));
    put(step.area.width);
    put(step.area.height);
    put(step.line.width);
    put(step.line.color.rgb);
    put(step.line.color.alpha);
    put(step.numbers);
    put(step.fill.kind);
    put(step.fill.from);
    put(step.fill.to);
    put(step.fill.radius);
    for (auto& stop : step.fill.stops) {
        put(stop.place);
        put(stop.color.rgb);
        put(stop.color.alpha);
    }
    // Relative to the area, so that a shape moved by whole pixels can keep its key.
    for (Point each : step.points) put(each - Point{step.area.x, step.area.y});
    return key;
}

void Drawing::trace(cairo_t* to, const Step& step) {
    switch (step.kind) {
    case Kind::polygon:
        tracePolygon(to, step.points);
        if (!step.isOpen()) cairo_close_path(to);
        break;
    case Kind::curve: traceCurve(to, step.points); break;
    case Kind::round: traceRound(to, step.area, step.numbers); break;
    case Kind::ellipse: traceEllipse(to, step.area); break;
    case Kind::ring: traceRing(to, step.area, step.numbers); break;
    case Kind::image: break;
    }
}

base::Ref<Image> Drawing::rasterise(const Step& step, float scale) {
    // Weak, so a picture lives only as long as a step or someone else holds it.
    static std::unordered_map<std::string, base::Weak<Image>> known;
    std::string key = keyOf(step, scale);
    auto found = known.find(key);
    if (found != known.end() && found->second && !found->second->page->isLost()) return found->second.get();
    // Drops entries whose picture is gone; those in use stay, however many.
    if (known.size() > 2000) std::erase_if(known, [](auto& each) { return !each.second; });

    Rect box = step.box();
    // Widened to whole pixels: from 10.3 to 15.3 at scale 2 is 20.6 to 30.6, so left is 20 and the
    // width 11.
    double left = std::floor(box.x * scale), top = std::floor(box.y * scale);
    int width = static_cast<int>(std::ceil(box.right() * scale) - left);
    int height = static_cast<int>(std::ceil(box.bottom() * scale) - top);
    if (width <= 0 || height <= 0 || width > 8192 || height > 8192) return nullptr;
    Canvas canvas(width, height);
    // Comes before the scaling, because left and top are in pixels already.
    cairo_translate(canvas, -left, -top);
    cairo_scale(canvas, scale, scale);
    trace(canvas, step);
    setFill(canvas, canvas, step.fill, step.area);
    // Keeps the path for the stroke below.
    cairo_fill_preserve(canvas);
    if (step.line.width > 0) {
        canvas.setColor(step.line.color);
        cairo_set_line_width(canvas, step.line.width);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
        cairo_stroke(canvas);
    }
    auto image = Image::of(canvas.pixels(), scale);
    // Looked up again, as found may point to an entry erased above.
    known[key] = base::Weak<Image>(image);
    return image;
}

void Drawing::paint(Painter& painter) const {
    float scale = painter.pixelsPerUnit();
    for (auto& step : steps) {
        if (step.kind == Kind::image) {
            painter.image(*step.image, step.area, step.fill.stops[0].color);
        } else if (isPlain(step) && step.fill.kind == Fill::Kind::plain) {
            painter.fill(step.area, step.fill.stops[0].color);
        } else if (isPlain(step)) {
            painter.lit(Image::white(), step.area, step.fill.stops[0].color, step.fill.stops[1].color);
        } else {
            // A step keeps one picture, made for one scale; another scale or a lost page calls for
            // a new one. A null from rasterise() is kept too and not tried again until the scale
            // changes.
            if (step.pictureScale != scale || (step.picture && step.picture->page->isLost())) {
                step.picture = rasterise(step, scale);
                step.pictureScale = scale;
            }
            if (!step.picture) continue;
            Rect box = step.box();
            painter.image(*step.picture,
                          {std::floor(box.x * scale) / scale, std::floor(box.y * scale) / scale,
                           step.picture->width(), step.picture->height()});
        }
    }
}

bool Drawing::covers(Point point) const {
    return std::any_of(steps.begin(), steps.end(), [&](const Step& step) {
        if (!step.box().contains(point)) return false;
        if (step.kind == Kind::image || isPlain(step)) return true;
        // Only the path matters here, so a sheet of one pixel is enough; cairo_in_fill and
        // cairo_in_stroke don't look at its size.
        Canvas probe(1, 1);
        trace(probe, step);
        cairo_set_line_width(probe, step.line.width);
        return (!step.isOpen() && cairo_in_fill(probe, point.x, point.y)) ||
               (step.line.width > 0 && cairo_in_stroke(probe, point.x, point.y));
    });
}

} // namespace stage
