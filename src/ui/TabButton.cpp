#include "ui/TabButton.h"
#include "ui/AssetsLoader.h"
#include "ui/DynamicAnimationManager.h"

namespace ui {

namespace {
constexpr float plateWide = 240, chosenWide = 228, margin = 10;
constexpr stage::Color onPearl{0x10233A};
} // namespace

TabButton::TabButton(std::string texture) : texture(std::move(texture)) {
    childrenTouchable = false;
    drawing().rect({0, -2, WIDTH, HEIGHT + 4}, {0x000000, 0}); // what can be touched
    add(plate = DynamicAnimationManager::getAnimation("animation.menu.tab"));
    plate->place(WIDTH / 2, HEIGHT / 2);
    caption = addNew<stage::Sprite>("caption");
    gotoAndStop(IDLE);
}

void TabButton::gotoAndStop(int frame) {
    currentFrame = frame;
    bool isIdle = frame == IDLE;
    touchable = hand = isIdle;
    plate->scaleX = plate->scaleY = (isIdle ? WIDTH : chosenWide) / plateWide;
    plate->play(isIdle ? "hso" : "nvu");
    resumeAnimation();
    caption->drawing().clear();
    auto image = AssetsLoader::getBitmapDataTextureOfAtlas(texture, "0", AssetsLoader::general);
    if (!image) return;
    float share = std::min(1.0f, (WIDTH - 2 * margin) / image->width());
    float wide = image->width() * share, high = image->height() * share;
    caption->drawing().image(image, {(WIDTH - wide) / 2, (HEIGHT - high) / 2 - 2, wide, high},
                             currentFrame == IDLE ? stage::Color{0xFFFFFF} : onPearl);
}

} // namespace ui
