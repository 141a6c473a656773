#pragma once
#include "ui/IOSScrollArea.h"
#include "ui/PopupRed.h"

namespace table {

using stage::Ref;

// The picker of ready-made remarks and of emotions, side by side. A pick hides it and raises BuzzEvent::BUZZ
// or EmotionListEvent::USE_EMOTION.
class PopupEmotion : public ui::PopupRed {
public:
    PopupEmotion();
    // Shows it, or hides it when it shows. `names` are those of the configured list, `titles` those of the
    // remarks.
    void Show(const std::vector<std::string>& names, const std::vector<std::string>& titles);

private:
    void fill(const std::vector<std::string>& names);
    void fillRemarks(const std::vector<std::string>& titles);

    Ref<stage::Sprite> remarks = container->addNew<stage::Sprite>("remarks");
    Ref<stage::Sprite> list = container->addNew<stage::Sprite>("list");
    Ref<ui::IOSScrollArea> remarksArea, area;
};

} // namespace table
