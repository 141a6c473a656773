#include "games/doors/PhinhAnimationHandler.h"
#include "stage/Clip.h"
#include "stage/Stage.h"

namespace doors {

using namespace std::chrono_literals;
using stage::Ease;

namespace {

constexpr int NUM_PHINH_MOVE = 6; // chips of a bet, and for each one that the house pays
constexpr base::Time stagger = 50ms;
constexpr Point house{640, -50};
constexpr float shape = 22.0f / 38; // height of a chip by its width
constexpr int madeAtOnce = 200;

int faceOf(double amount) {
    for (int face : {100, 50, 10, 5}) {
        if (amount >= face * 1000.0) return face;
    }
    return 1;
}

base::Time now() { return base::Loop::current().now(); }

} // namespace

Phinh::Phinh(int face)
    : Picture(stage::Clip::picture("StackedChips", "chip-" + std::to_string(face))), face(face) {
    touchable = false;
}

Ref<Phinh> PhinhAnimationHandler::take(int face, Id user, int door) {
    auto& store = stored[face];
    Ref<Phinh> chip;
    if (store.empty()) {
        chip = stage::make<Phinh>(face);
        add(chip);
    } else {
        chip = std::move(store.back());
        store.pop_back();
    }
    chip->userId = user;
    chip->cuocId = door;
    float width = placeOf(door).width;
    chip->fit(width, width * shape);
    chip->visible = false;
    return chip;
}

void PhinhAnimationHandler::store(const Ref<Phinh>& chip) {
    chip->visible = false;
    stored[chip->face].push_back(chip);
}

// On top of those that lie there; a full pile doesn't grow.
void PhinhAnimationHandler::lay(Phinh& chip) {
    Place place = placeOf(chip.cuocId);
    int& height = piles[chip.cuocId];
    chip.visible = height < place.most;
    float level = chip.visible ? static_cast<float>(height++) : 0;
    chip.place(place.foot.x - place.width / 2,
               place.foot.y - place.width * shape - level * place.width * 0.14f);
}

// Some chips, of which the last one stays and counts.
void PhinhAnimationHandler::send(int face, Id user, int door, Point from, base::Time length, double amount) {
    Place place = placeOf(door);
    Point half{place.width / 2, place.width * shape / 2};
    Point to{place.foot.x - half.x, place.foot.y - 2 * half.y};
    for (int i = 0; i < NUM_PHINH_MOVE; ++i) {
        auto chip = take(face, user, door);
        chips.push_back(chip);
        bool isLast = i == NUM_PHINH_MOVE - 1;
        flights.push_back({chip, from - half, to, now() + stagger * i, length, Ease::expoOut(),
                           isLast ? Flight::rests : Flight::hides, isLast ? amount : 0});
    }
    flying.start();
}

void PhinhAnimationHandler::movePhinh(double amount, int door, Id user) {
    send(faceOf(amount), user, door, homeOf(user), 1s, amount);
}

void PhinhAnimationHandler::addBetCoin(int door, double amount, Id user) {
    auto chip = take(faceOf(amount), user, door);
    chips.push_back(chip);
    lay(*chip);
    onBet(door, amount);
}

// --- The end of a match.

void PhinhAnimationHandler::prepare(const std::set<int>& won) {
    wanted.clear();
    for (auto& each : chips) {
        if (won.contains(each->cuocId)) wanted[each->face] += NUM_PHINH_MOVE;
    }
    filling.start();
}

void PhinhAnimationHandler::fill() {
    int made = 0;
    for (auto& [face, count] : wanted) {
        for (auto& store = stored[face]; static_cast<int>(store.size()) < count; ++made) {
            if (made == madeAtOnce) return;
            auto chip = stage::make<Phinh>(face);
            chip->visible = false;
            add(chip);
            store.push_back(chip);
        }
    }
    filling.stop();
}

void PhinhAnimationHandler::collect(const Ref<Phinh>& chip, Point to, Ease ease) {
    chip->visible = true; // from where it lies, or where its flight has ended
    base::Time length = 500ms + base::Time(base::Loop::current().random.below(1'000'000));
    flights.push_back({chip, {chip->x, chip->y}, to, now(), length, ease, Flight::goes});
}

// Bets that still fly are there now.
void PhinhAnimationHandler::land() {
    for (auto& each : flights) {
        if (each.end != Flight::goes) each.start = now() - each.length;
    }
    step();
}

void PhinhAnimationHandler::moveLosePhinh(const std::set<int>& won) {
    land();
    auto lost = std::ranges::stable_partition(chips, [&](auto& each) { return won.contains(each->cuocId); });
    for (auto& each : lost) collect(each, house, Ease::cubicInOut());
    chips.erase(lost.begin(), lost.end());
    flying.start();
}

void PhinhAnimationHandler::moveLosePhinhCuaCai(const std::set<int>& won) {
    land();
    auto paid = chips;
    for (auto& each : paid) {
        if (won.contains(each->cuocId)) send(each->face, each->userId, each->cuocId, {640, 0}, 500ms, 0);
    }
}

void PhinhAnimationHandler::moveWinPhinh(const std::set<int>& won) {
    land();
    for (auto& each : std::exchange(chips, {})) {
        won.contains(each->cuocId) ? collect(each, purseOf(each->userId), Ease::expoOut()) : store(each);
    }
    piles.clear();
    flying.start();
}

void PhinhAnimationHandler::clear() {
    for (auto& each : std::exchange(flights, {})) {
        if (each.end == Flight::goes) store(each.chip);
    }
    for (auto& each : std::exchange(chips, {})) store(each);
    piles.clear();
    flying.stop();
    filling.stop();
}

// --- Every frame.

void PhinhAnimationHandler::step() {
    base::Time time = now();
    std::vector<std::pair<int, double>> landed;
    std::erase_if(flights, [&](Flight& each) {
        if (time < each.start) return false;
        auto& chip = *each.chip;
        float share =
            static_cast<float>((time - each.start).count()) / static_cast<float>(each.length.count());
        if (share < 1) {
            float way = each.ease(share);
            chip.visible = true;
            chip.place(each.from.x + (each.to.x - each.from.x) * way,
                       each.from.y + (each.to.y - each.from.y) * way);
            return false;
        }
        chip.place(each.to.x, each.to.y);
        switch (each.end) {
        case Flight::hides: chip.visible = false; break;
        case Flight::goes: store(each.chip); break;
        case Flight::rests:
            lay(chip);
            if (each.amount > 0) landed.emplace_back(chip.cuocId, each.amount);
        }
        return true;
    });
    if (flights.empty()) flying.stop();
    for (auto& [door, amount] : landed) onBet(door, amount);
}

} // namespace doors
