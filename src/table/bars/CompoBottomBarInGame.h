#pragma once
#include "stage/BitmapText.h"
#include "stage/Motion.h"
#include "table/seat/CompoTooltipChat.h"
#include "ui/ClipButton.h"

namespace table {

// The bar over the lower edge of a table: chat, emotions, the player's coins, the strip that runs while it is
// his turn, and the menu above. It tells its owner what was pressed; the menu closes after each choice.
class CompoBottomBarInGame : public ui::ZVSprite {
public:
    CompoBottomBarInGame();

    base::Call<> onChat, onEmotion, onLeave, onSound, onResult, onSettings, onCoins;
    std::function<bool()> hasResult = [] { return true; };   // there is one to look at
    std::function<bool()> sellsCoins = [] { return false; }; // to whom taps on his own

    void SetCoin(double coin);
    // The strip, from edge to edge of the window, shrinks to nothing within so many seconds.
    void StartClock(int seconds);
    void StopClock();
    // In place of the buttons, for eight seconds.
    void playEmotion(const std::string& name);
    void appendChat(const std::string& text) { tooltipChat->AppendText(text, std::chrono::seconds(3)); }
    // What it offers depends on the loaded game, and on playing offline.
    void reset(bool offline);
    void showSound(bool on);
    bool closeMenu(); // false when it isn't open

private:
    void onMenu();
    void showTurn(float left); // from 1 to 0
    void arrangeMenu();
    void onReleased(stage::Event& event);
    void listen(const std::string& part, base::Call<> CompoBottomBarInGame::*call);

    // Below the open menu: a tap on the table that closes it does nothing else, like bet, deal or draw a
    // card. What a player holds at the lower edge, and its buttons, still answer at once: there he means his
    // move.
    Ref<stage::Sprite> besideMenu = addNew<stage::Sprite>("besideMenu");
    Ref<stage::Clip> panel = addNew<stage::Clip>("panel", "BottomBarMC");
    Ref<stage::Clip> menu;
    Ref<ui::ClipButton> btnChat, btnEmo, btnMenu;
    Ref<stage::Sprite> strip = addNew<stage::Sprite>("strip");
    Ref<stage::Sprite> stripEnd = addNew<stage::Sprite>("stripEnd");
    Ref<stage::Motion> turn;
    Ref<stage::Sprite> emotion = addNew<stage::Sprite>("emotion");
    Ref<CompoTooltipChat> tooltipChat = addNew<CompoTooltipChat>("tooltipChat_mc");
    base::Timer timoutEmotion;
    bool offline = false;
    bool isMenuOpen = false; // or opening; while it closes it still shows
};

} // namespace table
