#pragma once
#include "stage/Button.h"

namespace ui {

// A button drawn as one texture of an atlas. Pressed, it grows a little around its centre.
class TextureButton : public stage::Button {
public:
    explicit TextureButton(const std::string& texture, const std::string& gameId = "0",
                           const std::string& atlas = "atlasGeneral");

protected:
    void showState() override;

private:
    const stage::Ref<stage::Sprite> face = stage::make<stage::Sprite>();
};

} // namespace ui
