#pragma once
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// The plate at the top right of a table: its room, the match, the turn time and the bet.
class CompoHeaderBarInGame : public ui::ZVSprite {
public:
    CompoHeaderBarInGame();
    void SetBoardID(const std::string& text) { set(boardid, text); }
    void SetMatchID(const std::string& text) { set(matchid, text); }
    void SetBetCoin(const std::string& text) { set(betCoin, text); }
    void SetTimeOut(const std::string& seconds) { set(timeout, seconds); }
    void ClearAll() { visible = false; }

private:
    void set(std::string& value, const std::string& text);
    void draw();

    std::string boardid, matchid, betCoin, timeout;
    Ref<stage::Clip> plate = addNew<stage::Clip>("plate", "Panel");
    Ref<stage::Text> room, bet, time;
    Ref<stage::Clip> coin = addNew<stage::Clip>("coin", "GoldIcon");
};

} // namespace table
