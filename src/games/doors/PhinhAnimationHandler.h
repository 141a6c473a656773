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

// A chip ("phỉnh") of somebody's bet on a door.
struct Phinh : stage::Picture {
    explicit Phinh(int face);
    const int face;
    Id userId = 0;
    int cuocId = 0;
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
    };
    std::function<Place(int door)> placeOf;
    std::function<Point(Id user)> homeOf;  // where somebody's chips come from, and go to
    std::function<Point(Id user)> purseOf; // where what he has won goes to
    base::Call<int, double> onBet;         // a bet has landed on its door

    void movePhinh(double amount, int door, Id user);
    void addBetCoin(int door, double amount, Id user); // it lies there already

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
        double amount = 0; // of the bet that lands with it
    };
    Ref<Phinh> take(int face, Id user, int door);
    void store(const Ref<Phinh>& chip);
    void send(int face, Id user, int door, Point from, base::Time length, double amount);
    void collect(const Ref<Phinh>& chip, Point to, stage::Ease ease);
    void lay(Phinh& chip);
    void land();
    void fill();
    void step();

    std::vector<Ref<Phinh>> chips;                 // in the order in which they were made
    std::map<int, std::vector<Ref<Phinh>>> stored; // by their faces
    std::map<int, int> wanted;
    std::map<int, int> piles; // how many stand on each door
    std::vector<Flight> flights;
    stage::Tick flying{this, &PhinhAnimationHandler::step};
    stage::Tick filling{this, &PhinhAnimationHandler::fill};
};

} // namespace doors
