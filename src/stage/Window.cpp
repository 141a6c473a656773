#include "stage/Window.h"
#include "base/Log.h"
#include "base/Package.h"
#include "stage/Page.h"
#include "stage/Photo.h"
#include "stage/PixelFile.h"
#include "stage/Scene.h"
#include "stage/TextInput.h"
#include <SDL.h>
#include <SDL_syswm.h>
#include <asio/posix/stream_descriptor.hpp>
#include <filesystem>
#include <glib.h>
#include <stdexcept>

#if defined(SDL_VIDEO_DRIVER_X11)
#include <X11/Xlib.h>
#include <X11/Xutil.h>
#endif
#if defined(SDL_VIDEO_DRIVER_WAYLAND)
#include <wayland-client-core.h>
#endif

namespace stage {

namespace {

constexpr Uint32 rendererKind = SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE;

// What the window system's news come through, or -1.
int descriptorOf(SDL_Window* window) {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info)) return -1;
#if defined(SDL_VIDEO_DRIVER_X11)
    if (info.subsystem == SDL_SYSWM_X11) return ConnectionNumber(info.info.x11.display);
#endif
#if defined(SDL_VIDEO_DRIVER_WAYLAND)
    if (info.subsystem == SDL_SYSWM_WAYLAND) return wl_display_get_fd(info.info.wl.display);
#endif
    return -1;
}

bool isDriver(std::string_view name) { return SDL_GetCurrentVideoDriver() == name; }

// SDL asks ibus also where nobody has named a method, if it runs: then it has left its address.
bool isMethodAsked() {
    std::error_code none;
    std::filesystem::directory_iterator address(std::string(g_get_user_config_dir()) + "/ibus/bus", none);
    return SDL_getenv("SDL_IM_MODULE") || address != std::filesystem::directory_iterator();
}

// Of the methods that SDL asks itself, it can't switch off one for a single field. But on X11 the keys tell
// their letters without them. Other methods there take the keys before SDL sees them.
bool doKeysTellLetters() {
    if (!isDriver("x11")) return false;
    const char* named = SDL_getenv("XMODIFIERS");
    if (!named || !SDL_strstr(named, "@im=")) return isMethodAsked();
    return SDL_strstr(named, "@im=ibus") || SDL_strstr(named, "@im=fcitx");
}

// What a key types by itself; empty for all that isn't a letter.
std::string letterOf(const SDL_SysWMmsg& message) {
    gunichar letter = 0;
#if defined(SDL_VIDEO_DRIVER_X11)
    if (message.subsystem != SDL_SYSWM_X11 || message.msg.x11.event.type != KeyPress) return "";
    constexpr KeySym unicode = 0x1000000; // added to letters outside Latin
    XKeyEvent key = message.msg.x11.event.xkey;
    char latin = 0;
    KeySym symbol = 0;
    if (XLookupString(&key, &latin, 1, &symbol, nullptr) == 1) {
        letter = static_cast<unsigned char>(latin);
    } else if (symbol > unicode) {
        letter = static_cast<gunichar>(symbol - unicode);
    }
#endif
    char bytes[6];
    return g_unichar_isprint(letter) ? std::string(bytes, bytes + g_unichar_to_utf8(letter, bytes)) : "";
}

// What a key is called. Where no key types a Latin letter, as in Khmer, their usual places tell the commands.
std::string nameOf(const SDL_Keysym& key) {
    std::string name = SDL_GetKeyName(key.sym);
    bool isLatin = !name.empty() && static_cast<unsigned char>(name[0]) < 128;
    if (isLatin || key.scancode < SDL_SCANCODE_A || key.scancode > SDL_SCANCODE_Z) return name;
    SDL_Scancode place = SDL_GetScancodeFromKey('a' + key.scancode - SDL_SCANCODE_A);
    bool isElsewhere = place != SDL_SCANCODE_UNKNOWN && place != key.scancode;
    return isElsewhere ? name : SDL_GetScancodeName(key.scancode);
}

// With Alt the key is that for further letters.
bool isCommandWith(Uint16 modifiers) { return (modifiers & KMOD_CTRL) && !(modifiers & KMOD_ALT); }

// In the middle of what task bars leave free, smaller where the window doesn't fit there.
SDL_Rect placeOnDesktop(int width, int height) {
    constexpr int titleBar = 40;
    SDL_Rect room;
    if (isDriver("offscreen") || SDL_GetDisplayUsableBounds(0, &room) != 0 || room.h <= titleBar) {
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    }
    room.h -= titleBar;
    double fits = std::min({1.0, double(room.w) / width, double(room.h) / height});
    SDL_Rect place{0, 0, static_cast<int>(width * fits), static_cast<int>(height * fits)};
    place.x = room.x + (room.w - place.w) / 2;
    place.y = room.y + (room.h - place.h) / 2;
    return place;
}

// For task bars, and for the window's frame.
void giveIcon(SDL_Window* window) {
    auto file = PixelFile::open(base::packaged("icon.pixels"));
    if (!file || file->count() == 0) return;
    Pixels icon = photo::straight(file->read(0, false));
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.data.data(), icon.width, icon.height, 32,
                                                              icon.width * 4, SDL_PIXELFORMAT_ABGR8888);
    if (surface) SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

} // namespace

struct Window::Wait {
    Wait(Window& window, int descriptor) : window(window), stream(base::Loop::current().io(), descriptor) {
        again();
    }
    ~Wait() { stream.release(); }

    void again() {
        stream.async_wait(asio::posix::stream_descriptor::wait_read,
                          [this, alive = std::weak_ptr<char>(life)](const asio::error_code& error) {
                              if (alive.expired() || error) return;
                              window.receive();
                              again();
                          });
    }

    Window& window;
    asio::posix::stream_descriptor stream;
    std::shared_ptr<char> life = std::make_shared<char>();
};

Window::Window(Stage& stage, const std::string& title, int width, int height) : stage(stage) {
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "1"); // a finger is the mouse
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // else nothing ends the program while it waits
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // else long words are composed in pieces
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("no display answers: ") + SDL_GetError());
    offscreen = isDriver("offscreen");
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // all is flat
    SDL_Rect place = placeOnDesktop(width, height);
    window = SDL_CreateWindow(title.c_str(), place.x, place.y, place.w, place.h,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_OPENGL);
    if (window) renderer = SDL_CreateRenderer(window, -1, rendererKind);
    if (!renderer) {
        std::string reason = SDL_GetError();
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error(reason);
    }
    if (!offscreen) giveIcon(window);
    SDL_StopTextInput();
    scene = std::make_unique<Scene>(renderer);
    stage.draw = {this, &Window::draw};
    stage.composedIsTaken = {this, &Window::resetMethod};
    measure();
    int descriptor = offscreen ? -1 : descriptorOf(window);
    if (descriptor >= 0) {
        wait = std::make_unique<Wait>(*this, descriptor);
    } else if (!offscreen) {
        polling.start();
    }
    base::Loop::current().wantFrame();
}

Window::~Window() {
    stage.draw = {};
    wait = nullptr;
    scene = nullptr;
    Page::takeBack(renderer);
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

float Window::scale() const {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer, &width, &height);
    return std::min(static_cast<float>(width) / screenWidth, static_cast<float>(height) / screenHeight);
}

Point Window::fromWindow(float x, float y) const {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    float wide = static_cast<float>(width), high = static_cast<float>(height);
    float fits = std::min(wide / screenWidth, high / screenHeight);
    return {(x - (wide - fits * screenWidth) / 2) / fits, (y - (high - fits * screenHeight) / 2) / fits};
}

void Window::measure() {
    Point corner = fromWindow(0, 0);
    seen_ = {corner.x, corner.y, screenWidth - 2 * corner.x, screenHeight - 2 * corner.y};
}

Point Window::toWindow(Point place) const {
    Point origin = fromWindow(0, 0), unit = fromWindow(1, 1) - origin;
    return {(place.x - origin.x) / unit.x, (place.y - origin.y) / unit.y};
}

bool Window::drawStage() {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer, &width, &height);
    Page::isCoarse = scale() <= 1;
    return width > 0 && height > 0 && scene->draw(stage, width, height);
}

void Window::draw() {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) return; // nobody sees it
    if (drawStage()) {
        ++frames;
        scene->show();
        SDL_RenderPresent(renderer);
        if (offscreen) {
            // Nobody takes the frames here; reading a pixel ends them.
            std::uint32_t pixel = 0;
            SDL_Rect first{0, 0, 1, 1};
            SDL_RenderReadPixels(renderer, &first, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
        }
    } else if (Page::bringOne(renderer)) {
        base::Loop::current().wantFrame();
    }
    bool hand = false;
    for (Node* node = stage.under(); node && !hand; node = node->parent()) hand = node->hand;
    if (hand != handShown) {
        static SDL_Cursor* cursors[] = {SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_ARROW),
                                        SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND)};
        if (cursors[hand]) SDL_SetCursor(cursors[hand]);
        handShown = hand;
    }
    offerTyping();
    if (typing && textPlace != stage.textPlace) {
        textPlace = stage.textPlace;
        Point start = toWindow({textPlace.x, textPlace.y}),
              end = toWindow({textPlace.right(), textPlace.bottom()});
        SDL_Rect area{static_cast<int>(start.x), static_cast<int>(start.y), static_cast<int>(end.x - start.x),
                      static_cast<int>(end.y - start.y)};
        SDL_SetTextInputRect(&area);
    }
    // Drawing may have taken in news of the window system, which then no longer wake the loop.
    if (wait) receive();
}

// Vietnamese methods make "pasword" of a "password", unseen behind its dots: they stay out of it.
void Window::offerTyping() {
    auto* field = dynamic_cast<TextInput*>(stage.focus());
    bool isPassword = field && field->isMasked(), byKeys = isPassword && doKeysTellLetters();
    // Whoever touches it may type on the screen, which is a method too.
    bool byText = isPassword && !touched && (offscreen || isDriver("wayland"));
    if (typing == stage.wantsText && passesMethods == (byKeys || byText)) return;
    typing = stage.wantsText;
    passesMethods = byKeys || byText;
    typing && !passesMethods ? SDL_StartTextInput() : SDL_StopTextInput();
    SDL_EventState(SDL_SYSWMEVENT, byKeys ? SDL_ENABLE : SDL_DISABLE);
    // On Wayland the compositor asks the method, which is now off: the keys themselves make the text.
    if (byText) {
        for (auto type : {SDL_TEXTINPUT, SDL_TEXTEDITING}) SDL_EventState(type, SDL_ENABLE);
    }
}

void Window::receive() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        handle(event);
        offerTyping(); // the next key may belong to another field
    }
    if (typing && !passesMethods && !SDL_IsTextInputActive()) {
        typing = stage.wantsText = false;
        stage.closeKeyboard();
    }
}

void Window::resetMethod(const std::string& taken) {
    composing = false;
    echo = taken;
    SDL_StopTextInput();
    SDL_StartTextInput();
}

// Some methods still hand in a word that was taken from them, be it when another field is entered.
bool Window::isEcho(std::string_view text) {
    if (echo.starts_with(text)) {
        echo.erase(0, text.size());
        return true;
    }
    echo.clear();
    return false;
}

// On X11 the keys of commands type letters, too, where those aren't Latin.
void Window::type(const std::string& text) {
    if (!isCommand || composing) stage.typeText(text);
}

void Window::compose(const char* text) {
    composing = *text;
    if (composing) echo.clear();
    stage.composeText(text);
}

// The key that ends a word arrives before that word.
void Window::finishWord() {
    SDL_Event text;
    while (composing && SDL_PeepEvents(&text, 1, SDL_GETEVENT, SDL_TEXTEDITING, SDL_TEXTEDITING_EXT) > 0) {
        handle(text);
    }
}

void Window::handle(const SDL_Event& event) {
    base::Loop::current().wantFrame();
    auto place = [&](int x, int y) { return fromWindow(static_cast<float>(x), static_cast<float>(y)); };
    switch (event.type) {
    case SDL_QUIT:
        if (onClose) {
            onClose();
        } else {
            base::Loop::current().stop();
        }
        break;
    case SDL_MOUSEMOTION: stage.movePointer(place(event.motion.x, event.motion.y)); break;
    case SDL_MOUSEBUTTONDOWN:
        touched = event.button.which == SDL_TOUCH_MOUSEID;
        if (event.button.button == SDL_BUTTON_LEFT) stage.pressPointer(place(event.button.x, event.button.y));
        break;
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            stage.releasePointer(place(event.button.x, event.button.y));
        // A finger that is gone is above nothing.
        if (event.button.which == SDL_TOUCH_MOUSEID) stage.losePointer();
        break;
    case SDL_MOUSEWHEEL: stage.turnWheel(event.wheel.preciseY); break;
    case SDL_KEYDOWN: {
        finishWord();
        isCommand = isCommandWith(event.key.keysym.mod);
        if (SDL_IsTextInputActive()) echo.clear();
        if (event.key.keysym.sym == SDLK_F11) {
            if (!event.key.repeat) setFullScreen(!isFullScreen());
            break;
        }
        std::string key = nameOf(event.key.keysym);
        if (event.key.keysym.mod & KMOD_CTRL) key = "Ctrl+" + key;
        if (event.key.keysym.mod & KMOD_SHIFT) key = "Shift+" + key;
        stage.pressKey(key == "AC Back" ? "Escape" : key);
        break;
    }
    case SDL_KEYUP:
        isCommand = isCommandWith(event.key.keysym.mod);
        stage.releaseKey(nameOf(event.key.keysym));
        break;
    case SDL_TEXTINPUT:
        if (!isEcho(event.text.text)) type(event.text.text);
        break;
    case SDL_SYSWMEVENT:
        if (std::string letter = letterOf(*event.syswm.msg); !letter.empty()) type(letter);
        break;
    case SDL_TEXTEDITING: compose(event.edit.text); break;
    case SDL_TEXTEDITING_EXT:
        compose(event.editExt.text);
        SDL_free(event.editExt.text);
        break;
    case SDL_RENDER_TARGETS_RESET: scene->lose(); break;
    case SDL_RENDER_DEVICE_RESET: beginAnew(); break;
    case SDL_WINDOWEVENT:
        switch (event.window.event) {
        case SDL_WINDOWEVENT_LEAVE: stage.losePointer(); break;
        case SDL_WINDOWEVENT_SIZE_CHANGED: measure(); [[fallthrough]];
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_EXPOSED: scene->spoil(); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            if (Ref<Node> field = leftField.get(); field && field->touchable && field->isShown()) {
                stage.setFocus(field);
            }
            leftField = {};
            onActive(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            leftField = Weak<Node>(stage.focus());
            stage.setFocus(nullptr);
            onActive(false);
            break;
        default: break;
        }
        break;
    default: break;
    }
}

// A phone may take all that is on its graphics card while another program shows.
void Window::beginAnew() {
    scene = nullptr;
    Page::lose();
    SDL_DestroyRenderer(renderer);
    renderer = SDL_CreateRenderer(window, -1, rendererKind);
    if (!renderer) throw std::runtime_error(SDL_GetError());
    scene = std::make_unique<Scene>(renderer);
}

void Window::setFullScreen(bool full) {
    SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Window::isFullScreen() const { return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN; }

Pixels Window::picture() {
    drawStage();
    scene->show();
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer, &width, &height);
    Pixels pixels(width, height);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ABGR8888, pixels.data.data(), width * 4);
    for (std::size_t i = 3; i < pixels.data.size(); i += 4) pixels.data[i] = 255;
    SDL_RenderPresent(renderer);
    return pixels;
}

} // namespace stage
