#pragma once
#include "stage/Skeleton.h"
#include "ui/AtlasPicture.h"

namespace menu {

using stage::Ref;

// A VIP badge that can turn into another one, in a burst of light. It takes no taps.
class VipIconMagic : public ui::ZVSprite {
public:
    static constexpr float SIDE = 72;

    VipIconMagic();
    void show(int level); // at once
    void playMagic(int next);
    void stop();

private:
    Ref<ui::VipIcon> current = addNew<ui::VipIcon>("current"), next = addNew<ui::VipIcon>("next");
    Ref<stage::Skeleton> magic;
};

} // namespace menu
