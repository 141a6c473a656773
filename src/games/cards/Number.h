#pragma once
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace cards {

using stage::Ref;

// Shows up to two digits on a drawn number with the parts `hangchuc` (tens) and `hangdonvi` (units); 0 hides
// it.
void showNumberOf(stage::Sprite& number, int value);

// How many cards somebody has left, shown at the foot of his panel, where no open hand lies.
class NumCardRemain : public ui::ZVSprite {
public:
    void alignUI(int place); // counted from the player: 1 at the bottom, then right, top, left
    void show(int count);

private:
    Ref<stage::Clip> mark = addNew<stage::Clip>("mark", "NumCardRemainDemLa");
};

} // namespace cards
