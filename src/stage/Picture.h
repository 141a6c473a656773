#pragma once
#include "stage/Image.h"
#include "stage/Node.h"

namespace stage {

// Shows an image, with its top left at the origin. Its size is the image's, unless it is given one.
class Picture : public Node {
public:
    explicit Picture(Ref<Image> image = nullptr) { show(image); }

    void show(Ref<Image> image);
    Image* image() const { return image_; }
    // Stretches it to this size; 0, 0 goes back to the image's own.
    void fit(float width, float height);

    void paint(Painter& painter) const override;

protected:
    Rect box() const override;

private:
    Ref<Image> image_;
    Point size;
};

} // namespace stage
