#include "games/tienlen/Effects.h"
#include "games/tienlen/rules/TienLenMNRule.h"
#include "stage/Motion.h"
#include "ui/AssetsLoader.h"

namespace tienlen {

using namespace std::chrono_literals;

namespace {

void draw(stage::Sprite& target, const char* texture, float x, float y) {
    target.drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas(texture, target, atlasTLMN.gameId, atlasTLMN.name, x, y);
}

} // namespace

void ThangThuaEffect::show(Kind kind) {
    constexpr struct {
        const char* texture;
        float x, y;
    } banners[] = {
        {"3DoiThongCo3Bich", 356, 84},
        {"4DoiThongCo3Bich", 358, 84},
        {"SanhRong", 365, 103},
        {"TuQuy2", 377, 103},
        {"TuQuy3", 378, 105},
        {"5DoiThong", 361, 116},
        {"6Doi", 421, 103},
        {"Toi3Bich", 358, 107},
        {"Chet13La", 330, 99},
        {"ToiTrang", 357, 100},
        {"ToiTrang", 357, 100},
        {"Den", 440, 87},
        {"Toi3Bich", 358, 107},
    };
    auto& banner = banners[kind - 1];
    draw(*this, banner.texture, banner.x, banner.y);
    visible = true;
}

GiaTriBaiEffect::GiaTriBaiEffect() {
    touchable = childrenTouchable = false;
    star->place(-42, 35);
    hide();
}

void GiaTriBaiEffect::hide() {
    stage::stopMotions(this);
    visible = false;
}

void GiaTriBaiEffect::show(const std::vector<int>& play) {
    hide();
    int type = TienLenMNRule::getType(play);
    if (type == TienLenMNRule::TUQUY) {
        draw(*word, "TuQuy", -93, -30);
    } else if (type == TienLenMNRule::DOITHONG) {
        draw(*word, play.size() == 6 ? "3DoiThong" : "4DoiThong", -134, -30);
    } else {
        return;
    }
    scaleX = scaleY = 1.2f;
    animate(this, 200ms, {.scaleX = 1, .scaleY = 1}, {.delay = 400ms, .onStart = {this, [this] {
                                                                                      visible = true;
                                                                                      star->gotoAndPlay(1);
                                                                                  }}});
}

} // namespace tienlen
