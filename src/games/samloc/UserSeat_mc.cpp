#include "games/samloc/UserSeat_mc.h"
#include "ui/AssetsLoader.h"

namespace samloc {

using Constants = SamLocConstants;

namespace {

struct Spot {
    stage::Point middle;
    float width;
};
constexpr Spot onPicture{{58, 94}, 140}; // across its foot
// The player's own panel lies under his cards: below them, between his coins and the seconds.
constexpr Spot inBar{{12, 129}, 112};

} // namespace

UserSeat_mc::UserSeat_mc() {
    name = "UserSeat_mc";
    touchable = childrenTouchable = false;
    reset();
}

void UserSeat_mc::show(const std::string& texture, bool isInBar) {
    auto& [middle, width] = isInBar ? inBar : onPicture;
    auto picture = ui::AssetsLoader::getBitmapDataTextureOfAtlas(texture, atlasSam.gameId, atlasSam.name);
    mark->drawing().clear();
    mark->visible = true;
    mark->place(middle.x, middle.y);
    if (!picture) return;
    mark->drawing().image(picture, stage::Point{-picture->width() / 2, -picture->height() / 2});
    mark->scaleX = mark->scaleY = width / picture->width();
}

void UserSeat_mc::playEffectSam_Bao_Cong(int kind, bool isMe) {
    if (kind == Constants::BAO && isMe) return; // he sees it
    show(kind == Constants::SAM   ? "Sam"
         : kind == Constants::BAO ? "Bao"
                                  : "Cong",
         kind == Constants::SAM && isMe);
}

void UserSeat_mc::playEffectResultSam(int result) {
    show(result == Constants::SAM_THANH_CONG ? "ThangSam" : "SamThatBai");
}

void UserSeat_mc::playEffectAutoWin(int kind, int color, int samVariant) {
    switch (kind) {
    case Constants::SAM_NGHEO_SAM_GIAU: return show(samVariant == 2 ? "SamGiau" : "SamNgheo");
    case Constants::NAM_DOI: return show("5Doi");
    case Constants::BA_XAM_CO: return show("3XamCo");
    case Constants::ALL_CARD_SAME_COLOR: return show(color == 2 ? "10Do" : "10Den");
    case Constants::TU_QUY_2: return show("TuQuy2");
    case Constants::SANH_RONG: return show("SanhRong");
    }
}

void UserSeat_mc::reset() { mark->visible = numCardRemain->visible = false; }

} // namespace samloc
