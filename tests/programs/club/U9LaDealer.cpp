/*
 * Runs a Phỏm match on a board that holds hands, melds and the turn. take, playFor and playPlainly
 * lead to the same move methods, which check a move, change the board, tell the table and pass the
 * turn on. A turn goes from EAT_OR_GET to DOWN_CARD; from the fourth discard on it continues with
 * HA_PHOM and perhaps GUI_NOI. The last discard or a U leads to finish, which pays and ends the
 * match. Eaten cards are paid at once, while won gathers what the finish pays.
 */
#include "club/U9LaDealer.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/U9LaBot.h"
#include "games/phom/rules/GetterFunctionsHandler.h"
#include "games/phom/rules/HandSelection.h"

namespace club {

using Command = phom::U9LaCommand;
using Keys = phom::U9LaJSONKeys;
using Action = phom::U9LaConstants;
using Rule = phom::U9LaRule;
using Finder = phom::GetterFunctionsHandler;
using phom::Phom, phom::PhomGuiNoi;

namespace {

// Whoever goes first gets one card beyond the nine, and so begins with a discard. With four cards
// discarded, a player must lay his melds down.
constexpr std::size_t handSize = 9, discardsEach = 4;
// These are numbers of bets: for a card eaten after its owner's fourth discard, for ending without
// a meld, and from each loser to whoever wins by a U.
constexpr int forChot = 4, forNoMeld = 4, forU = 5;

// Works on a sorted copy, so callers may pass the cards in any order. The length is checked here
// only for cards of one rank; for runs it is left to IsDAY.
bool isMeld(const cards::Cards& cards) {
    auto sorted = cards::sortedDown(cards);
    return Rule::IsDAY(sorted) || (cards.size() >= 3 && cards::isKind(sorted, 0, sorted.size()));
}

} // namespace

// --- What everybody is told.

Json U9LaDealer::meld(const Phom& phom, bool isHidden) const {
    // The eaten card was seen by the whole table, so it stays open in a hidden meld while the
    // others turn into card backs. This is a copy, and the board keeps the real cards.
    Cards cards = phom.listCards;
    if (isHidden)
        std::ranges::replace_if(
            cards, [&](int card) { return card != phom.cardAnId; }, cards::back);
    return {{"id", phom.id}, {"eac", phom.cardAnId}, {"pn", phom.playerNo}, {"lc", cards}, {"il", false}};
}

// Until the owner has laid down, his melds are hidden from everyone but himself. Receiver 0
// matches no number and counts as a stranger.
Json U9LaDealer::melds(const User& owner, int receiver) const {
    Json all = Json::array();
    for (auto& phom : owner.listPhoms)
        all.push_back(meld(phom, !owner.IsHaPhom && owner.playerNo != receiver));
    return all;
}

Json U9LaDealer::players(int receiver) {
    Json all = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        Json entry{{Keys::USER_ID, player.id()}, {Keys::PLAYER_NO, number}, {Keys::POSITION, player.seat}};
        // A number for which the board has no user gets just the id, number and seat.
        if (auto own = board.getUserByPlayerNo(number)) {
            entry.update({{Keys::USER_LEAVE, player.hasLeft},
                          {Keys::IS_DOWNED, own->IsHaPhom},
                          {Keys::CARDS_REMAIN, number == receiver || isForeign
                                                   ? own->listCardPlay
                                                   : Cards(own->listCardPlay.size(), cards::back)},
                          {Keys::PHOM_LIST, melds(*own, receiver)},
                          {Keys::CARDS_DOWN, own->listCardsDown}});
        }
        all.push_back(entry);
    }
    return all;
}

Json U9LaDealer::snapshot(int player) {
    Json match{
        {Keys::UPDATE_PLAYER_INFO, players(player)},         {Keys::REMAIN_CARDS_FOR_TAKING, deck.size()},
        {Keys::IS_NGUOI_CHOT_HA, board.userCurrentKeepStar}, {Keys::NEXT_ACTION, board.nextAction},
        {Keys::CURRENT_PLAYER, board.currentPlayer},         {Keys::LAST_CARD, board.previousCard},
        {Keys::PREVIOUS_PLAYER, board.previousPlayer},       {Keys::START_TIME, startTime()}};
    // What he could do now is worked out only for a player. Someone who looks on has no hand, and
    // user numbers begin at 1.
    if (player > 0) {
        Json layOffs = Json::array();
        for (auto& each : canLayOff(player)) layOffs.push_back(each.getJSONObject());
        match.update({{Keys::LIST_PHOM_GUI_NOI, layOffs},
                      {Keys::LIST_PHOM_CAN_DOWN, canLayDown(player)},
                      {Keys::HAVE_U, board.currentPlayer == player && board.haveU}});
    }
    Json all{{Keys::IS_PLAYER, player > 0}, {Keys::DEALER, false}, {Keys::MATCH_DATA, match}};
    if (!lastResult.is_null() && hasHabit("the last result comes with the next match"))
        all["DataResult"] = lastResult;
    return all;
}

Json U9LaDealer::snapshotAtRest(bool mayDeal) {
    Json rest = Dealer::snapshotAtRest(mayDeal);
    // deal doesn't clear the last result, so it is null only until the first match has finished.
    if (!lastResult.is_null()) rest["DataResult"] = lastResult;
    return rest;
}

// The club plays on for him.
void U9LaDealer::playerLeft(int player) {
    // Only an announcement: the board, the turn and his cards stay as they are.
    table.tell({{Keys::COMMAND, Command::USER_LEAVE},
                {Keys::PLAYER_NO, player},
                {Keys::NEXT_PLAYER, isForeign ? board.currentPlayer : 0},
                {Keys::NEXT_ACTION, board.nextAction},
                {Keys::CURRENT_USER_KEEP_STAR, board.userCurrentKeepStar}});
}

// --- The deal.

void U9LaDealer::deal() {
    board.resetBoard();
    board.updatePlayerInfo(players(0));
    deck = cards::shuffledDeck(base::Loop::current().random);
    order.clear();
    won.assign(static_cast<std::size_t>(table.count()), 0);
    eats.assign(won.size(), {});
    lastMeld = 0;
    // The winner of the last match goes first. Fewer may sit here now, so his number is capped: a
    // winner 4 at a table of three becomes 3.
    int first = std::min(winner, table.count());
    for (int number = 1; number <= table.count(); ++number) {
        auto size = static_cast<long>(handSize + (number == first ? 1 : 0));
        // Hands come off the end of the deck, and the same cards are erased right after, so no
        // card is dealt twice. Draws later go on from that end.
        user(number).listCardPlay.assign(deck.end() - size, deck.end());
        deck.erase(deck.end() - size, deck.end());
    }
    // Such a hand is rare, but a club settles it without a word from its player: a foreign one soon has one.
    int decided = isForeign && ++deals % 5 == 0 ? after(first) : 0;
    // The swap must come before the U is looked for and before anyone hears his cards, since it
    // can change every hand.
    if (decided) dealHandWithoutPairs(decided);
    board.userCurrentKeepStar = first;
    // One spare is allowed because the first player still has a card to discard: of his ten, nine
    // must fit in melds.
    board.haveU = U9LaBot::split(user(first).listCardPlay, 1).has_value();
    // Where this is false, receiver 0 gets no deal message. The watchers are shown the match at
    // the very end instead, when the turn has been given.
    bool isForAll = !hasHabit("who looks on sees a match as it stands");
    table.tell([&](int receiver) -> Json {
        if (receiver == 0 && !isForAll) return nullptr;
        Json records = Json::array();
        for (int number = 1; number <= table.count(); ++number)
            records.push_back({{Keys::USER_ID, table.player(number).id()},
                               {Keys::PLAYER_NO, number},
                               {Keys::POSITION, table.player(number).seat}});
        return {{Keys::COMMAND, Command::RAND_CARD},
                {Keys::UPDATE_PLAYER_INFO, records},
                {Keys::LIST_CARD, receiver ? user(receiver).listCardPlay : Cards()},
                {Keys::PLAYER_GO_FIRST, first},
                {Keys::AUTO_WIN, false},
                {Keys::PLAYER_STATUS, receiver == first && board.haveU && !isForeign},
                {Keys::START_TIME, startTime()}};
    });
    // The braces make a copy of the hand, which is needed because settleU empties the original.
    // The match ends here without a turn being given.
    if (decided) return settleU(decided, Action::U_KHAN, {user(decided).listCardPlay});
    if (isForeign) tellOfU(first);
    giveTurn(first, Action::DOWN_CARD);
    if (!isForAll) table.showWatchers();
}

// Of whose cards no two could become a meld has won.
void U9LaDealer::dealHandWithoutPairs(int player) {
    // Four numbers make a rank, and no rank comes twice. In one suit, such as 0, 12 and 24,
    // neighbours are 12 apart, while two cards of a run of three are at most 8 apart.
    const Cards wanted{0, 5, 10, 12, 17, 22, 24, 29, 34}; // three suits in turns
    auto& own = user(player).listCardPlay;
    std::vector<Cards*> piles{&deck};
    for (int number = 1; number <= table.count(); ++number) piles.push_back(&user(number).listCardPlay);
    for (std::size_t i = 0; i < wanted.size(); ++i) {
        for (Cards* pile : piles) {
            auto found = std::ranges::find(*pile, wanted[i]);
            if (found == pile->end()) continue;
            // Swapping keeps the size of both piles and loses no card. If he holds the wanted card
            // already, it only moves within his hand, and places filled earlier aren't touched
            // because the wanted cards all differ.
            std::swap(*found, own[i]);
            break;
        }
    }
}

// act and playFor go by these two fields, so they must be set before the player is asked.
void U9LaDealer::giveTurn(int player, int action) {
    board.currentPlayer = player;
    board.nextAction = action;
    table.ask(player);
}

// Where the same player goes on, some name whoever comes next already, or nobody.
void U9LaDealer::keepTurn(int player, int action, Json& message) const {
    // This fills in the message only. The caller still has to tell it and then call giveTurn for
    // the same player.
    message[Keys::NEXT_ACTION] = action;
    if (!hasHabit("who goes on isn't named"))
        message[Keys::NEXT_PLAYER] = hasHabit("the next player is named early") ? after(player) : player;
}

// Ends a player's turn. The board must already hold his move, as it decides whether that was the
// last discard. The table hears the move before the result or the next question, and the caller's
// message stays unchanged because it is passed by value.
void U9LaDealer::goOn(int player, Json message) {
    bool isOver = board.isLastDiscard();
    message[Keys::NEXT_PLAYER] = after(player);
    message[Keys::NEXT_ACTION] = Action::EAT_OR_GET;
    message[Keys::IS_END_MATCH] = isOver;
    table.tell(message);
    isOver ? finish() : giveTurn(after(player), Action::EAT_OR_GET);
}

// --- Moves.

void U9LaDealer::take(int player, const Json& move) {
    int command = base::integer(move, Keys::COMMAND, -1);
    bool mayChange = command == Command::DOI_PHOM;
    // Changing a meld is open to a player out of turn; everything else needs the turn. When act
    // returns false nothing has been told yet, so the answers below are the only ones he gets.
    if ((board.currentPlayer == player || mayChange) && act(player, move)) return;
    if (command == Command::USER_REQUEST_U && hasHabit("a wrong U has a kind, too"))
        return table.tell(player, {{Keys::COMMAND, Command::USER_U},
                                   {Keys::PLAYER_NO, player},
                                   {Keys::TYPE, hasHabit("no U is 0") ? 0 : Action::NO_U}});
    if (hasHabit("what isn't allowed is passed over")) return;
    table.tell(
        player,
        {{Keys::COMMAND, command}, {Keys::PLAYER_NO, player}, {Keys::ERROR_MSG, "Nước đi không hợp lệ"}});
}

bool U9LaDealer::act(int player, const Json& move) {
    Cards cards = cards::readCards(base::member(move, Keys::LIST_CARD));
    // The action is tested before the method is called, so a move at the wrong stage changes
    // nothing. change and declareU are called without that test because they check for themselves
    // when they are allowed.
    int action = board.nextAction;
    switch (base::integer(move, Keys::COMMAND, -1)) {
    case Command::DOWN_CARD:
        // A missing card reads as -1, which discard refuses since it is in no hand.
        return action == Action::DOWN_CARD && discard(player, base::integer(move, Keys::CARDS, -1));
    case Command::GET_CARD: return action == Action::EAT_OR_GET && draw(player);
    case Command::AN_PHOM: return action == Action::EAT_OR_GET && eat(player, cards);
    case Command::HA_PHOM: return action == Action::HA_PHOM && layDown(player, cards);
    case Command::LIST_PHOM_SELECT: return action == Action::HA_PHOM && choose(player, move);
    case Command::DOI_PHOM: return change(player, base::integer(move, Keys::PHOM_ID, -1), cards);
    case Command::GUI_NOI:
        return action == Action::GUI_NOI &&
               layOff(player, PhomGuiNoi::listFromJSON(base::member(move, Keys::PHOM_LIST)));
    case Command::SKIP_SEND_CARD: return action == Action::GUI_NOI && skip(player);
    case Command::USER_REQUEST_U: return declareU(player);
    }
    return false;
}

void U9LaDealer::playFor(int player) {
    auto& own = user(player);
    switch (board.nextAction) {
    case Action::EAT_OR_GET: {
        Cards cards = phom::HandSelection::highlightCardCanAnPhom(board.previousCard, own.listCardPlay);
        // Eating takes exactly two cards of his own. With another number, or if eat refuses, he
        // draws, so the turn moves on either way.
        if (cards.size() != 2 || !eat(player, cards)) draw(player);
        return;
    }
    case Action::DOWN_CARD:
        if (!declareU(player)) discard(player, U9LaBot::discard(own.listCardPlay));
        return;
    case Action::HA_PHOM: layDown(player, Finder::getListCardsToHa(own)); return;
    // layDown gives this action only when canLayOff has found something, so there is a card to lay
    // off here.
    case Action::GUI_NOI: layOff(player, canLayOff(player)); return;
    }
}

// The simplest move for each stage: he doesn't eat, declare a U or lay off, and discards the last
// card of his hand.
void U9LaDealer::playPlainly(int player) {
    switch (board.nextAction) {
    case Action::EAT_OR_GET: draw(player); return;
    case Action::DOWN_CARD: discard(player, user(player).listCardPlay.back()); return;
    // Laying down no cards still counts: melds he has eaten stay, they become open, and he gets
    // his place in the order.
    case Action::HA_PHOM: layDown(player, {}); return;
    case Action::GUI_NOI: skip(player); return;
    }
}

bool U9LaDealer::discard(int player, int card) {
    auto& own = user(player);
    if (!Rule::ExistInList(card, own.listCardPlay)) return false;
    board.DownCard(own, card);
    // The chance of a U belonged to the hand before this discard. It is looked for again after the
    // next draw or eaten card.
    board.haveU = false;
    Json message{{Keys::COMMAND, Command::DOWN_CARD}, {Keys::PLAYER_NO, player}, {Keys::CARDS, card}};
    // With three discards before him the turn passes on; with four he keeps it and must lay down
    // first. Even after the last discard he still does so, and goOn ends the match afterwards.
    if (own.listCardsDown.size() < discardsEach) {
        goOn(player, message);
        return true;
    }
    listMelds(player);
    message.update({{Keys::IS_VONG_HA_PHOM, true},
                    {Keys::IS_NGUOI_CHOT_HA, after(player) == board.userCurrentKeepStar},
                    {Keys::IS_END_MATCH, board.isLastDiscard() && hasHabit("the last discard is the end")}});
    keepTurn(player, Action::HA_PHOM, message);
    table.tell(message);
    giveTurn(player, Action::HA_PHOM);
    return true;
}

bool U9LaDealer::draw(int player) {
    int card = deck.back();
    deck.pop_back();
    board.GetCard(user(player), card);
    table.tell([&](int receiver) {
        // Only the drawer learns which card it was; everyone else, watchers included, gets a card
        // back.
        Json message{{Keys::COMMAND, Command::GET_CARD},
                     {Keys::PLAYER_NO, player},
                     {Keys::CARDS, receiver == player ? card : cards::back}};
        if (!hasHabit("a draw tells its card only"))
            message.update(
                {{Keys::REMAIN_CARDS_FOR_TAKING, deck.size()}, {Keys::NEXT_ACTION, Action::DOWN_CARD}});
        return message;
    });
    // He hears of a possible U before he is asked for a discard, since declaring it is an
    // alternative to discarding.
    offerU(player);
    giveTurn(player, Action::DOWN_CARD);
    return true;
}

void U9LaDealer::offerU(int player) {
    // Only cards outside his eaten melds are split, as those melds are complete. The one spare is
    // the card he would discard.
    board.haveU = U9LaBot::split(user(player).listCardPlay, 1).has_value();
    tellOfU(player);
}

void U9LaDealer::tellOfU(int player) {
    if (board.haveU) table.tell(player, {{Keys::COMMAND, Command::USER_HAVE_U}, {Keys::PLAYER_NO, player}});
}

bool U9LaDealer::eat(int player, const Cards& cards) {
    auto& own = user(player);
    // These are kept before AnPhom changes the board: the message needs the old star beside the
    // new one, and the payment needs the card's former owner.
    int owner = board.previousPlayer, star = board.userCurrentKeepStar, eaten = board.previousCard;
    bool areHis =
        std::ranges::all_of(cards, [&](int card) { return Rule::ExistInList(card, own.listCardPlay); });
    // The meld gets its id before the checks, so a refused attempt leaves a gap in the numbers.
    // That does no harm, as ids need only differ.
    Phom phom{.id = ++lastMeld, .cardAnId = eaten, .playerNo = owner, .listCards = cards};
    phom.listCards.push_back(eaten);
    if (cards.size() != 2 || !areHis || eaten == Rule::noCard || !isMeld(phom.listCards)) return false;
    // The count of the owner's discards tells whether the card came from his fourth or later one.
    // It is taken before the board records the eating.
    bool isChot = user(owner).listCardsDown.size() >= discardsEach;
    auto &his = eats[static_cast<std::size_t>(player - 1)],
         &theirs = eats[static_cast<std::size_t>(owner - 1)];
    ++(isChot ? his.chot : his.ga);
    ++(isChot ? theirs.lostChot : theirs.lostGa);
    board.AnPhom(own, phom, after(star), star);
    // The board has been given the meld with the number of whoever discarded the card; only the
    // one in the message is renamed.
    if (hasHabit("a meld names its owner")) phom.playerNo = player;
    auto message = [&](bool isHidden) -> Json {
        return {{Keys::COMMAND, Command::AN_PHOM},
                {Keys::PLAYER_NO, player},
                {Keys::PHOM, meld(phom, isHidden && !own.IsHaPhom)},
                {Keys::CURRENT_USER_KEEP_STAR, board.userCurrentKeepStar},
                {Keys::PREVIOUS_USER_KEEP_STAR, star},
                {Keys::NUM_GA, isChot ? 0 : his.ga},
                {Keys::IS_AN_CHOT, isChot},
                {Keys::NEXT_ACTION, Action::DOWN_CARD}};
    };
    // With this habit the player hears it twice: first hidden like everybody, then with his own
    // cards open.
    bool hearsAfterAll = hasHabit("all hear first, then the player");
    table.tell([&](int receiver) { return message(receiver != player || hearsAfterAll); });
    if (hearsAfterAll) table.tell(player, message(false));
    // Paid at once and outside won, so the finish doesn't count it again. With a bet of 100 such a
    // late card costs 400, another 100, and an owner with only 250 pays 250.
    double coins = std::min((isChot ? forChot : 1) * table.bet(), table.player(owner).coins());
    table.pay(owner, -coins);
    table.pay(player, coins);
    table.tell({{Keys::COMMAND, Command::UPDATE_TIEN_AN_GA_K},
                {Keys::USER_AN, table.player(player).id()},
                {Keys::USER_BI_AN, table.player(owner).id()},
                {Keys::COIN_WIN, coins},
                {Keys::COIN_LOSE, -coins}});
    offerU(player);
    giveTurn(player, Action::DOWN_CARD);
    return true;
}

bool U9LaDealer::change(int player, int id, const Cards& cards) {
    auto& own = user(player);
    auto phom = std::ranges::find(own.listPhoms, id, &Phom::id);
    // Once he has laid down, his melds are fixed; an id that isn't among his own is refused too.
    if (phom == own.listPhoms.end() || own.IsHaPhom) return false;
    auto areHis = std::ranges::all_of(cards, [&](int card) {
        return Rule::ExistInList(card, phom->listCards) || Rule::ExistInList(card, own.listCardPlay);
    });
    // The new meld must be as long as the old one and keep the eaten card. If 20 was eaten with 16
    // and 12, he may show 20, 21 and 22 instead, but not 12, 16 and 8.
    if (!areHis || cards.size() != phom->listCards.size() || !Rule::ExistInList(phom->cardAnId, cards) ||
        !isMeld(cards))
        return false;
    // Both are copies, since phom points into the list that DoiPhom is about to replace, and the
    // message needs the meld as it was before.
    Phom before = *phom, changed = *phom;
    changed.listCards = cards;
    auto all = own.listPhoms;
    *std::ranges::find(all, id, &Phom::id) = changed;
    board.DoiPhom(own, all);
    table.tell(player, {{Keys::COMMAND, Command::DOI_PHOM},
                        {Keys::PLAYER_NO, player},
                        {Keys::PHOM_CU, meld(before, false)},
                        {Keys::PHOM, meld(changed, false)},
                        {Keys::IS_VONG_HA_PHOM, board.nextAction == Action::HA_PHOM},
                        {Keys::LIST_PHOM_AN,
                         hasHabit("a changed meld comes alone") ? Json::array() : melds(own, player)}});
    // The exchange has changed his hand, so the melds listed for him earlier may no longer be
    // there.
    if (board.nextAction == Action::HA_PHOM) listMelds(player);
    return true;
}

// --- Melds go down.

void U9LaDealer::listMelds(int player) {
    if (!hasHabit("who lays down knows his melds"))
        table.tell(player,
                   {{Keys::COMMAND, Command::LIST_CARD_DOWN_PHOM}, {Keys::LIST_CARD, canLayDown(player)}});
}

// All melds of his hand, and what goes on with those that he has.
std::vector<cards::Cards> U9LaDealer::canLayDown(int player) {
    // The melds found may overlap, as one card can belong to a run and to three of a rank. The
    // last entry is different: it gathers cards that go on with melds he already has.
    auto& own = user(player);
    std::vector<Cards> all;
    for (auto& found : {Rule::GetTuQuys(own.listCardPlay), Rule::GetBas(own.listCardPlay),
                        Rule::GetDAYs(Rule::sortStyle(own.listCardPlay))}) {
        for (auto& phom : found) all.push_back(phom.listCards);
    }
    Cards more = Finder::getListCardsCanHaToPhomAn(own.listCardPlay, own.listPhoms);
    if (!more.empty()) all.push_back(more);
    return all;
}

// The best split of these. Melds that he has stay, and take what goes on with them.
bool U9LaDealer::layDown(int player, const Cards& cards) {
    auto& own = user(player);
    // Repeated cards and cards not in his hand are dropped rather than refused, so this method
    // accepts whatever it gets and returns true.
    Cards free;
    std::ranges::copy_if(Rule::DeleteCardSimilar(cards), std::back_inserter(free),
                         [&](int card) { return Rule::ExistInList(card, own.listCardPlay); });
    auto laid = own.listPhoms;
    for (auto& phom : Rule::GetListPhom(free)) {
        laid.push_back(phom);
        laid.back().id = ++lastMeld;
        Rule::spliceArrFromArr(free, phom.listCards);
    }
    // One card may make room for another, so the search repeats until nothing fits. With a meld of
    // 12, 16 and 20 and the cards 28 and 24 left, the first round takes 24 and the second takes
    // 28.
    for (bool isNew = true; isNew;) {
        isNew = false;
        for (auto& phom : laid) {
            // Loops over a copy because cards are erased from free on the way.
            for (int card : Cards(free)) {
                Cards longer = phom.listCards;
                longer.push_back(card);
                if (!isMeld(longer)) continue;
                phom.listCards = longer;
                std::erase(free, card);
                isNew = true;
            }
        }
    }
    board.HaPhom(own, laid);
    // Entered once, since finish uses the first position to settle equal points.
    if (std::ranges::count(order, player) == 0) order.push_back(player);
    // Asked after HaPhom, as canLayOff finds nothing for a player who hasn't laid down.
    auto targets = canLayOff(player);
    Json message{
        {Keys::COMMAND, Command::HA_PHOM}, {Keys::PLAYER_NO, player}, {Keys::PHOM, melds(own, player)}};
    if (targets.empty()) {
        goOn(player, message);
        return true;
    }
    keepTurn(player, Action::GUI_NOI, message);
    Json his = message;
    // Where he could lay off cards tells something about his hand, so only he gets this list; the
    // others get the plain message.
    for (auto& each : targets) his[Keys::PHOM_LIST].push_back(each.getJSONObject());
    bool hearsBeforeAll = hasHabit("the player hears first, then all");
    if (hearsBeforeAll) table.tell(player, his);
    table.tell([&](int receiver) { return receiver == player && !hearsBeforeAll ? his : message; });
    giveTurn(player, Action::GUI_NOI);
    return true;
}

// Of two melds that share a card, the other one loses it.
bool U9LaDealer::choose(int player, const Json& move) {
    Cards cards = cards::readCards(base::member(move, Keys::SELECT_CARDS)),
          chosen = cards::readCards(base::member(move, Keys::LIST_CARD));
    auto& own = user(player);
    if (!isMeld(chosen) ||
        !std::ranges::all_of(chosen, [&](int card) { return Rule::ExistInList(card, own.listCardPlay); }))
        return false;
    Phom phom{.id = ++lastMeld, .listCards = chosen};
    auto all = own.listPhoms;
    all.push_back(phom);
    // The chosen meld is laid down first, which takes its cards from the hand. layDown then passes
    // over the ones that are gone: after choosing 12, 13 and 14, a selection of 12, 16, 20 and 24
    // still leaves the run from 16 to 24.
    board.HaPhom(own, all);
    return layDown(player, cards);
}

std::vector<PhomGuiNoi> U9LaDealer::canLayOff(int player) {
    auto& own = user(player);
    bool isForbidden = base::text(table.setup, "rules").find('8') != std::string::npos;
    if (!own.IsHaPhom || isForbidden) return {};
    return Finder(board).getListCardsGui(player, own.listCardPlay);
}

bool U9LaDealer::layOff(int player, const std::vector<PhomGuiNoi>& layOffs) {
    // Everything is tried on copies before the board changes: longer holds each target meld as it
    // would become, and hand loses each card used, so no card can be laid off twice.
    std::map<int, Cards> longer;
    Cards hand = user(player).listCardPlay;
    for (auto& layOff : layOffs) {
        for (int number = 1; number <= table.count(); ++number) {
            for (auto& phom : user(number).listPhoms) {
                // A target must belong to another player who has laid down. An id that matches no
                // such meld stays out of the map and is refused below.
                if (phom.id == layOff.id && number != player && user(number).IsHaPhom)
                    longer.try_emplace(layOff.id, phom.listCards);
            }
        }
        for (int card : layOff.listCards) {
            if (!longer.contains(layOff.id) || std::erase(hand, card) == 0) return false;
            longer[layOff.id].push_back(card);
        }
    }
    // Melds are judged only when all their cards have been added, so the order doesn't matter: to
    // 12, 16 and 20 one may give 28 and then 24.
    if (longer.empty() || !std::ranges::all_of(longer, [](auto& each) { return isMeld(each.second); }))
        return false;
    board.GuiNoi(user(player), layOffs);
    Json list = Json::array();
    for (auto& each : layOffs) list.push_back(each.getJSONObject());
    goOn(player, {{Keys::COMMAND, Command::GUI_NOI}, {Keys::PLAYER_NO, player}, {Keys::PHOM_LIST, list}});
    return true;
}

bool U9LaDealer::skip(int player) {
    goOn(player, {{Keys::COMMAND, Command::SKIP_SEND_CARD}, {Keys::PLAYER_NO, player}});
    return true;
}

// --- The end.

bool U9LaDealer::declareU(int player) {
    auto& own = user(player);
    if (board.nextAction != Action::DOWN_CARD) return false;
    // Without a spare every card is in a meld, which is U_TRON. Only if that fails is one loose
    // card allowed, for U_THUONG, so the better kind is found first.
    auto melds = U9LaBot::split(own.listCardPlay, 0);
    int kind = melds ? Action::U_TRON : Action::U_THUONG;
    if (!melds) melds = U9LaBot::split(own.listCardPlay, 1);
    if (!melds) return false;
    // Melds he has eaten aren't part of the split hand and are added just to be shown.
    for (auto& phom : own.listPhoms) melds->push_back(phom.listCards);
    settleU(player, kind, *melds);
    return true;
}

void U9LaDealer::settleU(int player, int kind, const std::vector<Cards>& shown) {
    table.tell({{Keys::COMMAND, Command::USER_U},
                {Keys::PLAYER_NO, player},
                {Keys::PHOM_LIST, shown},
                {Keys::TYPE, kind},
                {Keys::NUM_U, 1}});
    // The winner's cards have been shown, so the hand and melds are emptied and the final list
    // shows none for him. finish knows him by his number, not by his cards.
    user(player).listCardPlay.clear();
    user(player).listPhoms.clear();
    finish(player, kind);
}

void U9LaDealer::pay(int from, int to, int bets) {
    auto& lost = won[static_cast<std::size_t>(from - 1)];
    // Coins at the table don't change until the end, so earlier losses in won are taken off first.
    // With 300 coins and 200 lost already, two bets of 100 bring only 100. Gains don't raise the
    // limit.
    double coins = std::min(bets * table.bet(), table.player(from).coins() + std::min(0.0, lost));
    lost -= coins;
    won[static_cast<std::size_t>(to - 1)] += coins;
}

void U9LaDealer::finish(int winnerByU, int kind) {
    auto score = [&](int player) { return Rule::CalculatePointListCard(user(player).listCardPlay); };
    auto hasNone = [&](int player) { return user(player).listPhoms.empty() && player != winnerByU; };
    std::vector<int> places(static_cast<std::size_t>(table.count()));
    std::iota(places.begin(), places.end(), 1);
    // First whoever won by a U, then players with melds before those without, then fewer points,
    // then who laid down earlier. Someone missing from order counts as last, and if all is equal
    // the lower number stays ahead.
    std::ranges::stable_sort(places, {}, [&](int player) {
        return std::tuple(player != winnerByU, hasNone(player), score(player),
                          std::ranges::find(order, player) - order.begin());
    });
    // Kept beyond this match, because the next deal lets him go first.
    winner = places[0];
    for (int place = 1; place < table.count(); ++place) {
        int player = places[static_cast<std::size_t>(place)];
        // Each loser pays the winner once. With a bet of 100 a U costs 500 and no meld 400;
        // otherwise the place decides: the second pays 100, the third 200, the fourth 300.
        pay(player, winner, winnerByU ? forU : hasNone(player) ? forNoMeld : place);
    }
    Json held = Json::array(), rows = Json::array();
    std::vector<std::string> records;
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        auto& own = user(number);
        auto& his = eats[static_cast<std::size_t>(number - 1)];
        Json all = Json::array();
        for (auto& phom : own.listPhoms) all.push_back(meld(phom, false));
        held.push_back({{Keys::CARDS_REMAIN, own.listCardPlay}, {Keys::PHOM_LIST, all}});
        double change = won[static_cast<std::size_t>(number - 1)];
        // The coins here are those before the finish is paid, as the payments follow only after
        // all rows are built.
        rows.push_back({player.id(), change, player.coins(), 1, 0, player.nick()});
        auto place = std::ranges::find(places, number) - places.begin() + 1;
        auto text = [](auto value) { return std::to_string(value); };
        // Each player's record is one text with commas, in the order of numbers, and the records
        // are later joined with bars. The positions carry the meaning, so empty fields must stay
        // too.
        records.push_back(base::join(
            {text(player.id()), text(number == winnerByU ? kind : 0), text(score(number)), "0", "0", "0", "0",
             "0", hasNone(number) && winnerByU == 0 ? "1" : "0", player.hasLeft ? "1" : "0", "", "",
             text(his.ga), text(his.lostGa), text(his.chot), text(his.lostChot), text(place)},
            ","));
    }
    for (int number = 1; number <= table.count(); ++number)
        table.pay(number, won[static_cast<std::size_t>(number - 1)]);
    table.tell({{Keys::COMMAND, Command::REMAIN_CARD}, {Keys::LIST_CARD, held}});
    std::string more = base::join(records, "|");
    // Kept for whoever looks at the table later: snapshotAtRest adds it, and with one habit so
    // does snapshot during the next match.
    lastResult = {{"rd", rows}, {"rmi", more}};
    table.end(rows, more);
}

} // namespace club
