#pragma once
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace ui {

// How far the download of the program's art has come.
class LoadingResourceBar : public ZVSprite {
public:
    LoadingResourceBar();
    void reset();
    void updateRatioProgressBar(double percent);

private:
    void write(double percent);

    Ref<stage::Clip> art = addNew<stage::Clip>("art", "LoadingStatusMC");
    stage::Text* lbRatio = art->find<stage::Text>("lbRatio");
    stage::Node* ratioMC = art->find("ratioMC"); // the marker on the bar
    stage::Node* maskBar = art->find("maskBar"); // lets the filled part be seen
};

} // namespace ui
