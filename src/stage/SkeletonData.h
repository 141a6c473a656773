#pragma once
#include "stage/Image.h"
#include "stage/Painter.h"
#include <memory>
#include <optional>

namespace stage {

// What the three files of a skeletal animation hold: a picture with pieces, an atlas text that names them and
// a JSON skeleton that moves them. Any number of Skeletons can play it. Here y points up and angles are
// degrees counter-clockwise, as in the files.
struct SkeletonData : base::Object {
    // Null, and a line in the log, when the files don't make a valid skeleton.
    static base::Ref<SkeletonData> read(const std::string& json, const std::string& atlas,
                                        base::Ref<Image> picture);

    enum class Inherit : std::uint8_t {
        normal,
        onlyTranslation,
        noRotationOrReflection,
        noScale,
        noScaleOrReflection
    };
    struct Bone {
        std::string name;
        int parent = -1;
        float length = 0;
        float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1, shearX = 0, shearY = 0;
        Inherit inherit = Inherit::normal;
    };
    struct Tint {
        float red = 1, green = 1, blue = 1, alpha = 1;
    };
    struct Slot {
        std::string name;
        int bone = 0;
        Tint tint;
        std::string attachment; // empty: none
        Blend blend = Blend::normal;
    };
    // A corner is held by one bone or by several, each with its own idea of where it is.
    struct Hold {
        int bone; // -1: that of the slot
        Point place;
        float weight;
    };
    struct Attachment {
        std::vector<int> holds; // how many each corner has
        std::vector<Hold> all;
        std::vector<Point> texture; // in the whole picture
        std::vector<std::uint16_t> triangles;
        Tint tint;
        const Attachment* bends = this; // whose deform keys bend it too
    };
    struct Ik {
        std::string name;
        std::vector<int> bones; // one or two
        int target = 0;
        float mix = 1;
        bool bendPositive = true;
    };

    // How one key leads to the next.
    struct Curve {
        enum class Kind : std::uint8_t { linear, stepped, bezier } kind = Kind::linear;
        float x1 = 0, y1 = 0, x2 = 1, y2 = 1;
        float at(float share) const;
    };
    // Numbers that change in time: `width` of them a key.
    struct Timeline {
        enum class Kind : std::uint8_t { rotate, translate, scale, shear, tint, ik, deform } kind;
        int target;                       // bone, slot or constraint
        int width = 1;                    // for ik: mix, and 1 or -1 for the bend
        const Attachment* mesh = nullptr; // for deform
        std::vector<float> times, values;
        std::vector<Curve> curves;
    };
    struct Change {
        float time;
        int slot;
        std::string attachment; // empty: none
    };
    struct Order {
        float time;
        std::vector<int> slots; // from the back to the front
    };
    struct Happening {
        float time;
        std::string name;
        int number = 0;
        float amount = 0;
        std::string text;
    };
    struct Animation {
        std::string name;
        float length = 0; // seconds
        std::vector<Timeline> timelines;
        std::vector<Change> changes; // of one slot after the other
        std::vector<Order> orders;
        std::vector<Happening> happenings;
    };

    // What a slot shows under that name: from the skin, else from the default one. Null for nothing to draw.
    const Attachment* attachment(const std::string& skin, int slot, const std::string& name) const;

    base::Ref<Image> picture;
    Rect size; // as the files say
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Ik> iks;
    std::vector<Animation> animations; // as they stand in the file

    using Place = std::pair<int, std::string>; // slot and name
    std::map<std::string, std::map<Place, std::unique_ptr<Attachment>>> skins;
};

} // namespace stage
