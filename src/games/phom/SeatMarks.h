#pragma once
#include "games/cards/ActionButton.h"
#include "stage/Clip.h"
#include "table/seat/CoinEffect.h"
#include "ui/ZVSprite.h"

namespace phom {

using stage::Point;
using stage::Ref;

inline const cards::Atlas atlasPhom{"41", "atlasPhom"};

// What is to be known of a player, over his panel: that he begins the round (a star), that he lays down last
// (a flag), and how the match has ended for him. The player at this device has his marks around his cards.
class SeatMarks : public ui::ZVSprite {
public:
    SeatMarks();
    // By his panel, or with none, by where his row of cards begins.
    void alignUI(int place, std::optional<float> ownCards);

    void showStar(bool isShown) { star_mc->visible = isShown; }
    void showChot(bool isShown) { an_chot_mc->visible = isShown; }

    // The banners of a result.
    enum Kind { U = 1, U_TRON, U_THONG, U_KHAN, DEN, DONG_HOA, DONG_HOA_TRANG, MOM, U_THONG_KEP };
    void playWinOrLoseEffect(Kind kind) { show(*hieuUngThangThua_mc, kind); }
    void playUThongEffect(Kind kind); // a win or a loss has been told already: nothing
    void playDongHoaOrDongHoaTrangEffect(Kind kind) { show(*hieuUngDongHoa_mc, kind); }
    void showDiem(const std::string& score);
    void showWinnerOrder(int place) { rank->showRank(place); }
    void showEffectWinJackpot(double coins);
    void reset(); // of the result

private:
    void show(stage::Sprite& banner, Kind kind);

    const Ref<stage::Clip> star_mc = addNew<stage::Clip>("Star_mc", "FirstStar");
    const Ref<stage::Clip> an_chot_mc = addNew<stage::Clip>("AnChot_mc", "AnChot_mc");
    const Ref<stage::Clip> diem_mc = addNew<stage::Clip>("Diem_mc", "Diem_mc");
    const Ref<table::RankEffect> rank = addNew<table::RankEffect>("rank");
    const Ref<stage::Clip> winJackpot_mc = addNew<stage::Clip>("winJackpot_mc", "WinJackpot_mc");
    const Ref<stage::Sprite> hieuUngThangThua_mc = addNew<stage::Sprite>("HieuUngThangThua_mc");
    const Ref<stage::Sprite> hieuUngDongHoa_mc = addNew<stage::Sprite>("HieuUngDongHoa_mc");
    float bannerWidth = 0;
};

} // namespace phom
