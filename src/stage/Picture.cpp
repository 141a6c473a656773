#include "stage/Picture.h"
#include "stage/Painter.h"

namespace stage {

void Picture::show(Ref<Image> image) {
    image_ = std::move(image);
    repaint();
}

void Picture::fit(float width, float height) {
    size = {width, height};
    repaint();
}

void Picture::paint(Painter& painter) const {
    if (image_) painter.image(*image_, box());
}

Rect Picture::box() const {
    if (!image_) return {};
    if (size != Point{}) return {0, 0, size.x, size.y};
    return {0, 0, image_->width(), image_->height()};
}

} // namespace stage
