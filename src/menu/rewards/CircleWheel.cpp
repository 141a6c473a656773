/*
 * Labels a ring of prizes on a wheel and turns it until a given segment rests under the pointer.
 * bindingData() keeps the ring, puts the wheel back to zero and rebuilds the labels;
 * findSpinIndexByRatio() checks an id against that ring before it goes to spin(). One tween drives
 * both the rotation and the clicks, and stop() ends it without the callback. Labels and turn both
 * take their angle from restOf(), so they agree.
 */
#include "menu/rewards/CircleWheel.h"
#include "menu/rewards/DailySpinSound.h"
#include <cmath>
#include <nlohmann/json.hpp>

namespace menu {

using namespace std::chrono_literals;

namespace {

// 22.5 degrees. restOf() therefore gives 12.5 for segment 1, 350 for segment 2 and 35 for segment
// 16.
constexpr float each = 360.0f / CircleWheel::SEGMENTS;
constexpr float first = 12.5f; // so far the first segment stands from the top
constexpr float middle = 112;  // of a label, from that of the wheel
constexpr stage::Color onRed{0xFBE9C4}, onPearl{0x7C1618}, onGold{0x5A1012};

// 1500 is 1.5K, and 1000 is itself.
std::string shortly(double number) {
    if (number <= 1000) return base::text(Json(number));
    return base::text(Json(number / 1000)) + "K";
}

// How far the wheel has turned when that segment is under the pointer.
float restOf(int segment) { return std::fmod(360 - each * static_cast<float>(segment - 1), 360.0f) + first; }

} // namespace

CircleWheel::CircleWheel() {
    auto centred = [this](const char* name, float size) {
        addNew<stage::Clip>(name, name)->place(-size / 2, -size / 2);
    };
    centred("BorderCircle", 500);
    wheel = addNew<stage::Sprite>("wheel");
    wheel->addNew<stage::Clip>("art", "Wheel")->place(-172, -172);
    wheel->addNew<stage::Sprite>("background");
    centred("CirclePin", 440);
    animationContainer = addNew<stage::Sprite>("animationContainer");
    cirlePin = addNew<stage::Sprite>("cirlePin");
    cirlePin->place(-53.5f, -53.5f);
}

void CircleWheel::bindingData(const Json& ring) {
    // A turn still running would go on writing the rotation that is reset below.
    stop();
    rotateRingBonus = ring;
    wheel->rotation = 0;
    wheel->find<stage::Sprite>("background")->removeAll();
    double largest = 0;
    for (auto& entry : ring) largest = std::max(largest, base::number(entry, "Number"));
    for (auto& entry : ring) {
        int id = base::integer(entry, "ID");
        double number = base::number(entry, "Number");
        if (id >= 1 && id <= SEGMENTS && number > 0) label(id, number, largest);
    }
}

// Read from the middle outwards on the right half, and towards it on the left. The largest prizes lie on
// gold.
void CircleWheel::label(int segment, double number, double largest) {
    auto holder =
        wheel->find<stage::Sprite>("background")->addNew<stage::Sprite>("rate" + std::to_string(segment));
    bool isLeft = segment > SEGMENTS / 2, isPrize = number * 2 >= largest;
    // With the wheel at restOf(segment) the holder stands at -90 degrees, so its x axis points
    // straight up to the pointer. On the left half it is turned by 180 more, and the label goes to
    // the negative side to land on the same spot.
    holder->rotation = -90 - restOf(segment) + (isLeft ? 180.0f : 0.0f);
    if (isPrize) {
        auto gold = holder->addNew<stage::Clip>("prize", "WheelPrize");
        gold->rotation = isLeft ? 180 : 0;
        gold->y = isLeft ? 35 : -35;
    }
    auto text = holder->addNew<stage::BitmapText>("txt", stage::BitmapFont::packaged("RateWheelFont"),
                                                  shortly(number), stage::Align::center);
    text->setColor(isPrize ? onGold : segment % 2 ? onPearl : onRed);
    // A text 216 wide is scaled to 0.5; a short one stops at 0.65.
    float scale = std::min(0.65f, 108 / text->width());
    text->scaleX = text->scaleY = scale;
    text->place(isLeft ? -middle : middle, -text->height() / 2);
}

int CircleWheel::findSpinIndexByRatio(int rotationID) const {
    // The id is itself the segment number; it must be in the ring and within 1 to 16, the range
    // that bindingData() labels.
    bool isThere = std::ranges::any_of(rotateRingBonus,
                                       [&](auto& entry) { return base::integer(entry, "ID") == rotationID; });
    return isThere && rotationID >= 1 && rotationID <= SEGMENTS ? rotationID : -1;
}

void CircleWheel::spin(int segment, base::Call<> onRest) {
    constexpr float rounds = 7;
    // From 0 to segment 2 that is 2520 + 350 = 2870 degrees.
    float from = wheel->rotation, way = rounds * 360 + restOf(segment) - from;
    frames = 0;
    turning = stage::tween(0, 1, 5s,
                           {this,
                            [this, from, way](float share) {
                                // The tween is linear and the ease is applied here, so that tick()
                                // gets the plain share of time.
                                wheel->rotation = from + way * stage::Ease()(share);
                                tick(share);
                            }},
                           {.ease = stage::Ease::linear(), .onEnd = {this, [this, segment, onRest] {
                                                                         DailySpinSound::playSound(
                                                                             DailySpinSound::ROTATE_END);
                                                                         // Drops the full turns, so that the next way is
                                                                         // counted from less than 360.
                                                                         wheel->rotation = restOf(segment);
                                                                         onRest();
                                                                     }}});
    turning->play();
}

// It clicks on its way, and more seldom towards its end.
void CircleWheel::tick(float share) {
    constexpr float slow = 3.5f / 5;
    if (++frames % (share < slow ? 2 : 4) == 0) DailySpinSound::playSound(DailySpinSound::ROTATE);
}

void CircleWheel::stop() {
    if (turning) turning->stop();
    turning = nullptr;
}

} // namespace menu
