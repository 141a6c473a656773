#include "club/PlainClub.h"

namespace club {

using namespace std::chrono_literals;

namespace {

enum Company : Id { Mai = 2002, Cuc, Dung };

// Everybody has the turn at once, and nobody has anything to do in it.
class PlainDealer : public Dealer {
public:
    using Dealer::Dealer;

    void deal() override {
        table.tell(snapshot(0)["mt"]);
        std::vector<int> everybody;
        for (int number = 1; number <= table.count(); ++number) everybody.push_back(number);
        table.ask(everybody, 6s);
    }
    void take(int, const Json&) override {}
    void playFor(int) override {}
    // The first seat wins the bet of each other one.
    void timeIsUp(int) override {
        Json rows = Json::array();
        for (int number = 1; number <= table.count(); ++number) {
            double gain = number == 1 ? table.bet() * (table.count() - 1) : -table.bet();
            table.pay(number, gain);
            rows.push_back({table.player(number).id(), gain});
        }
        table.end(rows, "");
    }
    Json snapshot(int player) override {
        Json players = Json::array();
        for (int number = 1; number <= table.count(); ++number) players.push_back(table.player(number).id());
        return {{"isp", player > 0}, {"dl", false}, {"mt", {{"cmd", "start"}, {"pl", players}, {"to", 6}}}};
    }
};

class PlainTable : public CardClub {
public:
    PlainTable(Hall& hall, Group& group, Id id)
        : CardClub(hall, group, id, [](CardClub& table) { return std::make_unique<PlainDealer>(table); }) {}

private:
    void entered(Person& person) override {
        CardClub::entered(person);
        if (person.isGuest) {
            moment = 0;
            living.restart();
        }
    }
    // What the company does next; it does something every four seconds.
    void live() {
        if (guests().empty()) return living.stop();
        if (isPlaying()) return;
        Person &mai = *hall.find(Mai), &cuc = *hall.find(Cuc), &dung = *hall.find(Dung);
        switch (moment++ % 6) {
        case 0: return talk(mai, "Chào bạn!");
        case 1: return enter(cuc, freeSeat());
        case 2: return say("ple", {{"uid", cuc.id()}, {"v", "3.swf"}});
        case 3: return enter(dung, freeSeat());
        case 4: return talk(dung, "Mình phải đi rồi");
        case 5: return leave(dung);
        }
    }

    int moment = 0;
    base::Timer living{4s, this, &PlainTable::live};
};

} // namespace

PlainClub::PlainClub()
    : Hall({.id = 0,
            .usual = 2,
            .setup = {{"bc", 500}, {"to", 20}, {"rules", ""}, {"isolo", false}},
            .hostDeals = 0,
            .tables = 0,
            .makeTable = [](Hall& hall, Group& group, Id id) -> std::unique_ptr<Table> {
                return std::make_unique<PlainTable>(hall, group, id);
            }}) {}

} // namespace club
