#pragma once
#include "ui/TextureButton.h"

namespace menu {

// A texture to press that has another one while it takes no presses.
class StatusButton : public ui::TextureButton {
public:
    StatusButton(const std::string& active, const std::string& disabled);
};

} // namespace menu
