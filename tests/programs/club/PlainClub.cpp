#include "club/PlainClub.h"

namespace club {

namespace {
enum Company : Club::Id { Mai = 2002, Cuc, Dung, Giang };
}

PlainClub::PlainClub()
    : Club({{Mai, "Mai", 90000}, {Cuc, "Cúc", 1250000}, {Dung, "Dũng", 34000}, {Giang, "Giang", 7700000}},
           {{"bc", 500}, {"to", 20}, {"rules", ""}, {"isolo", false}}) {}

void PlainClub::welcome() {
    come(*find(Mai), 2);
    invite(*find(Mai));
}

void PlainClub::enterTable(int seat) {
    Club::enterTable(seat);
    moment = 0;
    living.restart();
}

void PlainClub::leaveTable() {
    match.stop();
    living.stop();
    Club::leaveTable();
}

void PlainClub::live() {
    if (match.isRunning()) return;
    switch (moment++ % 6) {
    case 0: return talk(*find(Mai), "Chào bạn!");
    case 1: return come(*find(Cuc), freeSeat());
    case 2: return say("ple", {{"uid", Cuc}, {"v", "3.swf"}});
    case 3: return come(*find(Dung), freeSeat());
    case 4: return talk(*find(Dung), "Mình phải đi rồi");
    case 5: return go(*find(Dung));
    }
}

void PlainClub::beginMatch() {
    Json players = Json::array();
    for (auto each : seated()) players.push_back(each->id);
    say("pm", {{"cmd", "start"}, {"pl", players}, {"to", 6}});
    match.restart();
}

// The first seat wins the bet of each other one.
void PlainClub::endMatch() {
    auto players = seated();
    Json rows = Json::array();
    double bet = base::number(setup, "bc");
    for (auto each : players) {
        double gain = each == players[0] ? bet * static_cast<double>(players.size() - 1) : -bet;
        each->coin += gain;
        rows.push_back({each->id, gain});
    }
    say("em", {{"suc", true}, {"rd", rows}, {"rmi", ""}, {"du", guestId}});
    for (auto each : players) showCoin(*each);
}

} // namespace club
