#include "stage/SkeletonData.h"
#include "base/Log.h"
#include "stage/SkeletonAtlas.h"
#include <nlohmann/json.hpp>
#include <numbers>
#include <stdexcept>

namespace stage {

namespace {

// Animations are also known by their number, so their order counts.
using Ordered = nlohmann::ordered_json;
using Data = SkeletonData;

constexpr std::size_t mostNumbers = 1 << 22; // a small file could ask for gigabytes

const Ordered& at(const Ordered& object, const char* key) {
    static const Ordered nothing;
    auto found = object.is_object() ? object.find(key) : object.end();
    return found == object.end() ? nothing : *found;
}

// Older files have another name for some members.
const Ordered& at(const Ordered& object, const char* key, const char* older) {
    const Ordered& found = at(object, key);
    return found.is_null() ? at(object, older) : found;
}

float number(const Ordered& value, float otherwise = 0) {
    float result = value.is_number() ? value.get<float>() : otherwise;
    return std::isfinite(result) ? result : otherwise;
}
float number(const Ordered& object, const char* key, float otherwise = 0) {
    return number(at(object, key), otherwise);
}
std::string text(const Ordered& object, const char* key, const std::string& otherwise = "") {
    const Ordered& value = at(object, key);
    return value.is_string() ? value.get<std::string>() : otherwise;
}
bool flag(const Ordered& object, const char* key, bool otherwise) {
    const Ordered& value = at(object, key);
    return value.is_boolean() ? value.get<bool>() : otherwise;
}

std::vector<float> numbers(const Ordered& list) {
    std::vector<float> all;
    for (auto& each : list) all.push_back(number(each));
    return all;
}

Data::Tint tint(const Ordered& object) {
    std::string digits = text(object, "color", "FFFFFFFF");
    std::uint32_t value = 0xFFFFFFFF;
    if (digits.size() == 8) value = static_cast<std::uint32_t>(std::strtoul(digits.c_str(), nullptr, 16));
    auto part = [&](int shift) { return static_cast<float>(value >> shift & 255) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

Data::Curve curve(const Ordered& key) {
    const Ordered& value = at(key, "curve");
    if (value == "stepped") return {Data::Curve::Kind::stepped};
    auto bezier = [](float x1, float y1, float x2, float y2) {
        return Data::Curve{Data::Curve::Kind::bezier, std::clamp(x1, 0.0f, 1.0f), y1,
                           std::clamp(x2, 0.0f, 1.0f), y2};
    };
    if (value.is_number()) {
        return bezier(number(value), number(key, "c2"), number(key, "c3", 1), number(key, "c4", 1));
    }
    if (value.is_array() && value.size() == 4) {
        return bezier(number(value[0]), number(value[1]), number(value[2], 1), number(value[3], 1));
    }
    return {};
}

[[noreturn]] void fail(const std::string& reason) { throw std::runtime_error(reason); }

template <class T> int find(const std::vector<T>& all, const std::string& name, const char* kind) {
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (all[i].name == name) return static_cast<int>(i);
    }
    fail(std::string("no ") + kind + " " + name);
}

class Reader {
public:
    Reader(Data& data, const SkeletonAtlas& atlas) : data(data), atlas(atlas) {}

    void read(const Ordered& root) {
        const Ordered& head = at(root, "skeleton");
        data.size = {number(head, "x"), number(head, "y"), number(head, "width"), number(head, "height")};
        for (auto& each : at(root, "bones")) readBone(each);
        if (data.bones.empty()) fail("no bones");
        for (auto& each : at(root, "slots")) readSlot(each);
        for (auto& each : at(root, "ik")) readIk(each);
        if (at(root, "transform").size() + at(root, "path").size() > 0) {
            base::logOnce("a skeletal animation has constraints that are passed over");
        }
        readSkins(at(root, "skins"));
        for (auto& [name, each] : at(root, "animations").items())
            readAnimation(name, each, at(root, "events"));
    }

private:
    void readBone(const Ordered& from) {
        Data::Bone bone{.name = text(from, "name")};
        std::string parent = text(from, "parent");
        if (!parent.empty()) bone.parent = find(data.bones, parent, "bone");
        bone.length = number(from, "length");
        bone.x = number(from, "x");
        bone.y = number(from, "y");
        bone.rotation = number(from, "rotation");
        bone.scaleX = number(from, "scaleX", 1);
        bone.scaleY = number(from, "scaleY", 1);
        bone.shearX = number(from, "shearX");
        bone.shearY = number(from, "shearY");
        using enum Data::Inherit;
        bool turns = flag(from, "inheritRotation", true), scales = flag(from, "inheritScale", true);
        std::string inherit = text(from, "transform");
        if (inherit == "onlyTranslation" || (!turns && !scales)) {
            bone.inherit = onlyTranslation;
        } else if (inherit == "noRotationOrReflection" || !turns) {
            bone.inherit = noRotationOrReflection;
        } else if (inherit == "noScale" || !scales) {
            bone.inherit = noScale;
        } else if (inherit == "noScaleOrReflection") {
            bone.inherit = noScaleOrReflection;
        }
        data.bones.push_back(std::move(bone));
    }

    void readSlot(const Ordered& from) {
        static const std::map<std::string, Blend> blends{
            {"additive", Blend::additive}, {"multiply", Blend::multiply}, {"screen", Blend::screen}};
        auto blend = blends.find(flag(from, "additive", false) ? "additive" : text(from, "blend"));
        data.slots.push_back({text(from, "name"), find(data.bones, text(from, "bone"), "bone"), tint(from),
                              text(from, "attachment"),
                              blend == blends.end() ? Blend::normal : blend->second});
    }

    void readIk(const Ordered& from) {
        Data::Ik ik{.name = text(from, "name")};
        for (auto& each : at(from, "bones")) {
            ik.bones.push_back(find(data.bones, each.get<std::string>(), "bone"));
        }
        bool isChain = ik.bones.size() == 2 && data.bones[ik.bones[1]].parent == ik.bones[0];
        if (ik.bones.size() != 1 && !isChain) fail("a chain of bones that doesn't hold together");
        ik.target = find(data.bones, text(from, "target"), "bone");
        ik.mix = number(from, "mix", 1);
        ik.bendPositive = flag(from, "bendPositive", true);
        data.iks.push_back(std::move(ik));
    }

    // --- Skins ---

    void readSkins(const Ordered& skins) {
        auto read = [&](const std::string& skin, const Ordered& slots) {
            for (auto& [slot, attachments] : slots.items()) {
                int index = find(data.slots, slot, "slot");
                for (auto& [name, each] : attachments.items()) readAttachment(skin, index, name, each);
            }
        };
        if (skins.is_array()) {
            for (auto& each : skins) read(text(each, "name"), at(each, "attachments"));
        } else {
            for (auto& [name, slots] : skins.items()) read(name, slots);
        }
        for (auto& each : linked) link(each);
    }

    void readAttachment(const std::string& skin, int slot, const std::string& name, const Ordered& from) {
        std::string type = text(from, "type", "region");
        bool isMesh = type == "mesh" || type == "skinnedmesh" || type == "weightedmesh";
        if (type != "region" && !isMesh && type != "linkedmesh") return;
        auto* region = atlas.region(text(from, "path", text(from, "name", name)));
        if (!region) {
            base::logOnce("a skeletal animation lacks the picture of " + name);
            return;
        }
        auto made = std::make_unique<Data::Attachment>();
        made->tint = tint(from);
        if (type == "region") {
            readRegion(*made, from, *region);
        } else if (isMesh) {
            readMesh(*made, from, *region);
        } else {
            linked.push_back({made.get(), region, text(from, "skin", skin), slot, text(from, "parent"),
                              flag(from, "deform", true)});
        }
        data.skins[skin][{slot, name}] = std::move(made);
    }

    void readRegion(Data::Attachment& made, const Ordered& from, const SkeletonAtlas::Region& region) {
        float angle = number(from, "rotation") * std::numbers::pi_v<float> / 180;
        float width = number(from, "width", region.original.x) * number(from, "scaleX", 1);
        float height = number(from, "height", region.original.y) * number(from, "scaleY", 1);
        Matrix turn{std::cos(angle), std::sin(angle),   -std::sin(angle),
                    std::cos(angle), number(from, "x"), number(from, "y")};
        const Rect& kept = region.kept;
        for (Point corner : {Point{kept.x, kept.y},
                             {kept.right(), kept.y},
                             {kept.right(), kept.bottom()},
                             {kept.x, kept.bottom()}}) {
            Point share{corner.x / region.original.x, corner.y / region.original.y};
            made.holds.push_back(1);
            made.all.push_back(
                {-1, turn.apply(Point{(share.x - 0.5f) * width, (0.5f - share.y) * height}), 1});
            made.texture.push_back(region.texture(share));
        }
        made.triangles = {0, 1, 2, 0, 2, 3};
    }

    void readMesh(Data::Attachment& made, const Ordered& from, const SkeletonAtlas::Region& region) {
        auto shares = numbers(at(from, "uvs")), places = numbers(at(from, "vertices"));
        std::size_t corners = shares.size() / 2;
        if (shares.size() % 2 || corners > 65535) fail("a mesh with half a corner");
        for (std::size_t i = 0; i < corners; ++i) {
            made.texture.push_back({shares[2 * i], shares[2 * i + 1]});
        }
        if (places.size() == shares.size()) {
            for (std::size_t i = 0; i < corners; ++i) {
                made.holds.push_back(1);
                made.all.push_back({-1, {places[2 * i], places[2 * i + 1]}, 1});
            }
        } else {
            readWeights(made, places, corners);
        }
        for (auto& each : at(from, "triangles")) {
            auto corner = each.get<std::size_t>();
            if (corner >= corners) fail("a mesh without one of its corners");
            made.triangles.push_back(static_cast<std::uint16_t>(corner));
        }
        shared[&made] = made.texture;
        place(made, region);
    }

    void readWeights(Data::Attachment& made, const std::vector<float>& places, std::size_t corners) {
        std::size_t next = 0;
        auto take = [&] {
            if (next >= places.size()) fail("a mesh with too few places");
            return places[next++];
        };
        for (std::size_t i = 0; i < corners; ++i) {
            int count = static_cast<int>(std::clamp(take(), 0.0f, 1000.0f));
            made.holds.push_back(count);
            for (int each = 0; each < count; ++each) {
                float bone = take(), x = take(), y = take(), weight = take();
                if (!(bone >= 0 && bone < static_cast<float>(data.bones.size()))) fail("a mesh on no bone");
                made.all.push_back({static_cast<int>(bone), {x, y}, weight});
            }
        }
    }

    static void place(Data::Attachment& made, const SkeletonAtlas::Region& region) {
        for (Point& each : made.texture) each = region.texture(each);
    }

    struct Link {
        Data::Attachment* mesh;
        const SkeletonAtlas::Region* region;
        std::string skin;
        int slot;
        std::string parent;
        bool bends;
    };

    // The shape of another mesh with a picture of its own.
    void link(const Link& link) {
        auto* parent = data.attachment(link.skin, link.slot, link.parent);
        auto found = shared.find(parent);
        if (found == shared.end()) fail("no mesh " + link.parent);
        link.mesh->holds = parent->holds;
        link.mesh->all = parent->all;
        link.mesh->triangles = parent->triangles;
        link.mesh->texture = found->second;
        place(*link.mesh, *link.region);
        if (link.bends) link.mesh->bends = parent;
    }

    // --- Animations ---

    void readAnimation(const std::string& name, const Ordered& from, const Ordered& events) {
        Data::Animation made{.name = name};
        animation = &made;
        using enum Data::Timeline::Kind;
        for (auto& [bone, kinds] : at(from, "bones").items()) {
            int index = find(data.bones, bone, "bone");
            readNumbers({rotate, index}, at(kinds, "rotate"),
                        [](auto& key) { return std::vector{number(at(key, "angle", "value"))}; });
            auto pair = [&](Data::Timeline::Kind kind, const char* list, float otherwise) {
                readNumbers({kind, index, 2}, at(kinds, list), [&](auto& key) {
                    return std::vector{number(key, "x", otherwise), number(key, "y", otherwise)};
                });
            };
            pair(translate, "translate", 0);
            pair(scale, "scale", 1);
            pair(shear, "shear", 0);
        }
        for (auto& [slot, kinds] : at(from, "slots").items()) {
            int index = find(data.slots, slot, "slot");
            readNumbers({Data::Timeline::Kind::tint, index, 4}, at(kinds, "color"), [](auto& key) {
                auto [red, green, blue, alpha] = stage::tint(key);
                return std::vector{red, green, blue, alpha};
            });
            float last = 0;
            for (auto& key : at(kinds, "attachment")) {
                made.changes.push_back({time(key, last), index, text(key, "name")});
            }
        }
        for (auto& [constraint, keys] : at(from, "ik").items()) {
            readNumbers({ik, find(data.iks, constraint, "constraint"), 2}, keys, [](auto& key) {
                return std::vector{number(key, "mix", 1), flag(key, "bendPositive", true) ? 1.0f : -1.0f};
            });
        }
        for (auto& [skin, slots] : at(from, "deform", "ffd").items()) {
            for (auto& [slot, meshes] : slots.items()) {
                for (auto& [mesh, keys] : meshes.items()) {
                    readDeform(data.attachment(skin, find(data.slots, slot, "slot"), mesh), keys);
                }
            }
        }
        float last = 0;
        for (auto& key : at(from, "drawOrder", "draworder"))
            made.orders.push_back({time(key, last), order(key)});
        last = 0;
        for (auto& key : at(from, "events")) {
            std::string event = text(key, "name");
            const Ordered& own = at(events, event.c_str());
            made.happenings.push_back(
                {time(key, last), event, static_cast<int>(number(key, "int", number(own, "int"))),
                 number(key, "float", number(own, "float")), text(key, "string", text(own, "string"))});
        }
        data.animations.push_back(std::move(made));
    }

    // Keys stand in the order of their times.
    float time(const Ordered& key, float& last) {
        last = std::max(last, number(key, "time"));
        animation->length = std::max(animation->length, last);
        return last;
    }

    template <class F> void readNumbers(Data::Timeline timeline, const Ordered& keys, F values) {
        float last = 0;
        for (auto& key : keys) {
            timeline.times.push_back(time(key, last));
            timeline.curves.push_back(curve(key));
            auto all = values(key);
            timeline.values.insert(timeline.values.end(), all.begin(), all.end());
            if (timeline.values.size() > mostNumbers) fail("too much movement");
        }
        if (!timeline.times.empty()) animation->timelines.push_back(std::move(timeline));
    }

    void readDeform(const Data::Attachment* mesh, const Ordered& keys) {
        if (!mesh) return;
        std::size_t width = mesh->all.size() * 2;
        readNumbers({Data::Timeline::Kind::deform, 0, static_cast<int>(width), mesh}, keys, [&](auto& key) {
            std::vector<float> all(width), given = numbers(at(key, "vertices"));
            float offset = number(key, "offset");
            if (!(offset >= 0) || offset + static_cast<float>(given.size()) > static_cast<float>(width)) {
                fail("a mesh bent beyond its corners");
            }
            std::copy(given.begin(), given.end(), all.begin() + static_cast<int>(offset));
            return all;
        });
    }

    // Some slots move by so many places; the others fill up what is left, in their usual order.
    std::vector<int> order(const Ordered& key) {
        int count = static_cast<int>(data.slots.size());
        std::vector<int> result(data.slots.size(), -1);
        std::vector<bool> moved(data.slots.size());
        for (auto& each : at(key, "offsets")) {
            int slot = find(data.slots, text(each, "slot"), "slot");
            float place = static_cast<float>(slot) + number(each, "offset");
            if (!(place >= 0 && place < static_cast<float>(count)) || moved[slot])
                fail("a wrong drawing order");
            if (result[static_cast<int>(place)] >= 0) fail("two slots at one place");
            result[static_cast<int>(place)] = slot;
            moved[slot] = true;
        }
        int next = 0;
        for (int slot = 0; slot < count; ++slot) {
            if (moved[slot]) continue;
            while (result[next] >= 0) ++next;
            result[next] = slot;
        }
        return result;
    }

    Data& data;
    const SkeletonAtlas& atlas;
    Data::Animation* animation = nullptr;
    std::vector<Link> linked;
    std::map<const Data::Attachment*, std::vector<Point>> shared; // shares of the piece, for linked meshes
};

} // namespace

base::Ref<SkeletonData> SkeletonData::read(const std::string& json, const std::string& atlas,
                                           base::Ref<Image> picture) {
    if (!picture) return nullptr;
    auto data = base::make<SkeletonData>();
    try {
        SkeletonAtlas regions(atlas, {picture->width(), picture->height()});
        Reader(*data, regions).read(Ordered::parse(json));
    } catch (const std::exception& error) {
        base::logOnce(std::string("a skeletal animation can't be read: ") + error.what());
        return nullptr;
    }
    data->picture = std::move(picture);
    return data;
}

const SkeletonData::Attachment* SkeletonData::attachment(const std::string& skin, int slot,
                                                         const std::string& name) const {
    if (name.empty()) return nullptr;
    for (auto& wanted : {skin, std::string("default")}) {
        auto attachments = skins.find(wanted);
        if (attachments == skins.end()) continue;
        auto found = attachments->second.find({slot, name});
        if (found != attachments->second.end()) return found->second.get();
    }
    return nullptr;
}

float SkeletonData::Curve::at(float share) const {
    if (kind == Kind::linear) return share;
    if (kind == Kind::stepped) return 0;
    auto bezier = [](float t, float first, float second) {
        float rest = 1 - t;
        return 3 * rest * rest * t * first + 3 * rest * t * t * second + t * t * t;
    };
    // x grows with t all the way.
    float low = 0, high = 1;
    for (int i = 0; i < 20; ++i) {
        float middle = (low + high) / 2;
        (bezier(middle, x1, x2) < share ? low : high) = middle;
    }
    return bezier(low, y1, y2);
}

} // namespace stage
