#pragma once
#include "base/Timer.h"
#include "stage/Image.h"
#include "stage/Stage.h"

struct SDL_Renderer;
struct SDL_Window;
union SDL_Event;

namespace stage {

class Scene;

// The window that shows the stage, as large as it can, and brings it what mouse, fingers and keys do. With
// the SDL video driver "offscreen" it draws without a display.
class Window : public base::Tied {
public:
    // Sizes in points of the desktop. Throws std::runtime_error where no window can be opened.
    Window(Stage& stage, const std::string& title, int width = 1280, int height = 720);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // The close button; without it the loop stops.
    base::Call<> onClose;
    // Whether the program is the one that the person uses. When he is back, the field in which he typed has
    // the focus again.
    base::Call<bool> onActive;

    // What shows now, as it shows.
    Pixels picture();
    int framesDrawn() const { return frames; }
    // The key F11 changes it too.
    void setFullScreen(bool full);
    bool isFullScreen() const;
    // Real pixels in a unit of the stage.
    float scale() const;
    // What the window shows, in units of the stage: where it has another shape, the margins too.
    static const Rect& seen() { return seen_; }

    // As if it came from the system. For tests.
    void handle(const SDL_Event& event);
    // Where a place of the stage lies in the window, in its points.
    Point toWindow(Point place) const;

private:
    struct Wait;
    void draw();
    bool drawStage();
    void offerTyping();
    void beginAnew();
    void receive();
    void type(const std::string& text);
    void compose(const char* text);
    void finishWord();
    void resetMethod(const std::string& taken);
    bool isEcho(std::string_view text);
    void measure();
    Point fromWindow(float x, float y) const;

    Stage& stage;
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    std::unique_ptr<Scene> scene;
    std::unique_ptr<Wait> wait;
    int frames = 0;
    bool offscreen = false;
    bool handShown = false;
    bool typing = false;
    bool passesMethods = false; // letters come straight from the keys
    bool touched = false;       // the last press was a finger's
    bool isCommand = false;     // the Ctrl key is held
    bool composing = false;     // an input method holds a word back
    std::string echo;           // what was taken from it, and may come once more
    Weak<Node> leftField;       // had the focus when the person turned to another window
    Rect textPlace;
    static inline Rect seen_{0, 0, screenWidth, screenHeight};
    base::Timer polling{base::Time(8000), this,
                        &Window::receive}; // where the system gives no descriptor to wait on
};

} // namespace stage
