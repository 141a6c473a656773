#pragma once
#include "stage/Button.h"

namespace ui {

// A button drawn as one texture of an atlas. Pressed, it grows a little around its centre.
class TextureButton : public stage::Button {
public:
    explicit TextureButton(std::string texture, std::string gameId = "0", std::string atlas = "atlasGeneral");
    // Draws it anew, after a change of language or of the atlases.
    void reLoadGUI();

protected:
    void showState() override;

private:
    std::string texture, gameId, atlas;
    stage::Ref<stage::Sprite> face;
};

} // namespace ui
