#pragma once
#include "games/tienlen/TienLenMN.h"
#include "kit/TableHost.h"

// Tiến lên in the real table host. For tests and measures.
class TienLenTable : public TableHost<tienlen::TienLenMN> {
public:
    explicit TienLenTable(stage::Stage& root) : TableHost(40, "tlmn.txt", &root) {}

    // The player takes his seat at the board for offline play.
    void enter(double coins = 100000) {
        launch();
        playOffline(coins);
    }

    // When it is his turn, he tries one more card of his hand, until one is allowed, and else passes.
    void play() {
        auto panel = game->seats->at(1);
        auto& hand = *game->CardOwner;
        if (!panel || !panel->find("clock_mc")->visible || hand.Cards().empty()) {
            tried = 0;
        } else if (tried < hand.Cards().size()) {
            std::size_t before = hand.Cards().size();
            hand.select({hand.Cards()[tried++]});
            click(game->play_btn);
            if (hand.Cards().size() != before) tried = 0;
        } else {
            click(game->pass_btn);
        }
    }
    // Buttons may have no pictures here, so that a press can't meet them.
    static void click(stage::Button* button) {
        if (!button->isShown() || !button->isEnabled())
            throw std::logic_error(button->name + " can't be pressed");
        button->raise(stage::Pointer::click);
    }

private:
    std::size_t tried = 0;
};
