#pragma once
#include "club/CardClub.h"
#include "club/Hall.h"

namespace club {

// A hall without cards, to try out everything around a game. At its one table the company comes and goes,
// talks and plays along; a match is a few quiet seconds, after which coins change hands.
class PlainClub : public Hall {
public:
    PlainClub();
};

} // namespace club
