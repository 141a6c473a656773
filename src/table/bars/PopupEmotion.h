#pragma once
#include "ui/IOSScrollArea.h"
#include "ui/PopupRed.h"

namespace table {

using stage::Ref;

// The picker of emotions. A pick hides it and raises EmotionListEvent::USE_EMOTION.
class PopupEmotion : public ui::PopupRed {
public:
    PopupEmotion();
    // Shows it, or hides it when it shows. `names` are those of the configured list.
    void Show(const std::vector<std::string>& names);

private:
    void fill(const std::vector<std::string>& names);

    Ref<stage::Sprite> list = container->addNew<stage::Sprite>("list");
    Ref<ui::IOSScrollArea> area;
};

} // namespace table
