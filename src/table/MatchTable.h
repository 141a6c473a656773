#pragma once
#include "table/IGame.h"
#include "table/Match.h"
#include "table/Screens.h"

namespace table {

// A game whose matches are played by a class of their own, a Played: the base of every table of the club.
template <class Played> class MatchTable : public IGame {
public:
    explicit MatchTable(IHost& host) : host(host) {}

    void playMove(const Json& data) override { match->playMove(data); }
    void processGameDataForViewer(const Json& data) override { match->processGameDataForViewer(data); }

    IHost& host;

protected:
    // The game makes its match in its constructor.
    template <class Own, class Table> Own& play(Table& table) {
        auto made = std::make_unique<Own>(table);
        Own& played = *made;
        match = std::move(made);
        return played;
    }

    std::unique_ptr<Played> match;
};

} // namespace table
