#pragma once
#include "stage/Sprite.h"

namespace stage {

// Drawn art that ships with the program: art/clips/NAME.svg. It has frames counted from 1, and children that bear the
// names of the drawing: pictures, texts, and groups as sprites. What the drawing has outside its frames is always there; what
// belongs to a frame shows only in that frame. An unknown name gives an empty clip and a line in the log.
class Clip : public Sprite {
public:
    explicit Clip(const std::string& name);
    ~Clip() override;

    // A frame may start a sound when the clip comes to it.
    void gotoAndStop(int frame);
    void gotoAndPlay(int frame);
    void play();
    void stop();
    int currentFrame() const { return frame; }
    int frames() const { return count; }

    static bool exists(const std::string& name);
    // One picture of a clip by the name of its group, for who wants only that.
    static Ref<Image> picture(const std::string& clip, const std::string& name);

private:
    int frame = 1, count = 1;
};

} // namespace stage
