#pragma once
#include "stage/Geometry.h"

namespace stage {

// What is done to the finished look of a node and all inside it. Sizes are in units.
struct Effects {
    Color tint;     // multiplied with every colour
    float blur = 0; // radius
    float glow = 0; // radius; 0: none
    Color glowColor;
    float glowStrength = 1;
    float shadow = 0; // blur of the shadow
    float shadowDown = 0;
    Color shadowColor{0x02060C, 0}; // with alpha 0 there is none
    // Whenever the node is shown or hidden, what is seen of it follows within a moment. For everything else
    // it is there, or gone, at once.
    bool fadesInAndOut = false;
    bool operator==(const Effects&) const = default;

    // A tint alone is drawn on the way.
    bool needLayer() const { return blur > 0 || glow > 0 || shadowColor.alpha > 0; }
    // How far they go beyond the node.
    float reach() const {
        return needLayer() ? std::max({blur, glow, shadow + std::abs(shadowDown)}) * 1.5f + 2 : 0;
    }
};

} // namespace stage
