#include "games/phom/SeatMarks.h"
#include "stage/Text.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"

namespace phom {

namespace {

constexpr float disc = 34, score = 110; // as wide as they are drawn

// Middles, but of the score its left edge.
struct Places {
    Point star, chot, score, banner;
    float bannerWidth;
};
constexpr Places atPanel[]{{{454, 652}, {454, 690}, {457, 517}, {512, 640}, 150},
                           {{1150, 335}, {1150, 373}, {1153, 200}, {1208, 325}, 150},
                           {{512, 104}, {512, 142}, {515, 170}, {570, 95}, 150},
                           {{135, 388}, {135, 426}, {22, 455}, {77, 378}, 150}};

void centre(stage::Node& mark, Point middle) { mark.place(middle.x - disc / 2, middle.y - disc / 2); }

} // namespace

SeatMarks::SeatMarks() {
    touchable = childrenTouchable = false;
    star_mc->visible = an_chot_mc->visible = false;
    winJackpot_mc->place(475, 190);
    rank->place(534, 350); // only the player himself has it here
    rank->scaleX = rank->scaleY = 0.6f;
    reset();
}

void SeatMarks::alignUI(int place, std::optional<float> ownCards) {
    Places at = atPanel[std::clamp(place, 1, 4) - 1];
    if (ownCards) at = {{*ownCards - 20, 520}, {*ownCards - 20, 558}, {648, 384}, {640, 450}, 240};
    centre(*star_mc, at.star);
    centre(*an_chot_mc, at.chot);
    diem_mc->place(at.score.x, at.score.y);
    hieuUngThangThua_mc->place(at.banner.x, at.banner.y);
    hieuUngDongHoa_mc->place(at.banner.x, at.banner.y - at.bannerWidth * 0.3f);
    bannerWidth = at.bannerWidth;
}

void SeatMarks::show(stage::Sprite& banner, Kind kind) {
    constexpr const char* textures[]{"",    "U",       "UTron",        "UThong", "UKhan",
                                     "Den", "DongHoa", "DongHoaTrang", "Mom",    "Thong"};
    auto picture =
        ui::AssetsLoader::getBitmapDataTextureOfAtlas(textures[kind], atlasPhom.gameId, atlasPhom.name);
    banner.drawing().clear();
    banner.visible = true;
    if (!picture) return;
    banner.drawing().image(picture, Point{-picture->width() / 2, -picture->height() / 2});
    banner.scaleX = banner.scaleY = bannerWidth / picture->width();
}

void SeatMarks::playUThongEffect(Kind kind) {
    if (!hieuUngThangThua_mc->visible) show(*hieuUngThangThua_mc, kind);
}

void SeatMarks::showDiem(const std::string& text) {
    diem_mc->visible = true;
    diem_mc->find<stage::Text>("txt")->setText(text);
}

void SeatMarks::showEffectWinJackpot(double coins) {
    winJackpot_mc->visible = true;
    winJackpot_mc->find<stage::Text>("txt")->setText(ui::Format::MobileCoinFormat(coins));
}

void SeatMarks::reset() {
    rank->removeAll();
    winJackpot_mc->visible = diem_mc->visible = hieuUngThangThua_mc->visible = hieuUngDongHoa_mc->visible =
        false;
}

} // namespace phom
