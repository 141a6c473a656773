#pragma once
#include "stage/Sprite.h"
#include "stage/Tick.h"

namespace stage {

class Text;

// Drawn art that ships with the program: art/clips/NAME.svg. It has frames counted from 1, and children that
// bear the names of the drawing: a group is a clip again, a text is a Text. What the drawing has outside its
// frames is always there; what belongs to a frame shows only in that frame. An unknown name gives an empty
// clip and a line in the log.
class Clip : public Sprite {
public:
    explicit Clip(const std::string& name);
    ~Clip() override;

    // A frame may start a sound when the clip comes to it. Playing, it goes on by a frame a tick, round and
    // round.
    void gotoAndStop(int frame);
    void gotoAndPlay(int frame);
    void play();
    void stop();
    int currentFrame() const { return frame; }
    int frames() const { return last; }

    // Gives a panel, a button or a frame another size, without stretching its corners. Only for drawings that
    // say where they may grow.
    void fit(float width, float height);

    static bool exists(const std::string& name);
    // One picture of a clip by the name of its group, or the clip's own first one, for who wants only that.
    static Ref<Image> picture(const std::string& clip, const std::string& name = "");
    // Reads the pictures of a folder below art/clips on another thread, so that they are there when they are
    // wanted.
    static void prepare(const std::string& folder);

    // Captions come in this language: "vi", "en" or "km". Those that show already change too.
    static void setLanguage(const std::string& language);
    static std::string caption(const std::string& key);

private:
    struct Part {
        Ref<Node> node;
        Rect place;      // as drawn
        int first, last; // frames, 0: in all
        std::string caption;
        Point grown = {};               // how much larger than drawn the clip was when the part was put on it
        std::optional<Point> keep = {}; // its own size; how much of the clip's growth it moves by
    };
    friend class ClipReader;

    Clip() = default;
    void goTo(int wanted);
    void advance();
    void showFrame();
    void showCaptions();

    std::vector<Part> parts;
    std::vector<std::pair<int, std::string>> sounds;
    Point size;
    Rect core;   // what grows
    Point grown; // since it was drawn
    int frame = 1, last = 1;
    bool once = false; // it stays at its last frame instead of starting over
    Tick tick{this, &Clip::advance};
};

} // namespace stage
