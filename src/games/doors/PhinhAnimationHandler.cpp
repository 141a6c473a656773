/*
 * Moves chips between players, doors and the house by a list of flights that one tick advances. A
 * chip comes out of the store of its face, is held in `chips` while it belongs to a door, and goes
 * back to the store when a flight away ends. For a bet that flies in, onBet is called when its
 * chip lands, not when it starts. At the end of a match come moveLosePhinh, moveLosePhinhCuaCai
 * and moveWinPhinh; the last must follow the others, as it empties the doors. Each of them first
 * lands what still flies toward a door.
 */
#include "games/doors/PhinhAnimationHandler.h"
#include "stage/Clip.h"
#include "stage/Stage.h"
#include <cmath>

namespace doors {

using namespace std::chrono_literals;
using stage::Ease;

namespace {

constexpr base::Time stagger = 50ms;
constexpr float shape = 22.0f / 38; // height of a chip by its width
constexpr int madeAtOnce = 50;

int faceOf(double amount) {
    // From the largest down, so the first that fits is taken: 70000 gives 50, and less than 5000
    // gives 1.
    for (int face : {100, 50, 10, 5}) {
        if (amount >= face * 1000.0) return face;
    }
    return 1;
}

base::Time now() { return base::Loop::current().now(); }

} // namespace

Phinh::Phinh(int face)
    : Picture(face == 0 ? stage::Clip::picture("GoldDust")
                        : stage::Clip::picture("StackedChips", "chip-" + std::to_string(face))),
      face(face) {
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
    // A chip from the store still has its last bet, and would count again on landing if it kept
    // it.
    chip->amount = 0;
    float width = placeOf(door).width;
    chip->fit(width, width * shape);
    chip->visible = false;
    return chip;
}

void PhinhAnimationHandler::store(const Ref<Phinh>& chip) {
    chip->visible = false;
    stored[chip->face].push_back(chip);
}

// On top of those that lie there, or beside them, evenly around the middle.
Point PhinhAnimationHandler::spot(const Place& place, int level) const {
    auto nth = static_cast<float>(level);
    Point corner{place.foot.x - place.width / 2, place.foot.y - place.width * shape};
    if (place.spread.x <= 0) return {corner.x, corner.y - nth * place.width * 0.14f};
    // Fixed fractions give each level its own angle and distance, so the same level finds the same
    // spot again; the root spreads chips evenly over the area instead of crowding the middle.
    // Level 0 lies at 0.71 of the spread.
    float turn = nth * 0.7548777f * 6.2831853f, way = std::sqrt(std::fmod(0.5f + nth * 0.5698403f, 1.0f));
    return {corner.x + place.spread.x * way * std::cos(turn),
            corner.y + place.spread.y * way * std::sin(turn)};
}

// Some chips, of which the last one stays and counts. A full pile doesn't grow.
void PhinhAnimationHandler::send(int face, Id user, int door, Point from, base::Time length, double amount) {
    Place place = placeOf(door);
    int level = piles[door]++;
    // With `most` at 8, the ninth chip has level 8: it flies to the top place, level 7, and is
    // hidden there. Spread chips have no such limit.
    bool isFull = place.spread.x <= 0 && level >= place.most;
    Point half{place.width / 2, place.width * shape / 2};
    Point to = spot(place, isFull ? place.most - 1 : level);
    for (int i = 0; i < manner.together; ++i) {
        auto chip = take(face, user, door);
        // An amount of 0 means chips that the house pays: they all stay, to be collected for the
        // winner, but none of them counts as a bet.
        bool isLast = i == manner.together - 1, stays = isLast || manner.staysTogether || amount == 0;
        if (isLast) chip->amount = amount;
        if (stays) chips.push_back(chip);
        flights.push_back({chip, from - half, to, now() + stagger * i, length, Ease::expoOut(),
                           !stays              ? Flight::goes
                           : isLast && !isFull ? Flight::rests
                                               : Flight::hides});
    }
    flying.start();
}

void PhinhAnimationHandler::movePhinh(double amount, int door, Id user) {
    send(faceOf(amount), user, door, homeOf(user), 1s, amount);
}

void PhinhAnimationHandler::addBetCoin(int door, double amount, Id user) {
    Place place = placeOf(door);
    int level = piles[door]++;
    auto chip = take(faceOf(amount), user, door);
    chips.push_back(chip);
    chip->amount = amount;
    chip->visible = place.spread.x > 0 || level < place.most;
    Point at = spot(place, level);
    chip->place(at.x, at.y);
    onBet(door, amount);
}

void PhinhAnimationHandler::returnPhinh(double amount, int door, Id user, Point home) {
    land();
    double left = amount;
    // Goes through the chips in the order of betting. Taking back 3000 from chips of 2000 and 5000
    // sends the first home and leaves 4000 on the second; onBet then gets -3000, or a smaller
    // amount if not so much lay there.
    std::erase_if(chips, [&](auto& each) {
        if (each->userId != user || each->cuocId != door || each->amount <= 0 || left <= 0) return false;
        if (each->amount > left) {
            each->amount -= std::exchange(left, 0);
            return false;
        }
        left -= each->amount;
        collect(each, home, Ease::quadOut());
        return true;
    });
    onBet(door, left - amount);
    flying.start();
}

std::map<Id, double> PhinhAnimationHandler::betsOn(int door) const {
    std::map<Id, double> bets;
    for (auto& each : chips) {
        if (each->cuocId == door && each->amount > 0) bets[each->userId] += each->amount;
    }
    return bets;
}

// --- The end of a match.

void PhinhAnimationHandler::prepare(const std::set<int>& won) {
    wanted.clear();
    for (auto& each : chips) {
        if (won.contains(each->cuocId)) wanted[each->face] += manner.together;
    }
    filling.start();
}

void PhinhAnimationHandler::fill() {
    int made = 0;
    for (auto& [face, count] : wanted) {
        for (auto& store = stored[face]; static_cast<int>(store.size()) < count; ++made) {
            // Leaves with the tick still running, so the next one goes on; a big need is spread
            // over several.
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
    auto later = static_cast<int>(manner.collecting.count());
    base::Time length = 500ms + base::Time(later > 0 ? base::Loop::current().random.below(later) : 0);
    Point from{chip->x, chip->y};
    flights.push_back({chip, from, to, now(), length, ease, Flight::goes});
    if (dustLeft == 0) return;
    --dustLeft;
    auto dust = take(0, chip->userId, chip->cuocId);
    dust->fit(48, 29);
    flights.push_back({dust, from, to, now() + stagger, length, ease, Flight::goes});
}

// Bets that still fly are there now.
void PhinhAnimationHandler::land() {
    for (auto& each : flights) {
        // Backdated by its whole length, a flight is done at the step below, which places its chip
        // and reports the bet. Chips on their way out fly on.
        if (each.end != Flight::goes) each.start = now() - each.length;
    }
    step();
}

void PhinhAnimationHandler::moveLosePhinh(const std::set<int>& won) {
    land();
    dustLeft = manner.dust;
    auto lost = std::ranges::stable_partition(chips, [&](auto& each) { return won.contains(each->cuocId); });
    for (auto& each : lost) collect(each, manner.house, Ease::cubicInOut());
    chips.erase(lost.begin(), lost.end());
    flying.start();
}

void PhinhAnimationHandler::moveLosePhinhCuaCai(const std::set<int>& won) {
    land();
    // A copy, because send appends the paid chips to `chips` and would upset a loop over it.
    auto paid = chips;
    for (auto& each : paid) {
        if (won.contains(each->cuocId)) send(each->face, each->userId, each->cuocId, manner.purse, 500ms, 0);
    }
}

void PhinhAnimationHandler::moveWinPhinh(const std::set<int>& won) {
    land();
    dustLeft = manner.dust;
    for (auto& each : std::exchange(chips, {})) {
        won.contains(each->cuocId) ? collect(each, purseOf(each->userId), Ease::expoOut()) : store(each);
    }
    piles.clear();
    flying.start();
}

void PhinhAnimationHandler::clear() {
    for (auto& each : std::exchange(flights, {})) {
        // The others are in `chips` too and are stored below; storing them here as well would put
        // one chip into the store twice.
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
    // Bets are reported after the loop, and after the tick may have been stopped, so that an onBet
    // that starts a new flight neither changes the list under erase_if nor has its tick stopped.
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
        case Flight::rests: chip.visible = true; break;
        }
        if (each.end != Flight::goes && chip.amount > 0) landed.emplace_back(chip.cuocId, chip.amount);
        return true;
    });
    if (flights.empty()) flying.stop();
    for (auto& [door, amount] : landed) onBet(door, amount);
}

} // namespace doors
