#include "club/DoorClub.h"
#include "club/LiengDealer.h"
#include "club/MauBinhDealer.h"
#include "club/SamLocDealer.h"
#include "club/TienLenDealer.h"
#include "club/U9LaDealer.h"
#include "club/XiToDealer.h"
#include "club/XocDiaClub.h"

namespace club {

std::vector<Game> games() {
    return {
        {.id = 34,
         .neededBets = 10,
         .setup = {{"bc", 1000}, {"to", 30}, {"rules", ""}, {"isolo", false}},
         .makeTable = CardClub::with<MauBinhDealer>()},
        {.id = 40,
         .fewest = 4,
         .setup = {{"bc", 1000}, {"to", 20}, {"rules", "1"}, {"isolo", false}},
         .otherRules = "2", // the first takes all
         .makeTable = CardClub::with<TienLenDealer>()},
        {.id = 41,
         .neededBets = 20,
         .setup = {{"bc", 1000}, {"to", 20}, {"rules", "1,4"}, {"isolo", false}},
         .makeTable = CardClub::with<U9LaDealer>()},
        {.id = 201, .neededBets = 20, .makeTable = CardClub::with<SamLocDealer>()},
        {.id = 42,
         .seats = 5,
         .setup = {{"bc", 1000}, {"to", 20}, {"rules", "1,3"}, {"isolo", false}},
         .otherRules = "1,2,3", // the last card is dealt face down
         .goesOn = true,
         .makeTable = CardClub::with<XiToDealer>()},
        {.id = 200,
         .seats = 6,
         .usual = 6,
         .rest = std::chrono::seconds(16),
         .makeTable = CardClub::with<LiengDealer>()},
        {.id = 48, .seats = 0, .tables = 6, .makeTable = DoorClub::with<TaiXiuDealer>()},
        {.id = 209,
         .seats = 0,
         .tables = 6,
         .isOwnedFirst = true,
         .makeTable = [](Hall& hall, Group& group,
                         Id id) { return std::make_unique<XocDiaClub>(hall, group, id); }},
    };
}

Game gameOf(int id) {
    for (auto& game : games()) {
        if (game.id == id) return game;
    }
    throw std::runtime_error("the club has no game " + std::to_string(id));
}

} // namespace club
