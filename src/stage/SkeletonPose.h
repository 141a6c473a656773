#pragma once
#include "stage/SkeletonData.h"

namespace stage {

// How a skeleton stands at one moment: first each bone and slot by itself, then, after settle(), where all of
// it is.
class SkeletonPose {
public:
    // As the skeleton was built, dressed in that skin.
    SkeletonPose(const SkeletonData& data, std::string skin);

    // Moves it from there to where the animation has it at that time.
    void apply(const SkeletonData::Animation& animation, float time);
    // Goes back towards another pose: 1 is all the way.
    void fadeTo(const SkeletonPose& other, float share);
    // Lets the chains reach for their targets and puts all bones in their places.
    void settle();

    const std::vector<int>& order() const { return order_; }
    const SkeletonData::Attachment* attachment(int slot) const { return slots[slot].attachment; }
    SkeletonData::Tint tint(int slot) const;
    // The corners of what a slot shows, with y pointing down.
    std::vector<Point> corners(int slot) const;
    const Matrix& bone(int index) const { return world[index]; }

private:
    using Data = SkeletonData;
    struct Slot {
        Data::Tint tint;
        const Data::Attachment* attachment = nullptr;
        std::vector<float> bent; // added to the places of the corners; empty: nothing
    };

    void apply(const Data::Timeline& timeline, float time);
    void place();
    void reach(const Data::Ik& ik);
    void reachWithOne(const Data::Ik& ik, Point target);
    void reachWithTwo(const Data::Ik& ik, Point target);

    const Data* data;
    std::string skin;
    std::vector<Data::Bone> bones;
    std::vector<Slot> slots;
    std::vector<Data::Ik> iks;
    std::vector<int> order_;
    std::vector<Matrix> world;
};

} // namespace stage
