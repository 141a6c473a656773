#include "games/tienlen/UserSeat_mc.h"
#include "games/tienlen/rules/TLMNProtocol.h"
#include "ui/AssetsLoader.h"

namespace tienlen {

namespace {

std::optional<ThangThuaEffect::Kind> bannerOf(int finishType) {
    using F = FinishType;
    using B = ThangThuaEffect;
    switch (finishType) {
    case F::TU_QUY_2:
    case F::TU_QUI_2_3_BICH: return B::TU_QUY_2;
    case F::SANH_RONG:
    case F::SANh_RONG_3_BICH: return B::SANH_RONG;
    case F::SAU_DOI:
    case F::SAU_DOI_3_BICH: return B::SAU_DOI;
    case F::NAM_DOI_THONG:
    case F::NAM_DOI_THONG_3_BICH: return B::NAM_DOI_THONG;
    case F::TU_QUI_3: return B::TU_QUY_3;
    case F::BA_DOI_THONG_3_BICH: return B::THANG_3DOITHONG_3BICH;
    case F::BON_DOI_THONG_3_BICH: return B::THANG_4DOITHONG_3BICH;
    case F::FINISH_THANG13LA: return B::THANG_TRANG_13_LA;
    case F::FINISH_THANG3BICH: return B::THANG_TRANG_3_BICH;
    case F::FINISH_DENTRANG:
    case F::FINISH_DEN3BICH: return B::DEN;
    default: return {};
    }
}

} // namespace

UserSeat_mc::UserSeat_mc() {
    name = "UserSeat_mc";
    touchable = childrenTouchable = false;
    for (auto [mark, texture, x, y] :
         {std::tuple{effectNotInRound, "NotInRound", 0, 0}, {effectHuongSoai, "HuongSai", -117, -28}}) {
        ui::AssetsLoader::drawTextureOfAtlas(texture, *mark, atlasTLMN.gameId, atlasTLMN.name,
                                             static_cast<float>(x), static_cast<float>(y));
    }
    reset();
}

void UserSeat_mc::alignUI(int place, bool isMe) {
    constexpr struct {
        stage::Point banner, notInRound, inherits;
    } places[] = {{{-200, -50}, {99, -100}, {48, -28}},
                  {{-266, -200}, {-142, 59}, {18, -31}},
                  {{-404, -32}, {-7, 163}, {33, 183}},
                  {{-234, -220}, {140, 59}, {110, -31}}};
    auto& at = places[std::clamp(place, 1, 4) - 1];
    auto put = [](stage::Node* node, stage::Point point) { node->place(point.x, point.y); };
    put(hieuUngThangThua_mc, at.banner);
    hieuUngThangThua_mc->scaleX = hieuUngThangThua_mc->scaleY = place == 1 ? 1 : 0.6f;
    put(effectNotInRound, at.notInRound);
    put(effectHuongSoai, isMe ? stage::Point{129, -123} : at.inherits);
    numCardRemainDemLa->alignUI(place);
}

void UserSeat_mc::playEffectUserFinish(int finishType) {
    if (auto kind = bannerOf(finishType)) hieuUngThangThua_mc->show(*kind);
}

void UserSeat_mc::reset() {
    for (auto& each : children()) each->visible = false;
}

} // namespace tienlen
