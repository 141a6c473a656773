#include "ui/AtlasPicture.h"
#include "base/Text.h"
#include "ui/AssetsLoader.h"

namespace ui {

namespace {

constexpr std::array levels{"Bronze", "Silver", "Gold", "Ruby", "Emerald", "Diamond"};

const char* titleOf(int action) {
    switch (action) {
    case 2: return "TitleTaiKhoan";
    case 3: return "TitleNapXu";
    case 4: return "TitleCaiDat";
    case 5: return "TitleBanBe";
    case 6:
    case 10: return "TitleThongBao";
    case 7: return "TitleHuongDan";
    case 8: return "TitleXepHang";
    case 11: return "TitleBangHoi";
    case 12: return "TitleDienDan";
    case 13: return "TitleDoiThuong";
    case 17:
    case 18: return "TitleDangKy";
    case 19: return "TitleQuenMatKhau";
    case 20: return "TitleGameWeb";
    case 21: return "TitleWeb";
    case 22: return "TitleEvent";
    case 24: return "TitleSendMail";
    case 25: return "TitleUserMission";
    case 26: return "TitleMyInfo";
    case 27: return "TitleMessageMakeFriend";
    case 28: return "TitleQuickMakeFriend";
    default: return nullptr;
    }
}

void draw(stage::Sprite& sprite, const char* texture) {
    sprite.touchable = sprite.childrenTouchable = false;
    sprite.drawing().clear();
    if (texture) AssetsLoader::drawTextureOfAtlas(texture, sprite, "0", AssetsLoader::general);
}

} // namespace

void VipIcon::show(int level) {
    currentFrame = level;
    bool known = level >= 1 && level <= static_cast<int>(levels.size());
    draw(*this, known ? levels[static_cast<std::size_t>(level - 1)] : nullptr);
}

void VipIcon::drawIconWithName(const std::string& name) {
    for (std::size_t i = 0; i < levels.size(); ++i) {
        if (base::lower(levels[i]) == base::lower(name)) show(static_cast<int>(i) + 1);
    }
}

void TitlePopup::show(int action) {
    currentFrame = action;
    draw(*this, titleOf(action));
}

} // namespace ui
