/*
 * Turns clip descriptions into trees of nodes and plays them frame by frame. ClipReader::fill()
 * makes a node for each part, nested clips by calling itself, and records in parts where it was
 * drawn and when it shows. From then on goTo() changes the frame, which switches parts and starts
 * sounds, while fit() works out new places from the recorded ones. Clips with captions are also
 * listed in captioned, through which setLanguage() reaches them.
 */
#include "stage/Clip.h"
#include "base/Log.h"
#include "stage/ClipArt.h"
#include "stage/Slices.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include <nlohmann/json.hpp>
#include <set>

namespace stage {

using base::Json;

namespace {

std::set<Clip*> captioned;

// The order is left, right, top, bottom: [10, 90, 5, 45] becomes x 10, y 5, 80 wide and 40 high.
Rect rectOf(const Json& numbers) {
    Rect area{numbers[0], numbers[2], 0, 0};
    area.width = numbers[1].get<float>() - area.x;
    area.height = numbers[3].get<float>() - area.y;
    return area;
}

struct Span {
    float from, length;
};

// Where a part comes to lie when `middle` grows. A picture that lies within the middle only moves.
Span stretched(Span part, Span middle, float more, bool isPicture) {
    // A point before the middle stays, one behind it moves by all of more, one inside by its
    // share. With a middle from 10 to 90 and 40 more, 10 stays, 50 goes to 70 and 90 to 130.
    auto moved = [&](float at) {
        return at +
               more * (middle.length > 0 ? std::clamp((at - middle.from) / middle.length, 0.0f, 1.0f) : 0.0f);
    };
    float end = part.from + part.length;
    if (isPicture && part.from >= middle.from && end <= middle.from + middle.length) {
        // The centre is moved and the length kept: in the same middle, a picture from 40 to 60
        // then lies from 60 to 80.
        return {moved(part.from + part.length / 2) - part.length / 2, part.length};
    }
    return {moved(part.from), moved(end) - moved(part.from)};
}

Color colorOf(const Json& hex) {
    return {static_cast<std::uint32_t>(std::stoul(hex.get<std::string>(), nullptr, 16))};
}

} // namespace

// Builds clips from their descriptions.
class ClipReader {
public:
    static void fill(Clip& clip, const Json& description) {
        // The clip it builds on comes first, parts and all, and is fitted before this
        // description's own parts are added. These therefore count as drawn on the grown clip.
        if (auto other = description.find("is"); other != description.end()) {
            fill(clip, ClipArt::shared().clip(*other));
            if (auto size = description.find("fit"); size != description.end())
                clip.fit((*size)[0], (*size)[1]);
        }
        clip.last = std::max(clip.last, description.value("frames", 1));
        clip.once = clip.once || description.value("once", false);
        // A size already taken from the other clip stays, since fit() measures growth from it.
        if (auto size = description.find("size"); size != description.end() && clip.size == Point{}) {
            clip.size = {(*size)[0], (*size)[1]};
        }
        if (auto lines = description.find("stretch"); lines != description.end()) clip.core = rectOf(*lines);
        for (auto& [frame, sound] : base::member(description, "sounds").items()) {
            clip.sounds.emplace_back(std::atoi(frame.c_str()), sound);
        }
        bool hasCaptions = false;
        for (auto& each : base::listOf(description, "parts")) {
            Clip::Part part{node(each), {}, 0, 0, each.value("caption", "")};
            part.node->place(each["at"][0], each["at"][1]);
            part.place = {part.node->x, part.node->y, part.node->width(), part.node->height()};
            part.grown = clip.grown;
            if (auto frames = each.find("frames"); frames != each.end()) {
                part.first = (*frames)[0];
                part.last = (*frames)[1];
            }
            if (auto keep = each.find("keep"); keep != each.end()) part.keep = Point{(*keep)[0], (*keep)[1]};
            hasCaptions = hasCaptions || !part.caption.empty();
            // Lasts only for a part without frames; showFrame() sets the others again.
            if (each.contains("hidden")) part.node->visible = false;
            clip.add(part.node);
            clip.parts.push_back(std::move(part));
        }
        // A second round, because a mask may be listed after the part that it covers. Both names
        // must belong to children.
        for (auto& each : base::listOf(description, "parts")) {
            if (each.contains("mask")) childOf(clip, each["name"])->setMask(childOf(clip, each["mask"]));
        }
        if (hasCaptions) {
            captioned.insert(&clip);
            clip.showCaptions();
        }
        // goTo() does nothing for the frame it is at, so the first frame is set up from here,
        // without its sounds.
        clip.showFrame();
    }

private:
    static Node* childOf(Clip& clip, const Json& name) { return clip.child(name.get<std::string>()); }

    static Ref<Node> node(const Json& part) {
        if (part.contains("picture") || part.contains("fill")) {
            std::optional<Slices::Light> light;
            if (auto colors = part.find("light"); colors != part.end()) {
                light = {colorOf((*colors)[0]), colorOf((*colors)[1])};
            }
            if (part.contains("picture")) {
                return make<Slices>(ClipArt::shared().picture(part), part.value("repeats", false), light);
            }
            auto fill = make<Slices>(&Image::white(), false, light);
            // The middle is the whole white image, so all of it stretches to the size of the fill.
            fill->grow({0, 0, Image::white().width(), Image::white().height()},
                       {part["fill"][0], part["fill"][1]});
            fill->alpha = part.value("alpha", 1.0f);
            return fill;
        }
        Ref<Node> node;
        if (part.contains("clip")) {
            // The default constructor is private and open to this class as a friend; make()
            // couldn't call it.
            auto clip = Ref<Clip>::adopt(new Clip());
            fill(*clip, part["clip"]);
            node = clip;
            node->name = part["name"];
        } else {
            node = text(part);
            node->name = part["text"];
        }
        return node;
    }

    static Ref<Text> text(const Json& part) {
        std::string align = part.value("align", "left"), overflow = part.value("overflow", "shrink");
        TextStyle style;
        style.size = part["size"];
        style.weight = part["weight"];
        style.color = colorOf(part["color"]);
        style.align = align == "center" ? Align::center : align == "right" ? Align::right : Align::left;
        style.italic = part.value("italic", false);
        if (part.contains("contour")) {
            style.contour = part["contour"];
            style.contourColor = colorOf(part["contourColor"]);
        }
        auto made = make<Text>("", style);
        // Without a width there is no field, and overflow and height go unused.
        if (float width = part.value("width", 0.0f); width > 0) {
            made->setField(width,
                           overflow == "wrap"   ? Overflow::wrap
                           : overflow == "dots" ? Overflow::dots
                           : overflow == "cut"  ? Overflow::cut
                                                : Overflow::shrink,
                           part.value("height", 0.0f));
        }
        return made;
    }
};

Clip::Clip(const std::string& clip) {
    name = clip;
    const Json& description = ClipArt::shared().clip(clip);
    if (description.is_null()) {
        base::logOnce("no clip " + clip);
    } else {
        ClipReader::fill(*this, description);
    }
}

// setLanguage() would otherwise follow a pointer to a clip that is gone.
Clip::~Clip() { captioned.erase(this); }

void Clip::gotoAndStop(int wanted) {
    stop();
    goTo(wanted);
}

void Clip::gotoAndPlay(int wanted) {
    goTo(wanted);
    play();
}

void Clip::play() {
    if (last > 1) tick.start();
}

void Clip::stop() { tick.stop(); }

void Clip::advance() {
    // With three frames it goes 1, 2, 3, 1; with once it stops at 3.
    if (frame < last) return goTo(frame + 1);
    if (once) return stop();
    goTo(1);
}

void Clip::goTo(int wanted) {
    wanted = std::clamp(wanted, 1, last);
    // Going to the current frame doesn't start its sounds again.
    if (wanted == frame) return;
    frame = wanted;
    showFrame();
    for (auto& [at, sound] : sounds) {
        if (at == frame && stage()) stage()->speaker.play(sound);
    }
}

void Clip::showFrame() {
    for (auto& part : parts) {
        if (part.first) part.node->visible = part.first <= frame && frame <= part.last;
    }
}

void Clip::fit(float width, float height) {
    // Measured from the drawn size, as places are from the drawn places, so repeated calls don't
    // add up: a clip drawn 100 wide has grown by 40 when fitted to 140, whatever its width just
    // before.
    grown = {width - size.x, height - size.y};
    for (auto& part : parts) {
        // It may have been drawn on a clip that had grown already.
        Rect middle{core.x, core.y, core.width + part.grown.x, core.height + part.grown.y};
        // Only growth since the part was added counts for it.
        Point more = grown - part.grown;
        if (part.keep) {
            // With a keep of 0 the part stays put, with 0.5 it goes by half the growth and with 1
            // by all of it.
            part.node->place(part.place.x + more.x * part.keep->x, part.place.y + more.y * part.keep->y);
            continue;
        }
        auto* picture = dynamic_cast<Slices*>(part.node.get());
        auto across = stretched({part.place.x, part.place.width}, {middle.x, middle.width}, more.x, picture);
        auto down = stretched({part.place.y, part.place.height}, {middle.y, middle.height}, more.y, picture);
        part.node->place(across.from, down.from);
        if (picture) {
            // grow() gets the middle measured from the picture's own corner: a core at 10 and a
            // part at 4 give 6.
            picture->grow({middle.x - part.place.x, middle.y - part.place.y, middle.width, middle.height},
                          {across.length, down.length});
        } else if (auto text = dynamic_cast<Text*>(part.node.get()); text && part.place.width > 0) {
            text->setWidth(across.length);
        }
    }
}

void Clip::showCaptions() {
    for (auto& part : parts) {
        // The cast isn't checked, so only a text may bear a caption.
        if (!part.caption.empty()) static_cast<Text&>(*part.node).setText(caption(part.caption));
    }
}

bool Clip::exists(const std::string& name) { return !ClipArt::shared().clip(name).is_null(); }

Ref<Image> Clip::picture(const std::string& clip, const std::string& name) {
    for (auto& part : base::listOf(ClipArt::shared().clip(clip), "parts")) {
        if (name.empty() && part.contains("picture")) return ClipArt::shared().picture(part);
        if (name.empty() || part.value("name", "") != name) continue;
        // The named part must be a group; only its direct parts are looked at.
        for (auto& inner : base::listOf(part["clip"], "parts")) {
            if (inner.contains("picture")) return ClipArt::shared().picture(inner);
        }
    }
    base::logOnce("no picture " + clip + (name.empty() ? "" : "/" + name));
    return nullptr;
}

void Clip::prepare(const std::string& folder) { ClipArt::shared().prepare(folder); }

void Clip::setLanguage(const std::string& language) {
    ClipArt::shared().language = language;
    for (Clip* clip : captioned) clip->showCaptions();
}

std::string Clip::caption(const std::string& key) { return ClipArt::shared().caption(key); }

} // namespace stage
