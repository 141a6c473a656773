#pragma once
#include "games/cards/CardMatch.h"
#include "games/maubinh/rules/Board.h"
#include "table/ResultLine.h"

namespace maubinh {

using net::Id;
class VureVarAdo;

// A match of Mậu binh at the table: everybody arranges his hand at the same time, then all are compared.
class GUIProcess : public cards::CardMatch {
public:
    explicit GUIProcess(VureVarAdo& gameMovie);

    // Always empty: the match ends with its show-down, which tells the host.
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void processGameDataForReconnect(const Json& data) override;
    void processGameDataForViewer(const Json& data) override;
    void clearUI() override;
    void userExit(Id user) override;
    void breakOff() override;
    void onError() override;
    void showButtons() override;
    void alignSeats(); // everybody's cards lie at his seat, also when he has left it

    // --- What the player does with his hand.
    void onSapXep();   // sorts it, by rank and by suit in turns
    void onDoiChi();   // the two rows of five change places
    void onBinhXong(); // he is ready
    void onDoiBai();   // and takes it back
    void onMauBinh();  // declares his special hand
    void callBackOrderListCard(const Cards& suggestion);
    void report(); // how his cards stand now

    Board& mainBoard = static_cast<Board&>(players);

private:
    // --- GUIProcess.cpp: the deal, and arranging.
    void ReceiveDealCard(const Json& message);
    void ReceiveBinhXong(const Json& message);
    void ReceiveDoiBai(const Json& message);
    void ReceiveMauBinh(const Json& message);
    void ReceiveListCardBinh(const Json& message);
    void prepareHand(const Json& message, const char* cards, int special);
    void landed(int playerNo, int round) override;
    void dealt() override;
    void startArranging(std::optional<int> left = {}); // without it he has the whole time
    bool hasServer() const;
    void playTurnSound() override;
    void onTimeOut() override;
    void refused() override;
    void passedOver() override;
    void say(const Json& move);
    void sayAgain();
    void repeat(int times = 0); // 0: until he hears of it
    void heard();               // the club knows his last move, or has refused it
    void layDownReady(const Cards& cards, bool isDeclared = false);
    bool waits() const { return phase == ready || phase == declared; } // for the others
    void arrangeAgain();
    bool isRefused(const Json& message, std::initializer_list<const char*> quiet);
    void hearWhoIsReady(const Json& message, bool isReady);
    std::string nameOfSpecial(int type) const;
    void tellServer(const Json& body); // what an offline table doesn't ask for

    // --- ShowDown.cpp.
    void ReceiveViewAll(const Json& message);
    void readResults(const Json& message);
    void chooseFirstStep();
    void showNextStep();
    bool showStep(); // whether it was a comparison of chi
    void compareChi();
    void showSpecialHands();
    void showSapHam();
    void showAces();
    void showWon(XapXamUser& user, const char* key, int won, int cell = -1);
    void showTotal(int chi);
    void openHand(XapXamUser& user);
    void endShowDown();
    void waitForHands();
    void settle();
    template <class F> void each(F act) {
        for (int number = 1; number <= mainBoard.totalPlayer; ++number) {
            auto user = mainBoard.getUserByPlayerNo(number);
            if (user && user->playerNo == number) act(*user);
        }
    }

    VureVarAdo& gameMovie;
    enum { none, dealing, arranging, ready, declared, showDown, over } phase = none; // over: hands lie open
    bool isTimeOver = false;
    int kindMauBinh = 0;   // the special hand that he was dealt
    bool isSorted = false; // by rank: the next sort goes by suit
    int sendCount = 0;     // reports since the deal
    Json said;             // his last move
    // While it runs he has said it more than once, and heard nothing.
    base::Timer unheard{std::chrono::seconds(3), this, &GUIProcess::sayAgain};

    bool nobodyArranged = false;
    base::Timer timerDisplayChi{std::chrono::seconds(4), this, &GUIProcess::showNextStep, 1};
    std::optional<std::vector<table::ResultLine>> standings; // from the end of the match
};

} // namespace maubinh
