#pragma once
#include "session/Global.h"

namespace table {

class GameLoaderController;

// The way to the board of a game on whose doors all bet. There is no lobby in which to choose one: he asks
// for those that the club lists, one after the other, until he is let in. Where nobody lets him in he is in
// the menu.
class BoardSearch : public base::Tied {
public:
    explicit BoardSearch(GameLoaderController& controller) : controller(controller) {}

    // Nobody has let him in yet.
    bool isOn() const;
    // There may be new boards. But whoever has asked for one is left to it.
    void look();
    // That one refuses him.
    void tryNext(const std::string& reason = "");
    // It has refused him without a word, unless that still comes.
    void expectReason();
    void stop();

    bool isAsking() const { return answer.isRunning(); }
    bool hasSeenBoards() const { return isAsking() || opening.isRunning(); }

private:
    bool asksForBoard();

    GameLoaderController& controller;
    std::set<session::Id> tried;
    base::Timer answer{{}, {this, [this] { tryNext(); }}, 1};
    // None is listed: the club may open one for whoever has come.
    base::Timer opening{std::chrono::seconds(5), {this, [this] { tryNext(); }}, 1};
};

} // namespace table
