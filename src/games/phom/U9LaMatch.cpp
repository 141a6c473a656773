#include "games/phom/U9LaMatch.h"
#include "games/phom/U9La.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

namespace phom {

using Command = U9LaCommand;
using Keys = U9LaJSONKeys;
using Rule = U9LaRule;
using Action = U9LaConstants;
using session::Global;

namespace {

constexpr std::size_t handSize = 9; // and one more for who begins

// Of all these melds, or lay-offs.
template <class Record> Cards cardsOf(const std::vector<Record>& records) {
    Cards all;
    for (auto& each : records) all.insert(all.end(), each.listCards.begin(), each.listCards.end());
    return all;
}

Cards joined(const Json& lists) {
    Cards all;
    for (auto& each : lists) {
        Cards cards = cards::readCards(each);
        all.insert(all.end(), cards.begin(), cards.end());
    }
    return all;
}

} // namespace

U9LaMatch::U9LaMatch(U9La& u9la) : CardMatch(u9la, std::make_unique<U9LaBoard>()), u9la(u9la) {
    hearDeal(Command::RAND_CARD, &U9LaMatch::ReceiveDealCard);
    hear(Command::AUTO_WIN, &U9LaMatch::ignore);
    hear(Command::DOWN_CARD, &U9LaMatch::ReceiveDownCard);
    hear(Command::AN_PHOM, &U9LaMatch::ReceiveAnPhom);
    hear(Command::HA_PHOM, &U9LaMatch::ReceiveHaPhom);
    hear(Command::DOI_PHOM, &U9LaMatch::ReceiveDoiPhom);
    hear(Command::GET_CARD, &U9LaMatch::ReceiveGetCard);
    hear(Command::GUI_NOI, &U9LaMatch::ReceiveGuiNoi);
    hear(Command::REMAIN_CARD, &U9LaMatch::ReceiveRemainCard);
    hear(Command::UPDATE_TIEN_AN_GA_K, &U9LaMatch::ReceiveTienAnGa);
    hear(Command::LIST_PHOM_SELECT, &U9LaMatch::ignore);
    hear(Command::USER_REQUEST_U, &U9LaMatch::ignore);
    hear(Command::USER_HAVE_U, &U9LaMatch::ReceiveUserHaveU);
    hear(Command::USER_RECONNECT, &U9LaMatch::comeBack);
    hear(Command::USER_LEAVE, &U9LaMatch::ReceiveUserLeave);
    hear(Command::USER_U, &U9LaMatch::ReceiveUserU);
    hear(Command::RETURN_CARD, &U9LaMatch::ReceiveReturnCards);
    hear(Command::LIST_CARD_DOWN_PHOM, &U9LaMatch::ReceiveListCardDownPhom);
    hear(Command::SKIP_SEND_CARD, &U9LaMatch::ReceiveSkipCardSend);
}

U9LaUser* U9LaMatch::userOf(const Json& message, const char* key) {
    auto user = mainBoard.getUserByPlayerNo(base::integer(message, key));
    return user && user->playerNo > 0 ? user : nullptr;
}

bool U9LaMatch::isRefused(const Json& message) {
    if (base::member(message, Keys::ERROR_MSG).is_null()) return false;
    auto user = userOf(message);
    if (user && user != me()) return true;
    std::string reason = base::text(message, Keys::ERROR_MSG);
    if (!reason.empty() && MPlayerNo() > 0) u9la.host.gameScreen().Notice(reason);
    refused();
    return true;
}

// Of what is refused without a reason only the move's kind and its player are told.
bool U9LaMatch::isMade(const Json& message) {
    if (isRefused(message)) return false;
    auto isTold = [&](const char* key) { return !base::member(message, key).is_null(); };
    bool saysWhatFollows =
        isTold(Keys::NEXT_ACTION) || isTold(Keys::NEXT_PLAYER) || isTold(Keys::IS_END_MATCH);
    if (!saysWhatFollows && me() && userOf(message) == me()) refused();
    return saysWhatFollows;
}

void U9LaMatch::clearUI() {
    timerForAutoWin.stop();
    isShowEffectVongHaBai = isReceiveViewerData = false;
    u9la.selectPhomBox->hide();
    u9la.boxChangePhom_mc->hide();
    u9la.boxCardsU->removeAllChild();
    u9la.vongHaBai->visible = false;
    for (auto& each : u9la.marks) each->reset();
    u9la.CardOwner->RemoveAll();
    CardMatch::clearUI();
}

// His cards go; what he has laid on the table stays.
void U9LaMatch::userExit(Id user) {
    auto left = mainBoard.getUserById(user);
    if (left) left->JustLeave = true;
    if (user == Global::getInstance().MyInfo().userId()) {
        timerForAutoWin.stop();
        u9la.selectPhomBox->hide();
        u9la.boxChangePhom_mc->hide();
        isWaiting = false;
        cutDealShort();
    }
    CardMatch::userExit(user);
}

void U9LaMatch::breakOff() {
    cutDealShort();
    timerForAutoWin.stop();
    isReceiveViewerData = false;
    u9la.selectPhomBox->hide();
    u9la.boxChangePhom_mc->hide();
    mainBoard.isEndGame = true;
    mainBoard.haveU = false;
    mainBoard.currentPlayer = mainBoard.remainCards = 0;
    mainBoard.nextAction = Action::CHIA_BAI;
    mainBoard.listCardSend.clear();
    CardMatch::breakOff();
}

// --- What lies on the table.

void U9LaMatch::showButtons() {
    layOut();
    showActions();
}

void U9LaMatch::layOut() {
    std::vector<UserSeat_mc::View> views(u9la.userSeats.size());
    std::vector<bool> hasStar(views.size()), hasChot(views.size());
    int mine = MPlayerNo(), discard = mainBoard.isLastDiscard() ? Rule::noCard : mainBoard.previousCard;
    BoxCardsPhom::View ownPhoms{.isOwn = true};
    Cards hand;
    for (int number = 1; number <= mainBoard.totalPlayer; ++number) {
        auto& user = *mainBoard.getUserByPlayerNo(number);
        auto panel = panelOf(number);
        bool hasSeat = user.position >= 1 && user.position <= u9la.seats->count();
        if (!hasSeat && !panel) continue;
        auto place = static_cast<std::size_t>(
            (hasSeat ? u9la.seats->placeOfSeat(user.position) : panel->IndexStartFromMe) - 1);
        auto& view = views[place];
        view.listCardsDown = user.listCardsDown;
        view.newest = discard;
        view.areCovered = mainBoard.isEndGame;
        view.hasLost = mainBoard.playerU > 0 && mainBoard.playerU != number;
        BoxCardsPhom::View melds{user.listPhoms, number == mine, user.IsHaPhom, mainBoard.listCardSend};
        if (number == mine) {
            hand = user.listCardPlay;
            if (isMyTurn() && mainBoard.nextAction == Action::HA_PHOM)
                for (auto& phom : user.listPhoms)
                    melds.marked.insert(melds.marked.end(), phom.listCards.begin(), phom.listCards.end());
            ownPhoms = melds;
        } else {
            view.melds = melds;
            if (user.isAvailable) view.hand = user.listCardPlay;
            if (isDealing) view.hand.assign(static_cast<std::size_t>(dealtCards[number]), cards::back);
        }
        hasChot[place] = number == mainBoard.playerKeepChot && (panel || Global::getInstance().isPlaying());
        if (panel) {
            hasStar[place] = number == mainBoard.userCurrentKeepStar;
        } else {
            u9la.marks[place]->reset();
        }
    }
    if (!isDealing) layHand(hand);
    u9la.layOwnCards(ownPhoms);
    u9la.cardRemain_btn->updateRemainCard(isDealing ? 0 : mainBoard.remainCards);
    bool plays = MPlayerNo() > 0;
    makeRoomForHand(u9la.leftOfOwnCards() || (plays && mainBoard.isEndGame));
    for (std::size_t i = 0; i < views.size(); ++i) {
        u9la.userSeats[i]->show(views[i]);
        u9la.marks[i]->alignUI(static_cast<int>(i) + 1, i == 0 ? u9la.leftOfOwnCards() : std::nullopt,
                               u9la.footOfHand(i + 1), i == 0 && plays);
        u9la.marks[i]->showStar(hasStar[i] && !mainBoard.isEndGame);
        u9la.marks[i]->showChot(hasChot[i]);
    }
}

// The hand holds these and no others, sorted.
void U9LaMatch::layHand(const Cards& cards) {
    auto& hand = *u9la.CardOwner;
    Cards gone = hand.Cards(), fresh = cards;
    std::erase_if(gone, [&](int card) { return Rule::ExistInList(card, cards); });
    std::erase_if(fresh, [&](int card) { return hand.getCardMC(card) || !cards::isCard(card); });
    if (!gone.empty()) hand.removeCards(gone);
    if (fresh.empty()) return;
    hand.AddCards(fresh);
    hand.showAll();
    hand.Sort();
}

SeatMarks* U9LaMatch::marksOf(int playerNo) {
    auto panel = panelOf(playerNo);
    return panel ? u9la.marks[static_cast<std::size_t>(panel->IndexStartFromMe - 1)].get() : nullptr;
}

void U9LaMatch::move(const Cards& cards, int playerNo, const std::function<void()>& change) {
    auto panel = panelOf(playerNo);
    std::vector<std::pair<int, U9La::Spot>> flights;
    for (int card : Rule::DeleteCardSimilar(cards)) {
        if (!cards::isCard(card)) continue;
        if (auto spot = u9la.spotOf(card)) {
            flights.emplace_back(card, *spot);
        } else if (panel) {
            flights.emplace_back(card, u9la.spotOf(*panel));
        }
    }
    change();
    layOut();
    for (auto& [card, spot] : flights) u9la.fly(card, spot);
}

// --- The deal.

void U9LaMatch::ReceiveDealCard(const Json& message) {
    auto& records = base::member(message, Keys::UPDATE_PLAYER_INFO);
    if (records.is_array() ? records.empty() : mainBoard.totalPlayer == 0) return;
    dealtCards = {};
    mainBoard.updatePlayerInfo(records); // what lay there from the last match goes
    start(records);
    mainBoard.isAutoWin = base::flag(message, Keys::AUTO_WIN);
    auto first = userOf(message, Keys::PLAYER_GO_FIRST);
    mainBoard.currentPlayer = mainBoard.userCurrentKeepStar = first ? first->playerNo : 0;
    for (int number = 1; number <= mainBoard.totalPlayer; ++number) {
        auto& user = *mainBoard.getUserByPlayerNo(number);
        user.listCardPlay.assign(handSize + (&user == first ? 1 : 0), cards::back);
    }
    if (auto own = me()) {
        mainBoard.startMatchTime = base::text(message, Keys::START_TIME);
        mainBoard.haveU = own == first && base::flag(message, Keys::PLAYER_STATUS);
        own->listCardPlay = cards::readCards(base::member(message, Keys::LIST_CARD));
        u9la.CardOwner->AddCards(own->listCardPlay);
    }
    mainBoard.remainCards = 52 - mainBoard.numUserAvailable() * static_cast<int>(handSize) - 1;
    auto& hand = *u9la.CardOwner;
    deal(first ? first->playerNo : 1, handSize,
         {.place = cards::inRow({hand.x, hand.y}, {hand.form.step(handSize), 0}), .scale = 2});
}

void U9LaMatch::landed(int playerNo, int round) {
    if (playerNo == MPlayerNo()) return u9la.CardOwner->showCardByIndex(round);
    if (playerNo > 0 && playerNo <= mainBoard.totalPlayer) dealtCards[playerNo] = round + 1;
    layOut();
}

void U9LaMatch::dealt() {
    u9la.CardOwner->showAll();
    u9la.CardOwner->Sort();
    if (mainBoard.isAutoWin && MPlayerNo() > 0) {
        mainBoard.isEndGame = true;
        mainBoard.remainCards = 0;
        return timerForAutoWin.restart();
    }
    layOut();
    select();
    if (mainBoard.previousPlayer == 0) startClock(); // nobody has moved meanwhile
}

void U9LaMatch::cutDealShort() {
    if (!isDealing) return;
    stopDeal();
    mainBoard.isAutoWin = false;
    dealt();
}

// --- Turns.

void U9LaMatch::playTurnSound() { u9la.playSound(U9LaConstants::SOUND_TOI_LUOT); }

void U9LaMatch::giveTurn(int playerNo, int action) {
    mainBoard.currentPlayer = playerNo;
    mainBoard.nextAction = action;
    startClock();
    layOut();
    select();
}

void U9LaMatch::startClock(bool isBack) {
    auto own = me();
    std::vector<Cards> next{{mainBoard.currentPlayer, mainBoard.nextAction, mainBoard.remainCards},
                            own ? cards::sortedDown(own->listCardPlay) : Cards()};
    for (int number = 1; number <= mainBoard.totalPlayer; ++number)
        next.push_back(mainBoard.getUserByPlayerNo(number)->listCardsDown);
    bool goesOn = isBack && own && next == turn;
    turn = std::move(next);
    enableTimer(mainBoard.currentPlayer, goesOn ? secondsLeft() : std::nullopt);
}

// Laying down after the last discard, and off after that, is for whoever has just moved: whomever the message
// names next, and also when it calls the match over.
bool U9LaMatch::next(const Json& message, int ownNext) {
    int action = base::integer(message, Keys::NEXT_ACTION, Action::EAT_OR_GET);
    bool isHis = action == ownNext && userOf(message);
    bool isOver = !isHis && (base::flag(message, Keys::IS_END_MATCH) ||
                             (mainBoard.isLastDiscard() && action == Action::EAT_OR_GET));
    auto user = userOf(message, isHis ? Keys::PLAYER_NO : Keys::NEXT_PLAYER);
    if (user && !isOver) {
        giveTurn(user->playerNo, action);
    } else {
        mainBoard.currentPlayer = 0;
        hideAllClock();
    }
    return !isOver;
}

void U9LaMatch::ReceiveDownCard(const Json& message) {
    if (!isMade(message)) return;
    auto user = userOf(message);
    int card = base::integer(message, Keys::CARDS);
    if (!user || !cards::isCard(card)) return;
    answered(user, Command::DOWN_CARD);
    bool isMine = user == me(), isLastRound = base::flag(message, Keys::IS_VONG_HA_PHOM);
    move({card}, user->playerNo, [&] { mainBoard.DownCard(*user, card); });
    if (isMine) {
        u9la.boxChangePhom_mc->hide();
        if (!isLastRound) mainBoard.haveU = false;
    }
    if (isLastRound) {
        if (base::flag(message, Keys::IS_NGUOI_CHOT_HA)) mainBoard.playerKeepChot = user->playerNo;
        if (!std::exchange(isShowEffectVongHaBai, true)) u9la.huongDanHaBai();
    }
    if (next(message, Action::HA_PHOM)) u9la.playSound(U9LaConstants::SOUND_DOWN_CARD);
}

void U9LaMatch::ReceiveGetCard(const Json& message) {
    if (isRefused(message)) return;
    auto user = userOf(message);
    // The lowest card is 0, and may be left out. Who has nothing to draw is refused without a reason.
    bool isDrawn =
        !base::member(message, Keys::NEXT_ACTION).is_null() ||
        (user && user->playerNo == mainBoard.currentPlayer && mainBoard.nextAction == Action::EAT_OR_GET);
    int card = base::integer(message, Keys::CARDS, isDrawn ? 0 : Rule::noCard);
    bool isMine = user && user == me();
    if (!user || (isMine && !cards::isCard(card))) return;
    answered(user, Command::GET_CARD);
    auto from = u9la.spotOfDeck();
    mainBoard.GetCard(*user, isMine ? card : cards::back);
    mainBoard.remainCards = base::integer(message, Keys::REMAIN_CARDS_FOR_TAKING, mainBoard.remainCards - 1);
    giveTurn(user->playerNo, base::integer(message, Keys::NEXT_ACTION, Action::DOWN_CARD));
    if (isMine) {
        u9la.boxChangePhom_mc->hide();
        u9la.fly(card, from);
        u9la.playSound(U9LaConstants::SOUND_GET_CARD);
    } else if (auto panel = panelOf(user->playerNo)) {
        u9la.flyFromDeck(u9la.spotOf(*panel));
    }
}

void U9LaMatch::ReceiveAnPhom(const Json& message) {
    if (isRefused(message)) return;
    auto user = userOf(message);
    Phom phom = Phom::fromJSON(base::member(message, Keys::PHOM));
    if (phom.cardAnId == Rule::noCard) phom.cardAnId = mainBoard.previousCard;
    if (!user || phom.cardAnId == Rule::noCard || phom.listCards.empty()) return;
    answered(user, Command::AN_PHOM);
    // Whose card it was is to be seen; the meld may name its owner, or nobody.
    auto owner = mainBoard.whoDiscarded(phom.cardAnId);
    if (owner) phom.playerNo = owner->playerNo;
    bool isKing = base::integer(message, Keys::ANK_VONG) > 0, isChot = base::flag(message, Keys::IS_AN_CHOT);
    int chickens = base::integer(message, Keys::NUM_GA);
    if (!isChot) phom.numGa = chickens + base::integer(message, Keys::NUM_K);
    bool isNew = false;
    move(phom.listCards, user->playerNo, [&] {
        isNew = mainBoard.AnPhom(*user, phom, base::integer(message, Keys::CURRENT_USER_KEEP_STAR),
                                 base::integer(message, Keys::PREVIOUS_USER_KEEP_STAR));
    });
    const char* said = !isNew ? "" : isKing ? "AnK" : isChot ? "AnChot" : chickens > 0 ? "AnGa" : "";
    if (*said) {
        if (auto panel = panelOf(user->playerNo)) panel->AppendChat(u9la.text(said));
        if (owner && owner == me()) u9la.playSound(U9LaConstants::SOUND_ANGA_CHOT_K);
    }
    giveTurn(user->playerNo, base::integer(message, Keys::NEXT_ACTION, Action::DOWN_CARD));
}

void U9LaMatch::ReceiveTienAnGa(const Json& message) {
    auto show = [&](const char* who, const char* amount) {
        auto panel = u9la.seats->of(base::readId(base::member(message, who)).value_or(0));
        double coins = base::number(message, amount);
        if (panel && !std::isnan(coins)) panel->showEffectCoin(coins);
    };
    show(Keys::USER_AN, Keys::COIN_WIN);
    show(Keys::USER_BI_AN, Keys::COIN_LOSE);
}

// --- The last round.

void U9LaMatch::ReceiveListCardDownPhom(const Json& message) {
    mainBoard.listCardPhomToDown = joined(base::listOf(message, Keys::LIST_CARD));
    if (mainBoard.nextAction == Action::HA_PHOM) select();
}

void U9LaMatch::ReceiveHaPhom(const Json& message) {
    if (!isMade(message)) return;
    auto user = userOf(message);
    if (!user) return;
    answered(user, Command::HA_PHOM);
    bool isMine = user == me();
    auto melds = Phom::listFromJSON(base::member(message, Keys::PHOM));
    move(cardsOf(melds), user->playerNo, [&] { mainBoard.HaPhom(*user, melds); });
    if (isMine) {
        u9la.selectPhomBox->hide();
        u9la.boxChangePhom_mc->hide();
        // All may hear of it, too, without what he can lay off.
        auto& targets = base::listOf(message, Keys::PHOM_LIST);
        if (!targets.empty()) mainBoard.listCardsCanGuiNoi = PhomGuiNoi::listFromJSON(targets);
    }
    if (!isMine || base::integer(message, Keys::NEXT_ACTION) != Action::GUI_NOI) mainBoard.haveU = false;
    bool isDone = isMine && mainBoard.listCardsCanGuiNoi.empty() && base::flag(message, Keys::IS_END_MATCH);
    next(message, isDone ? Action::CHIA_BAI : Action::GUI_NOI);
}

void U9LaMatch::ReceiveGuiNoi(const Json& message) {
    if (!isMade(message)) return;
    auto user = userOf(message);
    if (!user) return;
    answered(user, Command::GUI_NOI);
    auto layOffs = PhomGuiNoi::listFromJSON(base::member(message, Keys::PHOM_LIST));
    for (auto& each : layOffs) {
        auto own = me();
        if (user == own || (own && std::ranges::count(own->listPhoms, each.id, &Phom::id) > 0))
            mainBoard.listCardSend.insert(mainBoard.listCardSend.end(), each.listCards.begin(),
                                          each.listCards.end());
    }
    move(cardsOf(layOffs), user->playerNo, [&] { mainBoard.GuiNoi(*user, layOffs); });
    mainBoard.haveU = false;
    next(message);
}

void U9LaMatch::ReceiveSkipCardSend(const Json& message) {
    if (!isMade(message)) return;
    auto user = userOf(message);
    answered(user ? user : mainBoard.getUserByPlayerNo(mainBoard.currentPlayer), Command::SKIP_SEND_CARD);
    next(message);
}

void U9LaMatch::ReceiveDoiPhom(const Json& message) {
    if (isRefused(message)) return;
    auto own = me();
    if (!own || userOf(message) != own) return;
    answered(own, Command::DOI_PHOM);
    auto melds = Phom::listFromJSON(base::member(message, Keys::LIST_PHOM_AN));
    bool areAll =
        melds.size() >= own->listPhoms.size() && std::ranges::none_of(melds, &Cards::empty, &Phom::listCards);
    if (!areAll) { // the others stay as they are
        Phom changed = Phom::fromJSON(base::member(message, Keys::PHOM));
        melds = own->listPhoms;
        for (auto& phom : melds) {
            if (Rule::ExistInList(phom.cardAnId, changed.listCards)) phom.listCards = changed.listCards;
        }
    }
    Cards moved = cardsOf(own->listPhoms), after = cardsOf(melds);
    moved.insert(moved.end(), after.begin(), after.end());
    move(moved, own->playerNo, [&] { mainBoard.DoiPhom(*own, melds); });
    select();
}

// --- What hardly ever comes up.

void U9LaMatch::ReceiveUserHaveU(const Json& message) {
    if (isRefused(message)) return;
    auto user = userOf(message);
    bool hasTurn = user && user == me() && user->playerNo == mainBoard.currentPlayer; // cards may still fly
    if (hasTurn || base::flag(message, Keys::PLAYER_STATUS)) mainBoard.haveU = true;
}

// A move of the player is undone, whether or not it has been told before.
void U9LaMatch::ReceiveReturnCards(const Json& message) {
    auto own = me();
    int type = base::integer(message, Keys::TYPE);
    if (!own || userOf(message) != own) return;
    refused();
    if (type != Command::DOWN_CARD && type != Command::AN_PHOM) return; // nothing has moved for it yet
    Cards cards = cards::readCards(base::member(message, Keys::CARDS_DOWN));
    if (base::flag(message, Keys::IS_DOWNED)) cards.clear();
    int eaten = base::integer(message, Keys::CARDS);
    if (type == Command::AN_PHOM && !cards::isCard(eaten)) return;
    Cards moved = cards;
    if (type == Command::AN_PHOM) moved.push_back(eaten);
    bool isOnItsWay =
        mainBoard.currentPlayer == own->playerNo &&
        mainBoard.nextAction == (type == Command::AN_PHOM ? Action::EAT_OR_GET : Action::DOWN_CARD);
    move(moved, own->playerNo, [&] {
        if (type == Command::AN_PHOM)
            mainBoard.returnCardBackToCardsDown(*own, eaten, base::integer(message, Keys::PREVIOUS_PLAYER));
        mainBoard.returnCardBackToUserHand(*own, cards);
    });
    if (!isOnItsWay)
        giveTurn(own->playerNo, type == Command::AN_PHOM ? Action::EAT_OR_GET : Action::DOWN_CARD);
}

void U9LaMatch::ReceiveUserLeave(const Json& message) {
    if (auto user = userOf(message)) {
        user->isAvailable = false;
        user->JustLeave = true;
    }
    mainBoard.userCurrentKeepStar =
        base::integer(message, Keys::CURRENT_USER_KEEP_STAR, mainBoard.userCurrentKeepStar);
    auto user = userOf(message, Keys::NEXT_PLAYER);
    int action = base::integer(message, Keys::NEXT_ACTION, mainBoard.nextAction);
    // A turn that is only named again goes on, with what he has picked and the time that is left.
    bool isNew = user && (user->playerNo != mainBoard.currentPlayer || action != mainBoard.nextAction);
    if (isNew) giveTurn(user->playerNo, action);
}

// --- A match that is under way.

// What others hold may be listed, but nobody sees it before the match is over.
void U9LaMatch::coverHands() {
    for (int number = 1; number <= mainBoard.totalPlayer; ++number) {
        auto& hand = mainBoard.getUserByPlayerNo(number)->listCardPlay;
        if (number != MPlayerNo()) std::ranges::fill(hand, cards::back);
    }
}

void U9LaMatch::takeState(const Json& match) {
    coverHands();
    std::string time = base::text(match, Keys::START_TIME);
    if (!time.empty()) mainBoard.startMatchTime = time;
    mainBoard.remainCards = base::integer(match, Keys::REMAIN_CARDS_FOR_TAKING);
    mainBoard.userCurrentKeepStar = base::integer(match, Keys::IS_NGUOI_CHOT_HA);
    mainBoard.playerKeepChot = mainBoard.findChot();
    mainBoard.previousPlayer = base::integer(match, Keys::PREVIOUS_PLAYER);
    mainBoard.nextAction = base::integer(match, Keys::NEXT_ACTION, Action::DOWN_CARD);
    int last = base::integer(match, Keys::LAST_CARD, mainBoard.whoDiscarded(0) ? 0 : Rule::noCard);
    if (mainBoard.nextAction != Action::DOWN_CARD && cards::isCard(last)) mainBoard.previousCard = last;
    if (auto user = userOf(match, Keys::CURRENT_PLAYER)) {
        mainBoard.currentPlayer = user->playerNo;
        startClock(true);
    }
}

void U9LaMatch::resume(const Json& match) {
    takeState(match);
    mainBoard.haveU = base::flag(match, Keys::HAVE_U);
    mainBoard.listCardsCanGuiNoi = PhomGuiNoi::listFromJSON(base::member(match, Keys::LIST_PHOM_GUI_NOI));
    mainBoard.listCardPhomToDown = joined(base::listOf(match, Keys::LIST_PHOM_CAN_DOWN));
    layOut();
    select();
}

void U9LaMatch::processGameDataForViewer(const Json& data) {
    if (isReceiveViewerData) return;
    clearUI(); // of the last match
    Global::getInstance().setPlaying(true);
    takePlayers(base::member(data, Keys::UPDATE_PLAYER_INFO));
    isReceiveViewerData = players.isAnybodyPlaying();
    takeState(data);
    showButtons();
}

void U9LaMatch::processGameDataForReconnect(const Json& data) {
    if (!data.is_object() || !base::member(data, Keys::ERROR_MSG).is_null()) return;
    u9la.clearUI();
    u9la.laySeatsOut();
    auto& result = base::member(data, Keys::DATARESULT);
    auto lines = linesOf(base::member(result, "rd"), MoreInfo::all(base::text(result, "rmi")));
    // It may be told again while the next match runs. Who plays in that one keeps his seat until it is over.
    takePlayers(base::member(base::member(data, Keys::MATCH_DATA), Keys::UPDATE_PLAYER_INFO));
    bool playsOn = MPlayerNo() > 0 && !base::flag(data, Keys::DEALER);
    if (!lines.empty()) {
        std::string text = table::resultText(std::move(lines));
        playsOn ? u9la.host.globalComponents().setMatchResult(text) : u9la.host.finishMatch(text);
    }
    CardMatch::processGameDataForReconnect(data);
}

} // namespace phom
