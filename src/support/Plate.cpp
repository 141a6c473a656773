#include "support/Plate.h"
#include "stage/Clip.h"

namespace support {

void addPlate(stage::Sprite& list, float width, float height) {
    auto plate = stage::make<stage::Clip>("Panel");
    plate->name = "plate";
    list.add(plate, 0);
    plate->fit(width, height);
    plate->drawing().round({0.75f, 0.75f, width - 1.5f, height - 1.5f}, 14, {0x000000, 0},
                           {1.5f, {0x315A80}});
}

} // namespace support
