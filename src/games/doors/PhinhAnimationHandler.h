#pragma once
#include "base/Loop.h"
#include "net/User.h"
#include "stage/Ease.h"
#include "stage/Picture.h"
#include "stage/Tick.h"
#include "ui/ZVSprite.h"
#include <set>

namespace doors {

using net::Id;
using stage::Point;
using stage::Ref;

// A chip ("phỉnh") of somebody's bet on a door. With the face 0 it is gold dust.
struct Phinh : stage::Picture {
    explicit Phinh(int face);
    const int face;
    Id userId = 0;
    int cuocId = 0;
    double amount = 0; // the bet that it stands for; 0 for those that fly along
};

// All chips of a match and their ways: from a player to a door, and at the end to the house, from it, and to
// the winners. Thousands may fly at once, so they come out of a store, and one loop moves them all.
class PhinhAnimationHandler : public ui::ZVSprite {
public:
    // Where the chips of a door lie, how wide one is there, and how many stand on each other.
    struct Place {
        Point foot;
        float width = 26;
        int most = 8;
        Point spread{}; // instead of on each other they lie around the foot, up to so far away
    };
    // How a game moves them.
    struct Manner {
        int together = 6;                     // chips of a bet, and for each one that the house pays
        bool staysTogether = true;            // all chips of a bet are paid, not only the one that counts
        Point house{640, -50}, purse{640, 0}; // what is lost goes there, and what is paid comes from here
        base::Time collecting =
            std::chrono::seconds(1); // the chips take up to that much longer than the first ones
        int dust = 0;                // how many of the chips that leave the doors at once trail gold dust
    };
    PhinhAnimationHandler() : PhinhAnimationHandler(Manner{}) {}
    explicit PhinhAnimationHandler(const Manner& manner) : manner(manner) {}
    std::function<Place(int door)> placeOf;
    std::function<Point(Id user)> homeOf;  // where somebody's chips come from, and go to
    std::function<Point(Id user)> purseOf; // where what he has won goes to
    base::Call<int, double> onBet;         // a bet has landed on its door

    void movePhinh(double amount, int door, Id user);
    void addBetCoin(int door, double amount, Id user);              // it lies there already
    void returnPhinh(double amount, int door, Id user, Point home); // he has taken back what he bet there
    std::map<Id, double> betsOn(int door) const;                    // of each, also what still flies there

    // Of a match that is over; `won` are the doors that pay. Chips for them are best made ready ahead.
    void prepare(const std::set<int>& won);
    void moveLosePhinh(const std::set<int>& won);       // the house takes the others
    void moveLosePhinhCuaCai(const std::set<int>& won); // it pays
    void moveWinPhinh(const std::set<int>& won);        // the winners collect
    void clear();

private:
    struct Flight {
        Ref<Phinh> chip;
        Point from, to;
        base::Time start, length;
        stage::Ease ease;
        enum End { rests, hides, goes } end;
    };
    Ref<Phinh> take(int face, Id user, int door);
    void store(const Ref<Phinh>& chip);
    void send(int face, Id user, int door, Point from, base::Time length, double amount);
    Point spot(const Place& place, int level) const;
    void collect(const Ref<Phinh>& chip, Point to, stage::Ease ease);
    void land();
    void fill();
    void step();

    const Manner manner;
    std::vector<Ref<Phinh>> chips;                 // in the order in which they were made
    std::map<int, std::vector<Ref<Phinh>>> stored; // by their faces
    std::map<int, int> wanted;
    int dustLeft = 0;
    std::map<int, int> piles; // how many lie on each door, or fly there
    std::vector<Flight> flights;
    stage::Tick flying{this, &PhinhAnimationHandler::step};
    stage::Tick filling{this, &PhinhAnimationHandler::fill};
};

} // namespace doors
