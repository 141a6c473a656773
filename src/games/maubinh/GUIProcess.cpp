#include "games/maubinh/GUIProcess.h"
#include "games/maubinh/VureVarAdo.h"
#include "net/VeskClient.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace maubinh {

using namespace std::chrono_literals;
using Keys = BXXJSONKeys;
using Command = BXXCommand;
using Rule = XapXamRule;
using Requests = XapXamRequests;
using session::Global;

namespace {

constexpr int cardsEach = 13;
constexpr float handX = 354, handBesideSuggestions = 258;

} // namespace

GUIProcess::GUIProcess(VureVarAdo& gameMovie)
    : CardMatch(gameMovie, std::make_unique<Board>()), gameMovie(gameMovie) {
    hearDeal(Command::RAND_CARD, &GUIProcess::ReceiveDealCard);
    hear(Command::BINH_XONG, &GUIProcess::ReceiveBinhXong);
    hear(Command::DOI_BAI, &GUIProcess::ReceiveDoiBai);
    hear(Command::MAU_BINH, &GUIProcess::ReceiveMauBinh);
    hear(Command::VIEW_ALL, &GUIProcess::ReceiveViewAll);
    hear(Command::LIST_CARD_BINH, &GUIProcess::ReceiveListCardBinh);
}

void GUIProcess::clearUI() {
    timerDisplayChi.stop();
    unheard.stop();
    phase = none;
    isTimeOver = nobodyArranged = false;
    kindMauBinh = sendCount = 0;
    standings.reset();
    for (int number = 1; number <= Board::seats; ++number) gameMovie.seatOf(number).reset();
    gameMovie.CardOwner->RemoveAll();
    gameMovie.autoChoiceCardMc->parseData({}, {});
    gameMovie.notice3Chi_mc->reset();
    gameMovie.showKetQua3Chi();
    gameMovie.seats->each([this](Panel& panel) { gameMovie.showBinhXong(panel, false); });
    CardMatch::clearUI();
}

void GUIProcess::userExit(Id user) {
    CardMatch::userExit(user);
    if (user != Global::getInstance().MyInfo().userId()) return;
    gameMovie.notice3Chi_mc->visible = false;
    gameMovie.hideBinhLung();
}

void GUIProcess::breakOff() {
    if (phase != showDown) phase = none;
    CardMatch::breakOff();
}

void GUIProcess::showButtons() {
    bool plays = MPlayerNo() > 0, mayPress = plays && phase == arranging, isInTime = mayPress && !isTimeOver;
    gameMovie.CardOwner->visible = mayPress || (plays && phase == dealing);
    gameMovie.CardOwner->childrenTouchable = mayPress;
    gameMovie.maskOnArrange_mc->visible = mayPress;
    gameMovie.seats->setVeiled(mayPress);
    gameMovie.autoChoiceCardMc->visible = mayPress && !gameMovie.autoChoiceCardMc->isEmpty();
    gameMovie.doiChi_btn->visible = mayPress;
    gameMovie.sapXep_btn->visible = isInTime;
    auto only = [](bool holds, auto& button) { return holds ? button.get() : nullptr; };
    gameMovie.turnBar->show(false, // nobody has a turn of his own
                            {only(isInTime, gameMovie.binhXong_btn),
                             only(isInTime && kindMauBinh > 0, gameMovie.mauBinh_btn),
                             only(plays && phase == ready && !isTimeOver, gameMovie.doiBai_btn)},
                            isWaiting);
    gameMovie.showTextMauBinh(gameMovie.mauBinh_btn->visible ? nameOfSpecial(kindMauBinh) : "");
    if (!plays || (phase != arranging && !waits())) gameMovie.setSeconds(-1);
    makeRoomForHand(plays && phase != none);
}

// --- The deal.

void GUIProcess::ReceiveDealCard(const Json& message) {
    // What a show-down that still runs comes to can be read later.
    if (phase == showDown && standings)
        gameMovie.host.globalComponents().setMatchResult(table::resultText(*standings));
    start(base::member(message, Keys::UPDATE_PLAYER_INFO));
    alignSeats();
    auto& suggestions = base::member(message, Keys::LIST_BINHSAN);
    std::vector<std::string> names{""};
    for (auto key : {"MauThau", "Dzach", "Thu", "Xam", "Sanh", "Thung", "CuLu", "TuQuy", "ThungPhaSanh"})
        names.push_back(gameMovie.text(key));
    gameMovie.autoChoiceCardMc->parseData(suggestions, names);
    prepareHand(message, Keys::LIST_CARD, base::integer(message, Keys::MAUBINH_TYPE));
    if (MPlayerNo() > 0 && kindMauBinh == 0) report();
    auto& hand = *gameMovie.CardOwner;
    deal(1, cardsEach,
         {.place =
              [x = hand.x, y = hand.y](int round) {
                  Point place = BoxCardsOwner::placeOf(round);
                  return Point{x + place.x, y + place.y};
              },
          .scale = BoxCardsOwner::WCARD / 58});
}

void GUIProcess::prepareHand(const Json& message, const char* key, int special) {
    kindMauBinh = special;
    if (MPlayerNo() == 0) return;
    phase = dealing;
    Cards dealtCards = readCards(base::member(message, key));
    if (kindMauBinh == 0) {
        Rule::XepGiam(dealtCards);
        isSorted = true;
    }
    gameMovie.CardOwner->x = gameMovie.autoChoiceCardMc->isEmpty() ? handX : handBesideSuggestions;
    gameMovie.CardOwner->AddCards(dealtCards);
}

void GUIProcess::alignSeats() {
    each([this](XapXamUser& user) {
        auto panel = panelOf(user.playerNo);
        bool isMine = panel && panel->isMe && panel->PositionSeat == user.position;
        gameMovie.seatOf(user.playerNo).alignUI(gameMovie.seats->placeOfSeat(user.position), isMine);
    });
}

void GUIProcess::landed(int playerNo, int round) {
    if (playerNo == MPlayerNo()) {
        gameMovie.CardOwner->ShowCard(round);
    } else if (mainBoard.getUserByPlayerNo(playerNo)) {
        gameMovie.seatOf(playerNo).AddCard();
    }
}

void GUIProcess::dealt() {
    tellServer(Requests::dealCardComplete());
    gameMovie.CardOwner->ShowAll();
    each([this](XapXamUser& user) {
        if (user.playerNo != MPlayerNo()) gameMovie.seatOf(user.playerNo).showPile();
    });
    // With nobody left to play against he waits for the server.
    if (mainBoard.getNumPlaying() != 1) startArranging();
}

void GUIProcess::startArranging(std::optional<int> left) {
    int mine = MPlayerNo(), seconds = left.value_or(Global::getInstance().setup.betTime);
    if (phase == dealing) phase = arranging;
    if (mine == 0 || seconds < 1) return;
    enableTimer(mine, left);
    if (!left && isReadLate()) return;
    gameMovie.setSeconds(seconds);
    if (auto panel = panelOf(mine)) {
        panel->setUpdateTimerClockFunction({this, [this, seconds](float passed) {
                                                if (hasServer())
                                                    gameMovie.setSeconds(seconds - static_cast<int>(passed));
                                            }});
    }
}

bool GUIProcess::hasServer() const {
    auto& client = net::VeskClient::getInstance();
    return net::VeskClient::isConnectLocal || client.isConnected(client.defaultSocket);
}

void GUIProcess::playTurnSound() { stage::Stage::current().speaker.play("turn"); }

// His cards can still be moved until the show-down.
void GUIProcess::onTimeOut() {
    isTimeOver = true;
    showButtons();
}

// --- Arranging.

void GUIProcess::tellServer(const Json& body) {
    if (!net::VeskClient::isConnectLocal) send(body);
}

void GUIProcess::report() {
    gameMovie.CardOwner->setSended(false);
    tellServer(Requests::listCardBinh(MPlayerNo(), gameMovie.CardOwner->cards(), ++sendCount));
}

// Beside rows that can't stand the mark would read as praise.
void GUIProcess::ReceiveListCardBinh(const Json& message) {
    auto chi = Rule::splitChi(gameMovie.CardOwner->cards());
    if (base::integer(message, Keys::SENDED_COUNT) == sendCount)
        gameMovie.CardOwner->setSended(Rule::CheckCHI(chi) == 0);
}

void GUIProcess::onSapXep() {
    Cards cards = gameMovie.CardOwner->cards();
    if (isSorted)
        cards = Rule::SortStyle(cards, false);
    else
        Rule::XepGiam(cards);
    isSorted = !isSorted;
    gameMovie.CardOwner->arrange(Rule::sortChi(cards)); // as they will lie when all hands are open
    report();
}

void GUIProcess::onDoiChi() {
    Cards cards = gameMovie.CardOwner->cards();
    if (cards.size() != cardsEach) return;
    Cards middle(cards.begin() + 3, cards.begin() + 8), last(cards.begin() + 8, cards.end());
    Rule::XepGiam(middle);
    Rule::XepGiam(last);
    std::ranges::copy(last, cards.begin() + 3);
    std::ranges::copy(middle, cards.begin() + 8);
    gameMovie.CardOwner->arrange(cards);
    report();
}

void GUIProcess::callBackOrderListCard(const Cards& suggestion) {
    if (!std::ranges::is_permutation(suggestion, gameMovie.CardOwner->cards())) return;
    gameMovie.CardOwner->arrange(suggestion);
    report();
}

void GUIProcess::onBinhXong() {
    Cards cards = gameMovie.CardOwner->cards();
    auto user = mainBoard.getUserByPlayerNo(MPlayerNo());
    if (!user || cards.size() != cardsEach) return;
    if (user->CheckCHI(cards) != 0) return gameMovie.showBinhLung();
    layDownReady(cards);
    say(Requests::binhXong(MPlayerNo(), cards, mainBoard.StartMatchTime));
    report();
}

void GUIProcess::layDownReady(const Cards& cards, bool isDeclared) {
    phase = isDeclared ? declared : ready;
    mainBoard.getUserByPlayerNo(MPlayerNo())->cardList = cards;
    gameMovie.hideBinhLung();
    gameMovie.seatOf(MPlayerNo()).open(Rule::splitChi(cards));
    if (isDeclared) gameMovie.seatOf(MPlayerNo()).showName(nameOfSpecial(kindMauBinh));
    showButtons();
}

void GUIProcess::onDoiBai() {
    arrangeAgain();
    say(Requests::doiBai(MPlayerNo(), mainBoard.StartMatchTime));
}

void GUIProcess::arrangeAgain() {
    if (MPlayerNo() == 0 || !waits()) return;
    phase = arranging;
    gameMovie.seatOf(MPlayerNo()).reset();
    showButtons();
}

// It can't be taken back, only refused.
void GUIProcess::onMauBinh() {
    Cards cards = gameMovie.CardOwner->cards();
    if (MPlayerNo() == 0 || cards.size() != cardsEach) return;
    const Cards declaredCards = cards;
    Rule::XepGiam(cards);
    isSorted = true;
    gameMovie.CardOwner->arrange(cards);
    layDownReady(cards, true);
    say(Requests::autoMauBinh(declaredCards, MPlayerNo(), mainBoard.StartMatchTime));
}

void GUIProcess::say(const Json& move) {
    unheard.stop();
    said = move;
    sendMove(move);
}

// Nothing was said of his move. The club may tell only the others, or still deal, and not have heard it: so
// he says it again until he hears anything. Where it is known, that changes nothing.
void GUIProcess::passedOver() {
    answered();
    sayAgain();
    repeat();
}

void GUIProcess::repeat(int times) {
    unheard.count = times;
    unheard.restart();
}

void GUIProcess::sayAgain() {
    // After his time he can't get ready any more: then he had better not take it back.
    bool mayChange = phase == arranging && !isTimeOver;
    if (MPlayerNo() > 0 && (waits() || mayChange)) send(said);
}

// Perhaps it refuses what is known, or is about something else. Once more does for both.
void GUIProcess::onError() {
    if (unheard.isRunning()) repeat(1);
    CardMatch::onError();
}

void GUIProcess::heard() {
    unheard.stop();
    answered();
}

// An error has come, perhaps about something else. Who wanted to be ready isn't; who wanted to arrange again
// is still ready with the hand that he had laid down, and says so, in case that he isn't.
void GUIProcess::refused() {
    auto own = mainBoard.getUserByPlayerNo(MPlayerNo());
    if (own && phase == arranging) {
        gameMovie.CardOwner->arrange(own->cardList);
        layDownReady(own->cardList);
        said = Requests::binhXong(own->playerNo, own->cardList, mainBoard.StartMatchTime);
        return passedOver();
    }
    arrangeAgain();
    CardMatch::refused();
}

std::string GUIProcess::nameOfSpecial(int type) const {
    constexpr const char* names[]{"BACHISANH", "BACHITHUNG", "6DOI", "SANH13", "SANHRONG",
                                  "12DO1DEN",  "12DEN1DO",   "13DO", "13DEN"};
    if (type < Rule::_3CHISANH || type > Rule::_13DEN) return "";
    return gameMovie.text(std::string("{ButtonText_") + names[type - Rule::_3CHISANH] + "}");
}

// --- Answers, to him and about the others.

bool GUIProcess::isRefused(const Json& message, std::initializer_list<const char*> quiet) {
    std::string reason = base::text(message, Keys::ERROR_MSG);
    if (base::member(message, Keys::ERROR_CODE).is_null() && reason.empty()) return false;
    if (base::integer(message, Keys::COMMAND) != base::integer(said, Keys::COMMAND))
        return true; // he has thought better of it since
    auto is = [&](const char* key) { return gameMovie.text(key) == reason; };
    // What he has said before may be refused because it is known.
    if (!unheard.isRunning() && std::ranges::none_of(quiet, is)) {
        gameMovie.host.globalComponents().compoNotify().Show(reason);
        arrangeAgain();
    }
    heard();
    if (waits() && is("StartGameInValid")) repeat(); // the club still deals
    return true;
}

// Of himself he hears it as the answer to his move.
void GUIProcess::hearWhoIsReady(const Json& message, bool isReady) {
    auto panel = panelOf(base::integer(message, Keys::PLAYER_NO));
    if (!panel) return;
    if (!panel->isMe) return gameMovie.showBinhXong(*panel, isReady);
    if (waits() == isReady) heard();
}

void GUIProcess::ReceiveBinhXong(const Json& message) {
    if (!isRefused(message, {"StartGameInValid", "UserBinhRoi"})) hearWhoIsReady(message, true);
}

void GUIProcess::ReceiveDoiBai(const Json& message) {
    if (!isRefused(message, {"StartGameInValid"})) hearWhoIsReady(message, false);
}

void GUIProcess::ReceiveMauBinh(const Json& message) {
    if (!isRefused(message, {}) && phase == declared) heard();
}

} // namespace maubinh
