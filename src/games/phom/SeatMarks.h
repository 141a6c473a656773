#pragma once
#include "games/cards/ActionButton.h"
#include "stage/BitmapText.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace phom {

using stage::Point;
using stage::Ref;

inline const cards::Atlas atlasPhom{"41", "atlasPhom"};

// What is to be known of a player, over the cards: that he begins the round (a star), that he lays down last
// (a flag), and how the match has ended for him. That stands on the hand that he opens, and for the player at
// this device in the middle of the table.
class SeatMarks : public ui::ZVSprite {
public:
    SeatMarks();
    // By his panel, or with none, by where his row of cards begins. `foot` is the middle of his hand's lower
    // edge; `isMe`: he is the player at this device.
    void alignUI(int place, std::optional<float> ownCards, Point foot, bool isMe);

    void showStar(bool isShown) { star_mc->visible = isShown; }
    void showChot(bool isShown) { an_chot_mc->visible = isShown; }

    // The banners of a result. A kind of U stands in a light.
    enum Kind { U = 1, U_TRON, U_THONG, U_KHAN, DONG_HOA = 6, DONG_HOA_TRANG, U_THONG_KEP = 9 };
    void playWinOrLoseEffect(Kind kind);
    void playUThongEffect(Kind kind); // another U has been told already: nothing
    void playDongHoaOrDongHoaTrangEffect(Kind kind);
    // His score, or what stands in its place; gold for the winner.
    void showDiem(const std::string& words, bool hasWon);
    void showWinnerOrder(int place); // of the player at this device
    void showCoins(double change);
    void showEffectWinJackpot(double coins);
    void reset(); // of the result

private:
    static void draw(stage::Sprite& word, Kind kind, float width);

    const Ref<stage::Clip> star_mc = addNew<stage::Clip>("Star_mc", "FirstStar");
    const Ref<stage::Clip> an_chot_mc = addNew<stage::Clip>("AnChot_mc", "AnChot_mc");
    const Ref<stage::Clip> place_mc = addNew<stage::Clip>("place_mc", "OwnPlace");
    // These stand around their origin.
    const Ref<stage::Sprite> tag = addNew<stage::Sprite>("tag");
    const Ref<stage::Clip> diem_mc = tag->addNew<stage::Clip>("Diem_mc", "Diem_mc");
    const Ref<stage::BitmapText> gain =
        addNew<stage::BitmapText>("gain", stage::BitmapFont::packaged("fontG"), "", stage::Align::center);
    const Ref<stage::BitmapText> loss =
        addNew<stage::BitmapText>("loss", stage::BitmapFont::packaged("fontB"), "", stage::Align::center);
    const Ref<stage::Sprite> hieuUngThangThua_mc = addNew<stage::Sprite>("HieuUngThangThua_mc");
    const Ref<stage::Clip> light = hieuUngThangThua_mc->addNew<stage::Clip>("light", "LightEffect");
    const Ref<stage::Sprite> hieuUngDongHoa_mc = addNew<stage::Sprite>("HieuUngDongHoa_mc");
    const Ref<stage::Clip> winJackpot_mc = addNew<stage::Clip>("winJackpot_mc", "WinJackpot_mc");
    bool isMe = false;
};

} // namespace phom
