#pragma once
#include "ui/TabButton.h"

namespace ui {

// Tabs side by side in the header of a page, one of which is chosen.
class TabBar : public ZVSprite {
public:
    // Another one at the right, with that texture for a caption.
    void addTab(const std::string& tabName, const std::string& texture);
    void choose(int tab); // by its place, without a word to anybody
    void pauseAnimation();
    void resumeAnimation();

    base::Call<int> onTap; // one that isn't chosen

private:
    std::vector<Ref<TabButton>> tabs;
};

} // namespace ui
