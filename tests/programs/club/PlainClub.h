#pragma once
#include "club/Club.h"

namespace club {

// A club without cards. The company comes and goes, talks and plays along; a match is a few quiet seconds,
// after which coins change hands.
class PlainClub : public Club {
public:
    PlainClub();

private:
    void welcome() override;
    void enterTable(int seat) override;
    void leaveTable() override;
    void beginMatch() override;
    void endMatch();
    // What the company does next; it does something every four seconds.
    void live();

    int moment = 0;
    base::Timer living{std::chrono::seconds(4), this, &PlainClub::live};
    base::Timer match{std::chrono::seconds(6), this, &PlainClub::endMatch, 1};
};

} // namespace club
