#pragma once
#include "games/lieng/rules/MoreInfo.h"
#include "stage/Motion.h"
#include "table/ResultLine.h"

namespace lieng {

using base::Json;
class Lieng;
class LiengMatch;

// What the server says at the end of a match.
struct MatchResult {
    MatchResult(const Json& rows, const std::string& moreInfo);
    const MoreInfo* of(base::Id user) const;
    bool hasWon(int player) const;

    std::vector<table::ResultLine> lines;
    std::vector<MoreInfo> players;
    struct Payment {
        int player, pot;
        double amount;
        bool isLast; // he gets no more after it
    };
    std::vector<Payment> payments; // in their order
};

// The show-down: the hands open one after the other, each pot is paid to its winner, everybody sees his new
// stack, and the next match is near.
class OpenCardFakeHandler : public base::Tied {
public:
    OpenCardFakeHandler(Lieng& table, LiengMatch& match) : table(table), match(match) {}

    void take(const Json& message); // whose cards are which: comes with the result, mostly before it
    // `text` is for the result box.
    void openCardUserAndShowResultMatch(const MatchResult& result, const std::string& text);
    void stopClock(); // of a match that is over

private:
    std::vector<int> revealOrder() const;
    void open(int player, const MatchResult& result);
    void judge(const MatchResult& result, int paid = 0);
    void pay(const MatchResult::Payment& payment, const MatchResult& result);
    void showStacks(const MatchResult& result);
    void finish(const std::string& text);

    Lieng& table;
    LiengMatch& match;
    std::map<int, Cards> hands;                                  // by the players' numbers
    std::optional<std::pair<MatchResult, std::string>> unjudged; // so long its hands may still come
    bool upBoHet = false, isLatTay = false;
};

} // namespace lieng
