/*
 * Turns the order in which players finish or lose into money factors and card counts. Finishers
 * fill the places from the top and losers from the bottom, each place noting what its player owes
 * and which rank collects it. Special losses are gathered on one payer if there is one, whether he
 * is placed before or after the others. updateResult() comes last: it passes the debts to their
 * collectors and writes each player's result.
 */
#include "games/tienlen/offline/TLMNResultCaculator.h"

namespace tienlen::offline {

namespace {

constexpr int win13Factor = 4, win3BichFactor = 3;

} // namespace

PaidCards TLMNResultCaculator::checkCardLeft(const Cards& hand) {
    PaidCards left;
    for (int card : hand) {
        if (Rule::getCardValue(card) == 2)
            ++(Rule::getCardStyle(card) >= Rule::RO ? left.haiDo : left.haiDen);
    }
    auto ranks = cards::countRanks(hand);
    // The 2s are left out, as they were counted one by one above: all four are worth 1+1+2+2 = 6
    // bets.
    left.tuQui = static_cast<int>(std::count(ranks.begin(), ranks.end() - 1, 4));
    // Counts 0 or 1, however long the run is.
    left.baDoi = !Rule::get3DoiThong(hand, false).empty();
    left.bonDoi = !Rule::get4DoiThong(hand, false).empty();
    return left;
}

int TLMNResultCaculator::winFactor(int playing, int rank) {
    // One row for 2, 3 and 4 players, and each row adds up to 0. Third of four is row 2, column 2:
    // -1.
    constexpr int factors[][players] = {{2, -2, 0, 0}, {3, -1, -2, 0}, {2, 1, -1, -2}};
    return playing >= 2 && rank <= playing ? factors[playing - 2][rank - 1] : 0;
}

int TLMNResultCaculator::winRank(int playing, int rank) {
    // The rank that collects the loss, 0 for none: with four players the third pays the second and
    // the last pays the first.
    constexpr int collectors[][players] = {{0, 1, 0, 0}, {0, 1, 1, 0}, {0, 0, 2, 1}};
    return playing >= 2 && rank <= playing ? collectors[playing - 2][rank - 1] : 0;
}

void TLMNResultCaculator::userFinish(TLMNUser& user) {
    int rank = nextAbove++;
    // Only a loss is noted. The first of four would have +2, but gets 0 here and receives it from
    // the last player in updateResult().
    places[rank - 1] =
        Place{&user, Loss::none, std::min(0, winFactor(playing, rank)), winRank(playing, rank)};
}

void TLMNResultCaculator::placeBelow(Place place) { places[nextBelow-- - 1] = place; }

void TLMNResultCaculator::userLoose(TLMNUser& user, bool normal) {
    Place place{&user, Loss::none, winFactor(playing, nextBelow), winRank(playing, nextBelow)};
    if (normal) {
        place.loss = Loss::normal;
        // The player one rank above collects for the cards left, even where the factor goes to
        // somebody else.
        place.cardsCollector = nextBelow - 1;
        place.left = -checkCardLeft(user.cards);
    }
    placeBelow(place);
}

TLMNResultCaculator::Place TLMNResultCaculator::loser(TLMNUser& user, Loss loss, int factor) const {
    // Both the factor and the cards go to rank 1.
    return {&user, loss, -factor, 1, 1, -checkCardLeft(user.cards)};
}

TLMNResultCaculator::Place* TLMNResultCaculator::find(Loss loss) {
    for (auto& place : places) {
        if (place && place->loss == loss) return &*place;
    }
    return nullptr;
}

void TLMNResultCaculator::placeLoser(TLMNUser& user, Loss loss, int factor, Loss payer) {
    Place place = loser(user, loss, factor);
    // With a payer already placed, the debt moves to him and this player keeps an empty place that
    // only fixes his rank.
    if (Place* pays = find(payer)) {
        pays->factor += place.factor;
        pays->left += place.left;
        place = {&user};
    }
    placeBelow(place);
}

void TLMNResultCaculator::placePayer(TLMNUser& user, Loss loss, int factor, Loss of) {
    placeBelow(loser(user, loss, factor));
    // The payer has to be placed first, or find() would have nothing to return.
    takeOver(*find(loss), of);
}

void TLMNResultCaculator::takeOver(Place& payer, Loss of) {
    // Ends because each debtor found is replaced by a place without that loss.
    while (Place* owes = find(of)) {
        payer.factor += owes->factor;
        payer.left += owes->left;
        *owes = {owes->user};
    }
}

void TLMNResultCaculator::userLoose13La(TLMNUser& user) {
    // With a count of 4, a player put in place 4 leaves playing as it is, and one put in place 3
    // lowers it, so the remaining ranks use a shorter row of factors.
    if (nextBelow != count) --playing;
    placeLoser(user, Loss::cards13, win13Factor, Loss::payer13);
}

void TLMNResultCaculator::userFinishDenTrang(TLMNUser& user) {
    if (nextBelow != count) --playing;
    placePayer(user, Loss::payer13, win13Factor, Loss::cards13);
}

void TLMNResultCaculator::userFinish3Bich(TLMNUser& user) {
    // He is first with cards still in his hand. No rank collects from him, but what he holds is
    // charged to him unless a payer takes it over.
    places[0] = Place{&user, Loss::win3Bich, 0, 0, 0, -checkCardLeft(user.cards)};
    ++nextAbove;
}

void TLMNResultCaculator::userLoose3Bich(TLMNUser& user) {
    placeLoser(user, Loss::bich3, win3BichFactor, Loss::payer3Bich);
}

void TLMNResultCaculator::userFinishDen3Bich(TLMNUser& user) {
    placePayer(user, Loss::payer3Bich, win3BichFactor, Loss::bich3);
    // He pays even for what the winner still holds.
    Place &payer = *find(Loss::payer3Bich), &winner = *find(Loss::win3Bich);
    // Emptied in the same step, so that these cards are charged once.
    payer.left += std::exchange(winner.left, {});
}

void TLMNResultCaculator::userLoose3Bich13La(TLMNUser& user) {
    placeLoser(user, Loss::cards13Bich3, win3BichFactor + win13Factor, Loss::payer3Bich13);
}

void TLMNResultCaculator::userFinishDen3Bich13La(TLMNUser& user) {
    placePayer(user, Loss::payer3Bich13, win3BichFactor + win13Factor, Loss::cards13Bich3);
}

int TLMNResultCaculator::howMany(std::initializer_list<Loss> losses) const {
    return static_cast<int>(std::count_if(places.begin(), places.end(), [&](auto& place) {
        return place && std::find(losses.begin(), losses.end(), place->loss) != losses.end();
    }));
}

void TLMNResultCaculator::updateResult() {
    // How many the winner's two special counts stand for; a payer's is the number of players he pays for.
    int bich = howMany({Loss::bich3, Loss::cards13Bich3}),
        thirteen = howMany({Loss::cards13, Loss::cards13Bich3});
    // The payer's own share is included: with two others taken over he has -3-3-3 = -9, which
    // gives 3.
    if (Place* payer = find(Loss::payer3Bich)) bich = -payer->factor / win3BichFactor;
    if (Place* payer = find(Loss::payer13)) thirteen = -payer->factor / win13Factor;
    if (Place* payer = find(Loss::payer3Bich13)) {
        bich = thirteen = -payer->factor / (win3BichFactor + win13Factor);
    }

    // Debts are read from places and booked in the copy, so what a player collects never changes
    // what he owes. Four players with 0, 0, -1 and -2 end at 2, 1, -1 and -2.
    auto paid = places;
    for (auto& place : places) {
        if (!place) continue;
        auto at = [&](int rank) { return rank > 0 ? &paid[rank - 1] : nullptr; };
        if (auto* collector = at(place->collector); collector && *collector)
            (*collector)->factor -= place->factor;
        if (auto* collector = at(place->cardsCollector); collector && *collector)
            (*collector)->left += -place->left;
    }

    for (int rank = 1; rank <= players; ++rank) {
        auto& place = paid[rank - 1];
        if (!place) continue;
        PlayerResult& result = place->user->result;
        if (rank == 1) {
            // The winner gets the counts as gains; the cases below set the matching losses, -1 for
            // a single loser and the whole count for a payer.
            result.win13 = thirteen;
            result.baBich = bich;
        }
        switch (place->loss) {
        case Loss::cards13: result.win13 = -1; break;
        case Loss::bich3: result.baBich = -1; break;
        case Loss::payer13: result.win13 = -thirteen; break;
        case Loss::payer3Bich: result.baBich = -bich; break;
        case Loss::cards13Bich3: result.baBich = result.win13 = -1; break;
        case Loss::payer3Bich13: result.baBich = result.win13 = -bich; break;
        default: break;
        }
        // A factor of -2 with one black 2 left makes -3.
        result.moneyWinFactor += place->factor + place->left.value();
        result.winRank = rank;
        result += place->left;
    }
}

} // namespace tienlen::offline
