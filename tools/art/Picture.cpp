/*
 * Draws a piece of SVG with librsvg into pixels and keeps them in a compressed cache. The
 * constructor builds the complete text and derives the name from it; draw() takes the pixels from
 * the cache file of that name or else renders and stores them. drawAll() does this on several
 * threads, each picture being handled by one of them. Pixels, left and top mean nothing until
 * draw() has run.
 */
#include "Picture.h"
#include "stage/Canvas.h"
#include "stage/Fonts.h"
#include "stage/TextureList.h"
#include <atomic>
#include <cmath>
#include <cstring>
#include <librsvg/rsvg.h>
#include <sstream>
#include <thread>
#include <zstd.h>

namespace art {

namespace {

// What a filter may draw around the shape that it is on.
constexpr double filterMargin = 90;
// Goes into each name, so another value here makes draw() pass over the pictures cached so far.
constexpr const char* version = "1";

std::string number(double value) {
    std::ostringstream text;
    text << value;
    return std::move(text).str();
}

// The size equals that of the viewBox, so one unit is one pixel until the canvas is scaled.
std::string document(const std::string& body, const stage::Rect& area) {
    std::string size = number(area.width) + " " + number(area.height);
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" width=\"" +
           number(area.width) + "\" height=\"" + number(area.height) + "\" viewBox=\"" + number(area.x) +
           " " + number(area.y) + " " + size + "\" font-family=\"" + stage::fonts::chain("Open Sans") +
           "\">" + body + "</svg>";
}

class Handle {
public:
    // The box starts at 0, 0 because the viewBox already moves the area's corner there.
    Handle(const Picture& picture, const stage::Rect& area)
        : picture(picture), box{0, 0, area.width, area.height} {
        std::string text = document(picture.text, area);
        handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
        if (!handle) fail();
    }
    ~Handle() { g_clear_object(&handle); }

    // A null id asks about the whole drawing. The result is relative to the area's corner, which
    // render() puts at the origin to get units of the drawing.
    stage::Rect ink() {
        RsvgRectangle found{};
        if (!rsvg_handle_get_geometry_for_layer(handle, nullptr, &box, &found, nullptr, &error)) fail();
        return {static_cast<float>(found.x), static_cast<float>(found.y), static_cast<float>(found.width),
                static_cast<float>(found.height)};
    }
    void draw(cairo_t* canvas) {
        if (!rsvg_handle_render_document(handle, canvas, &box, &error)) fail();
    }

private:
    // The message is copied before the error that owns it is freed. The handle is freed here
    // because a constructor that throws gets no destructor call; clearing it also sets it to null,
    // so that the destructor does nothing more after a fault in ink() or draw().
    [[noreturn]] void fail() {
        std::string why = error ? error->message : "can't be drawn";
        g_clear_error(&error);
        g_clear_object(&handle);
        throw Fault(picture.file, picture.line, why);
    }

    const Picture& picture;
    RsvgRectangle box;
    RsvgHandle* handle = nullptr;
    GError* error = nullptr;
};

} // namespace

Picture::Picture(const Svg& svg, pugi::xml_node from, const std::string& body, double scale, stage::Rect area)
    : file(svg.file), line(svg.lineOf(from)), text("<defs>" + svg.definitionsFor(body) + "</defs>" + body),
      scale(scale), area(area) {
    // Text, area and scale settle the pixels. isSolid is left out, as drawing doesn't look at it.
    name = fingerprint(version + document(text, area) + " " + number(scale));
}

// A cache file holds four ints, left, top, width and height, followed by the pixels. If it can't
// be decompressed or its length doesn't match, the picture is rendered again and the file
// replaced.
void Picture::draw(const Path& cache) {
    Path kept = cache / name;
    if (std::filesystem::exists(kept)) {
        std::string bytes = decompress(readFile(kept));
        int head[4];
        if (bytes.size() > sizeof head) {
            std::memcpy(head, bytes.data(), sizeof head);
            pixels = stage::Pixels(head[2], head[3]);
            left = head[0];
            top = head[1];
            if (bytes.size() == sizeof head + pixels.data.size()) {
                std::memcpy(pixels.data.data(), bytes.data() + sizeof head, pixels.data.size());
                return;
            }
        }
    }
    render();
    std::string bytes(sizeof(int) * 4 + pixels.data.size(), 0);
    int head[] = {left, top, pixels.width, pixels.height};
    std::memcpy(bytes.data(), head, sizeof head);
    std::memcpy(bytes.data() + sizeof head, pixels.data.data(), pixels.data.size());
    writeFile(kept, compress(bytes.data(), bytes.size(), 1));
}

// Without a given area this takes two passes: one measures the ink, the next draws it with a
// margin that trim() cuts off again.
void Picture::render() {
    stage::Rect canvasArea = area;
    if (area.isEmpty()) {
        stage::Rect ink = Handle(*this, {0, 0, 1280, 720}).ink();
        // A filter mentioned anywhere in the text counts, even in the definitions.
        double margin = text.find("filter=") == text.npos ? 2 : filterMargin;
        // On whole pixels, so that equal drawings give equal pictures wherever they stand.
        auto low = [&](double at) { return static_cast<float>(std::floor((at - margin) * scale) / scale); };
        // With ink at 10.3, a margin of 2 and a scale of 2, the edge goes from 8.3 units, or 16.6
        // pixels, down to pixel 16, which is 8 units.
        canvasArea = {low(ink.x), low(ink.y), 0, 0};
        canvasArea.width =
            static_cast<float>(std::ceil((ink.right() + margin - canvasArea.x) * scale) / scale);
        canvasArea.height =
            static_cast<float>(std::ceil((ink.bottom() + margin - canvasArea.y) * scale) / scale);
    }
    stage::Canvas canvas(static_cast<int>(std::lround(canvasArea.width * scale)),
                         static_cast<int>(std::lround(canvasArea.height * scale)));
    cairo_scale(canvas, scale, scale);
    Handle(*this, canvasArea).draw(canvas);
    pixels = canvas.pixels();
    left = static_cast<int>(std::lround(canvasArea.x * scale));
    top = static_cast<int>(std::lround(canvasArea.y * scale));
    // A given area keeps its full size, empty edges included.
    if (area.isEmpty()) trim();
    // Catches what trim() has emptied as well as a given area in which nothing shows.
    if (pixels.isEmpty() || std::ranges::all_of(pixels.data, [](auto byte) { return byte == 0; })) {
        throw Fault(file, line, "nothing is drawn here");
    }
}

// Cuts away edges whose alpha is 0. x1 and y1 lie one past the last visible pixel; y1 needs no
// maximum because rows are visited downwards.
void Picture::trim() {
    int x0 = pixels.width, y0 = pixels.height, x1 = 0, y1 = 0;
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            if (!pixels.at(x, y)[3]) continue;
            x0 = std::min(x0, x);
            x1 = std::max(x1, x + 1);
            y0 = std::min(y0, y);
            y1 = y + 1;
        }
    }
    if (x1 <= x0) {
        pixels = {};
        return;
    }
    pixels = pixels.cut(x0, y0, x1 - x0, y1 - y0);
    // The offsets move along with the cut, so the picture stays where it was in the drawing.
    left += x0;
    top += y0;
}

// Threads take the next index from a shared counter. Each fault goes into the slot of its own
// picture, so no lock is needed, and one fault doesn't keep the others from being drawn and
// cached.
void drawAll(const std::vector<Picture*>& pictures, const Path& cache) {
    std::vector<std::exception_ptr> faults(pictures.size());
    std::atomic<std::size_t> next = 0;
    auto work = [&] {
        for (std::size_t i; (i = next++) < pictures.size();) {
            try {
                pictures[i]->draw(cache);
            } catch (...) {
                faults[i] = std::current_exception();
            }
        }
    };
    std::vector<std::jthread> threads;
    // hardware_concurrency() may give 0 when it doesn't know.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back(work);
    // Destroying a jthread joins it, so the faults are complete before they are read.
    threads.clear();
    for (auto& fault : faults) {
        if (fault) std::rethrow_exception(fault);
    }
}

void writeReady(const Path& package, const Path& served, const Path& name, const stage::Pixels& pixels,
                const std::string& list, bool apart) {
    Path picture = served / (name.string() + ".png");
    std::filesystem::create_directories(picture.parent_path());
    if (!pixels.savePng(picture)) throw Fault(picture, 1, "can't be written");
    // Read again, because the program shows what a server's picture would show.
    auto read = stage::Pixels::load(picture);
    auto textures = stage::TextureList::read(list, read.width, read.height);
    writeFile(package / (name.string() + ".pixels"), textures->pack(read, apart, 19));
}

// The buffer starts at the largest size that zstd can need and is then cut to what was used.
std::string compress(const void* bytes, std::size_t count, int level) {
    std::string result(ZSTD_compressBound(count), 0);
    result.resize(ZSTD_compress(result.data(), result.size(), bytes, count, level));
    return result;
}

// Gives an empty string for damaged data or a frame that doesn't state its size. What compress()
// makes does state it.
std::string decompress(const std::string& bytes) {
    auto size = ZSTD_getFrameContentSize(bytes.data(), bytes.size());
    if (size == ZSTD_CONTENTSIZE_ERROR || size == ZSTD_CONTENTSIZE_UNKNOWN) return {};
    std::string result(size, 0);
    if (ZSTD_isError(ZSTD_decompress(result.data(), size, bytes.data(), bytes.size()))) return {};
    return result;
}

} // namespace art
