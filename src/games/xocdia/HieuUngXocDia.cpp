#include "games/xocdia/HieuUngXocDia.h"
#include "games/xocdia/CompoBetBoard.h"
#include "games/xocdia/rules/GameConstants.h"
#include "stage/Stage.h"

namespace xocdia {

using namespace std::chrono_literals;
using stage::Ease;

namespace {

constexpr stage::Point bowlHome{-62, -62};
// The plate is drawn as it stands open. Covered it is seen from the side, a little lower.
constexpr float flat = 34.0f / 52, lower = 22;

// Where each coin may lie, and how far from there.
struct Spot {
    float x, y, mayX, mayY;
};
constexpr Spot spots[]{{-25, -17, 4, 4}, {23, -19, 4, 4}, {-20, 12, 4, 3}, {27, 11, 4, 3}};

} // namespace

HieuUngXocDia::HieuUngXocDia() {
    huXoc->touchable = huXoc->childrenTouchable = false;
    plate->addNew<stage::Clip>("Dia", "Dia")->place(-80, -52);
    coins = plate->addNew<stage::Sprite>("coins");
    reset();
}

void HieuUngXocDia::setPlace(stage::Point place, float large) {
    middle = place;
    size = large;
    reset();
}

void HieuUngXocDia::tip(float share) {
    plate->scaleY = flat + (1 - flat) * share;
    plate->y = lower * (1 - share);
}

void HieuUngXocDia::reset() {
    for (auto& each : {moving, waiting}) {
        if (each) each->stop();
    }
    cancelEffect();
    veil->visible = false;
    coins->removeAll();
    huXoc->place(middle.x, middle.y);
    huXoc->scaleX = huXoc->scaleY = size;
    tip(0);
    bowl->place(bowlHome.x, bowlHome.y);
    bowl->visible = true;
}

bool HieuUngXocDia::isCovered() const { return bowl->y == bowlHome.y; }

void HieuUngXocDia::cancelEffect() {
    if (sound) stage::Stage::current().speaker.stop(std::exchange(sound, 0));
}

// The sound is that of one shake.
void HieuUngXocDia::ring(int times) {
    sound = 0;
    if (times > 0)
        sound = stage::Stage::current().speaker.play("plate", {this, [this, times] { ring(times - 1); }});
}

void HieuUngXocDia::shake() {
    reset();
    ring(5);
    float large = 1.2f * size;
    std::vector<Ref<stage::Motion>> steps{stage::tween(huXoc, 600ms, {.scaleX = large, .scaleY = large})};
    float side = -1;
    for (auto [moves, way] : {std::pair{10, 18.0f}, {6, 12.0f}, {19, 6.0f}}) {
        for (int i = 0; i < moves; ++i, side = -side)
            steps.push_back(stage::tween(huXoc, 40ms, {.x = middle.x + side * way * size}));
    }
    steps.push_back(stage::tween(huXoc, 20ms, {.x = middle.x}));
    steps.push_back(stage::tween(huXoc, 600ms, {.scaleX = size, .scaleY = size}));
    moving = stage::sequence(steps);
    moving->play();
}

void HieuUngXocDia::showResult(int redFaces) {
    reset();
    drawCoins(redFaces);
    veil->visible = true;
    stage::Stage::current().speaker.play("lift");
    moving = stage::together({stage::tween(bowl, 700ms, {.y = bowlHome.y - 400}, {.ease = Ease::cubicIn()}),
                              stage::tween(0, 1, 700ms, {this, &HieuUngXocDia::tip})});
    moving->play();
    waiting = stage::step(2500ms, {this, [this] {
                                       veil->visible = bowl->visible = false;
                                       onFinish();
                                   }});
    waiting->play();
}

// The red ones take the first spots.
void HieuUngXocDia::drawCoins(int redFaces) {
    auto& random = base::Loop::current().random;
    auto stray = [&](float most) { return most * static_cast<float>(2 * random.unit() - 1); };
    int drawn = 0;
    for (auto& spot : spots)
        coin(*coins, "flat", drawn++ < redFaces, 43, {spot.x + stray(spot.mayX), spot.y + stray(spot.mayY)});
}

} // namespace xocdia
