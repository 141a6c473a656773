#include "base/Text.h"
#include "games/maubinh/GUIProcess.h"
#include "games/maubinh/VureVarAdo.h"
#include "session/Global.h"
#include "stage/Clip.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

// All hands are compared, step by step, and the match ends.
namespace maubinh {

using namespace std::chrono_literals;
using Keys = BXXJSONKeys;
using Rule = XapXamRule;
using session::Global;

namespace {

constexpr base::Time firstStep = 3s, nextStep = 4s, handsFollow = 1s;
// The steps of Board::sttChi: so many chi are compared, or only special hands and aces are left.
constexpr int allChi = 3, specialOnly = 4, lastShown = 5;

void play(const char* sound) { stage::Stage::current().speaker.play(sound); }

} // namespace

void GUIProcess::ReceiveViewAll(const Json& message) {
    if (!Global::getInstance().isPlaying() || mainBoard.totalPlayer == 0) return;
    phase = showDown;
    breakOff();
    gameMovie.hideBinhLung();
    gameMovie.seats->each([this](Panel& panel) { gameMovie.showBinhXong(panel, false); });
    readResults(message);
    chooseFirstStep();
    play("flip");
    timerDisplayChi.restart(firstStep);
}

void GUIProcess::readResults(const Json& message) {
    mainBoard.hasUserMauBinh = mainBoard.hasSapHam = mainBoard.hasUserAch = false;
    each([&](XapXamUser& user) {
        auto at = static_cast<std::size_t>(user.playerNo - 1);
        auto& row = base::element(base::listOf(message, Keys::RESULT_DATA), at);
        auto value = [&](std::size_t field) { return base::integer(base::element(row, field)); };
        user.mauBinhType = value(0);
        user.demChiExit = value(2);
        user.demChiAW = value(3);
        user.demChiAch = value(4);
        user.demChiSapHam = value(5);
        user.demChi_Arr = {value(6), value(7), value(8)};
        user.totalChi = 0;
        user.isCalcMB = false;
        user.cardList = readCards(base::element(base::listOf(message, Keys::LIST_CARD), at));
        bool isWhole = user.cardList.size() == 13;
        user.isAlreadyBinh =
            isWhole && base::flag(base::element(base::listOf(message, Keys::READY_LIST), at));
        bool isMisarranged = isWhole && user.CheckCHI(user.cardList) != 0;
        mainBoard.hasUserMauBinh |= user.mauBinhType > 0;
        mainBoard.hasUserAch |= user.demChiAch > 0;
        mainBoard.hasSapHam |= user.demChiSapHam > 0;

        auto& seat = gameMovie.seatOf(user.playerNo);
        seat.reset();
        if (user.isAlreadyBinh) {
            seat.layDown();
            // Such a hand loses each chi, or the club counts otherwise.
            bool hasLost = user.isAvailable && user.mauBinhType == 0 && std::ranges::max(user.demChi_Arr) < 0;
            // "Done" refuses such a hand: he himself just wasn't ready in time.
            if (isMisarranged && hasLost)
                seat.showName(user.playerNo == MPlayerNo() ? gameMovie.text("ChuaBinh")
                                                           : stage::Clip::caption("misarranged"));
        } else if (user.isAvailable) {
            if (isWhole && user.playerNo == MPlayerNo())
                seat.open(user.chi);
            else
                seat.layDown();
            seat.showName(gameMovie.text("ChuaBinh"));
        }
    });
}

void GUIProcess::chooseFirstStep() {
    int available = mainBoard.getNumPlaying(), arranged = 0, arrangedHere = 0;
    each([&](XapXamUser& user) {
        arranged += user.isAlreadyBinh;
        arrangedHere += user.isAlreadyBinh && user.isAvailable;
    });
    nobodyArranged = arrangedHere == 0;
    mainBoard.sttChi = 0;
    mainBoard.currentChi = 1;
    if (available > 1 && arranged > 0) {
        bool isDecided = (mainBoard.hasUserMauBinh && mainBoard.totalPlayer == 2) || mainBoard.isAllMB();
        if (isDecided) mainBoard.sttChi = specialOnly;
        return;
    }
    mainBoard.sttChi = allChi;
    each([this](XapXamUser& user) { openHand(user); });
}

// A special hand needs no arranging.
void GUIProcess::openHand(XapXamUser& user) {
    auto& seat = gameMovie.seatOf(user.playerNo);
    bool isSpecial = user.mauBinhType > 0 && user.cardList.size() == 13;
    if (user.isAlreadyBinh || isSpecial) seat.open(user.chi);
    if (isSpecial) seat.showName(nameOfSpecial(user.mauBinhType));
}

void GUIProcess::showNextStep() {
    timerDisplayChi.restart(nextStep);
    showStep();
}

bool GUIProcess::showStep() {
    int& step = mainBoard.sttChi;
    if (nobodyArranged || step >= lastShown) {
        endShowDown();
    } else if (step < allChi && !mainBoard.hasUserMauBinh) {
        ++step;
        compareChi();
        if (step == allChi && !mainBoard.hasSapHam && !mainBoard.hasUserAch) step = lastShown;
        return true;
    } else if (step != allChi && mainBoard.hasUserMauBinh) {
        showSpecialHands();
        if (step == specialOnly && !mainBoard.hasUserAch) step = lastShown;
    } else if (step == allChi && mainBoard.hasSapHam) {
        showSapHam();
    } else if (mainBoard.hasUserAch) {
        showAces();
        if (step == specialOnly) step = lastShown;
    } else {
        endShowDown();
    }
    return false;
}

void GUIProcess::compareChi() {
    int chi = mainBoard.currentChi++ - 1;
    if (chi >= allChi) return;
    gameMovie.showKetQua3Chi(chi + 1);
    each([&](XapXamUser& user) {
        bool isSpecial = user.mauBinhType > 0;
        int won = isSpecial ? user.demChiAW : user.demChi_Arr[static_cast<std::size_t>(chi)];
        if (user.isAlreadyBinh && !isSpecial) gameMovie.seatOf(user.playerNo).compare(user.chi, chi, won);
        showWon(user, "NumChi", won, isSpecial ? -1 : chi);
    });
    play("slap");
}

// One result beside its player; mine go into the panel, with what they come to.
void GUIProcess::showWon(XapXamUser& user, const char* key, int won, int cell) {
    if (user.playerNo != MPlayerNo()) {
        std::string text = base::replaceFirst(gameMovie.text(key), "{0}", withSign(won));
        return gameMovie.seatOf(user.playerNo).showNotice(text, won > 0);
    }
    if (cell >= 0) gameMovie.notice3Chi_mc->show(cell, won);
    // A special hand wins once, whatever is compared after it.
    if (user.mauBinhType == 0 || !std::exchange(user.isCalcMB, true)) user.totalChi += won;
    showTotal(user.totalChi);
}

void GUIProcess::showTotal(int chi) { gameMovie.notice3Chi_mc->showTotal(gameMovie.text("TotalChi"), chi); }

void GUIProcess::showSpecialHands() {
    mainBoard.hasUserMauBinh = false;
    each([this](XapXamUser& user) {
        openHand(user);
        if (user.mauBinhType > 0 && user.playerNo == MPlayerNo()) play("bigwin");
        if (user.isAvailable) showWon(user, "NumChi", user.demChiAW);
    });
}

void GUIProcess::showSapHam() {
    mainBoard.hasSapHam = false;
    gameMovie.showKetQua3Chi();
    each([this](XapXamUser& user) {
        openHand(user);
        if (user.demChiSapHam == 0) return;
        gameMovie.seatOf(user.playerNo).showSapHam(user.demChiSapHam);
        if (user.playerNo != MPlayerNo()) return showWon(user, "NumChi", user.demChiSapHam);
        play(user.demChiSapHam > 0 ? "win" : "lose");
        if (standings) showTotal(user.numChi - user.demChiAch);
    });
}

void GUIProcess::showAces() {
    mainBoard.hasUserAch = false;
    gameMovie.showKetQua3Chi();
    each([this](XapXamUser& user) {
        gameMovie.seatOf(user.playerNo).showSapHam(0);
        openHand(user);
        showWon(user, "NumAch", user.demChiAch, NewNotice3Chi_mc::aces);
        if (standings && user.playerNo == MPlayerNo()) showTotal(user.numChi);
    });
}

// --- The end.

void GUIProcess::endShowDown() {
    timerDisplayChi.stop();
    gameMovie.showKetQua3Chi();
    each([this](XapXamUser& user) {
        auto& seat = gameMovie.seatOf(user.playerNo);
        seat.showSapHam(0);
        seat.endComparison();
    });
    settle();
}

// Records are "user_cards_chi_…", each with a "@" before it; names come last in them.
std::string GUIProcess::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) {
    constexpr std::size_t needed = 11;
    std::map<Id, int> totals;
    for (auto& record : base::split(moreInfo, "@")) {
        auto fields = base::split(record, "_");
        if (fields.size() < needed) continue;
        totals.emplace(base::readId(Json(fields[0])).value_or(0), base::integer(Json(fields[2])));
    }
    standings = table::readResult(resultData);
    // Most coins first; of equals, who comes later.
    std::ranges::reverse(*standings);
    std::ranges::stable_sort(*standings, std::greater(), &table::ResultLine::coins);
    for (auto& line : *standings) {
        auto total = totals.find(line.userId);
        if (total == totals.end()) continue;
        int chi = total->second;
        if (auto user = static_cast<XapXamUser*>(mainBoard.getUserById(line.userId))) user->numChi = chi;
        line.notes = base::replaceFirst(gameMovie.text(chi > 0 ? "{CHIAN}" : "{CHITHUA}"), "[CHI]",
                                        std::to_string(std::abs(chi)));
    }
    bool mayHandsFollow = Global::getInstance().isPlaying() && phase != showDown && !standings->empty() &&
                          mainBoard.getNumPlaying() > 1;
    if (mayHandsFollow) {
        waitForHands();
    } else if (!timerDisplayChi.isRunning()) {
        settle();
    }
    return "";
}

// What they come to may be told just before them.
void GUIProcess::waitForHands() {
    phase = showDown;
    mainBoard.sttChi = lastShown;
    timerDisplayChi.restart(handsFollow);
    breakOff();
}

// When all have seen the hands, and the server has told what they come to.
void GUIProcess::settle() {
    auto lines = standings.value_or(std::vector<table::ResultLine>());
    breakOff();
    phase = over;
    for (auto& line : lines) {
        auto panel = gameMovie.seats->of(line.userId);
        if (panel) panel->showEffectCoin(line.coins);
        if (line.isMe() && line.coins != 0) play(line.coins > 0 ? "coin" : "lose");
        if (auto user = mainBoard.getUserByPlayerNo(MPlayerNo()); user && line.isMe())
            showTotal(user->numChi);
    }
    std::string result = table::resultText(lines);
    if (Global::getInstance().isPlaying()) {
        gameMovie.host.finishMatch(result);
        gameMovie.dealCards_btn->matchOver();
    } else { // the server tells late what it came to, and who deals next
        gameMovie.host.globalComponents().setMatchResult(result);
        gameMovie.setDisplayDealerButton(Global::getInstance().whoDeals());
    }
    each([this](XapXamUser& user) { gameMovie.seats->updateCompoUserInfoPlay(user.userId); });
    showButtons();
}

} // namespace maubinh
