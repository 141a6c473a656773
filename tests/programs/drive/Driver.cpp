/*
 * Carries out a list of written steps against a running program by handing SDL events to its
 * window and looking into its tree of nodes. A repeating timer calls act, which passes the current
 * line to step. A step that is done lets the next line follow within the same call, while one that
 * answers waiting is called again from its beginning at a later tick. What such a step must
 * remember in between lies in phase, lastMiddle and stepBegan, which act sets back between lines.
 * A step fails by throwing, and act turns that into the text of problem.
 */
#include "Driver.h"
#include "Finder.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Files.h"
#include <SDL.h>
#include <iostream>
#include <poll.h>
#include <stdexcept>

namespace drive {

using namespace std::chrono_literals;
using namespace stage;

namespace {

constexpr base::Time patience = 60s;

// An empty text becomes NaN by hand, so that the one check below refuses it like other text that
// is no number.
float number(const std::string& text) {
    double value = text.empty() ? std::nan("") : base::toNumber(text);
    if (std::isnan(value)) throw std::runtime_error("no number: " + text);
    return static_cast<float>(value);
}

// The fraction is cut off, not rounded: "16.7" gives 16 ms.
base::Time milliseconds(const std::string& text) { return 1ms * static_cast<int>(number(text)); }

} // namespace

Driver::Driver(app::Program& program, std::vector<std::string> lines, bool isLive)
    : program(program), lines(std::move(lines)), isLive(isLive) {
    timer.start();
    tick.watch();
    // A missing sound doesn't stop the script. It only sets problem, and the steps go on.
    program.stage->speaker.onPlay = {this, [this](const std::string& sound) {
                                         if (!device::fileExists(base::packaged("sounds/" + sound + ".wav")))
                                             problem = "there is no sound " + sound;
                                     }};
}

void Driver::fail(const std::string& reason) { throw std::runtime_error(reason); }

// Without waiting for whoever types.
bool Driver::hasStep() {
    pollfd input{0, POLLIN, 0};
    // New input is looked for only when every known line is done. The buffer of std::cin is asked
    // before the descriptor, because a line that was already read ahead no longer shows up in
    // poll. The timeout of 0 makes poll return at once, so the program's loop isn't held up.
    if (line == lines.size() && isLive && (std::cin.rdbuf()->in_avail() > 0 || poll(&input, 1, 0) > 0)) {
        std::string text;
        // At the end of the input getline fails and no line is added. std::cin is false from then
        // on, by which act knows that it may stop the loop.
        if (std::getline(std::cin, text)) lines.push_back(text);
        stepBegan = program.loop.now(); // not when the one before ended
    }
    return line < lines.size();
}

void Driver::act() {
    while (hasStep()) {
        std::string text(base::trim(lines[line]));
        // Empty words are dropped so that two blanks in a row don't shift the places of the words.
        // The rest of the line is cut from the text itself and keeps its blanks: "type a  b" types
        // "a  b".
        auto words = base::split(text, " ");
        std::erase(words, "");
        std::size_t space = text.find(' ');
        try {
            bool isStep = !words.empty() && !text.starts_with("#");
            if (isStep && step(words, space == text.npos ? "" : text.substr(space + 1)) == waiting) return;
        } catch (const std::exception& error) {
            problem = "line " + std::to_string(line + 1) + ": " + text + ": " + error.what();
            // A script ends at its first failed step and leaves problem to whoever started the
            // driver. With typed steps the exchange empties problem as it is printed, so that the
            // failure doesn't count at the end.
            if (!isLive) break;
            std::puts(std::exchange(problem, "").c_str());
        }
        std::fflush(stdout); // somebody waits for it
        ++line;
        // Both belong to a single step. A phase left at 1 would make the next tap send only a
        // release.
        phase = 0;
        lastMiddle = nowhere;
        stepBegan = program.loop.now();
    }
    // Typed steps have merely paused here, and the timer has to keep running to notice the next
    // one.
    if (isLive && std::cin) return;
    timer.stop();
    program.loop.stop();
}

// Of several nodes that fit, this is the last in the order of the tree, where parents come before
// their children. Null when none shows.
Node* Driver::shown(const std::string& name) {
    auto found = findShown(*program.stage, name);
    return found.empty() ? nullptr : found.back();
}

// Takes a place on the stage and converts it to one in the window. The event goes straight to the
// window's handler, not through the queue of SDL.
void Driver::send(std::uint32_t type, Point place) {
    Point point = program.window.toWindow(place);
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
        event.motion.x = static_cast<int>(std::lround(point.x));
        event.motion.y = static_cast<int>(std::lround(point.y));
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = static_cast<int>(std::lround(point.x));
        event.button.y = static_cast<int>(std::lround(point.y));
    }
    program.window.handle(event);
}

// Whether its middle is where it was in an earlier frame: a button that pulses stands still.
bool Driver::isStill(const Rect& place) {
    // Without a new frame since the last look, an equal place proves nothing, as long as another
    // frame is still to come. If the loop wants none, the comparison counts.
    if (frames == lastFrame && program.loop.wantsFrame()) return false;
    lastFrame = frames;
    Point middle{place.x + place.width / 2, place.y + place.height / 2},
        before = std::exchange(lastMiddle, middle);
    // At the first look of a step the earlier middle is nowhere, a million away, so a node passes
    // at the second look at the earliest. A shift from 50 to 50.5 is already too much.
    return std::abs(middle.x - before.x) + std::abs(middle.y - before.y) < 0.01f;
}

// Waits until it stands still and nothing lies over its middle.
Driver::Result Driver::tap(Node* target) {
    Rect place = target ? onStage(target) : Rect();
    bool still = target && isStill(place);
    // Only the part on the screen counts. A node from -100 to 200 across is pressed at 100, the
    // middle of what can be seen, and not at 50.
    Rect seen = place.within({0, 0, screenWidth, screenHeight});
    Point middle{seen.x + seen.width / 2, seen.y + seen.height / 2};
    Node* hit = target ? program.stage->hit(middle) : nullptr;
    auto* whole = dynamic_cast<Sprite*>(target);
    auto* cover = dynamic_cast<Sprite*>(hit);
    bool isHand = false;
    for (Node* each = hit; each && !isHand; each = each->parent()) isHand = each->hand;
    // What it holds takes the press for it, and so does a button that it is a part of.
    bool takes = hit == target || (whole && whole->contains(hit)) ||
                 (isHand && cover && !cover->childrenTouchable && cover->contains(target));
    if (still && takes && hit) {
        // The pointer is moved there first, since the release that follows is sent to wherever the
        // stage has the pointer.
        send(SDL_MOUSEMOTION, middle);
        send(SDL_MOUSEBUTTONDOWN, middle);
        return done;
    }
    // Until patience runs out any of this may still change. After that the first reason that holds
    // is told: missing, then moving, then covered.
    if (inStep() < patience) return waiting;
    if (!target) fail("it doesn't show");
    fail(!still ? "it doesn't stand still"
         : hit  ? "something else lies there: " + describe(hit)
                : "it takes no press");
}

// Needs at least one word. As a waiting step is run again from the top, whatever stands before its
// return must bear being repeated or be guarded by phase.
Driver::Result Driver::step(const std::vector<std::string>& words, const std::string& rest) {
    const std::string& what = words[0];
    // fail throws, so once word(1) has returned, words[1] may be used directly.
    auto word = [&](std::size_t place) {
        if (place >= words.size()) fail("a word is missing");
        return words[place];
    };
    auto limit = [&](std::size_t place) {
        return place < words.size() ? milliseconds(words[place]) : patience;
    };
    Stage& root = *program.stage;
    if (what == "wait") return inStep() < milliseconds(word(1)) ? waiting : done;
    // The node is looked for before the limit is checked, so with a time of 0 the step still
    // passes if the node already shows.
    if (what == "until") {
        if (shown(word(1))) return done;
        if (inStep() >= limit(2)) fail("it doesn't show");
        return waiting;
    }
    if (what == "gone") {
        if (!shown(word(1))) return done;
        if (inStep() >= limit(2)) fail("it still shows: " + describe(shown(words[1])));
        return waiting;
    }
    if (what == "meet") { // another program, which saves this picture when it is ready
        if (device::fileExists(word(1))) return done;
        if (inStep() >= limit(2)) fail("nobody comes");
        return waiting;
    }
    // The first call presses and sets phase to 1. A tap then answers waiting, and the next tick
    // comes back to send the release. A press is done at once; act sets phase to 0 and the button
    // stays down until a later release. More than two words mean a place: "tap 640 280".
    if (what == "tap" || what == "press") {
        if (phase == 1) {
            send(SDL_MOUSEBUTTONUP, root.pointerPlace());
            return done;
        }
        if (words.size() > 2) {
            Point place{number(words[1]), number(words[2])};
            send(SDL_MOUSEMOTION, place);
            send(SDL_MOUSEBUTTONDOWN, place);
        } else if (tap(shown(word(1))) == waiting) {
            return waiting;
        }
        phase = 1;
        return what == "tap" ? waiting : done; // the release follows a moment later
    }
    if (what == "move") {
        Node* target = shown(word(1));
        if (!target) fail("it doesn't show");
        Rect place = onStage(target);
        send(SDL_MOUSEMOTION, {place.x + place.width / 2, place.y + place.height / 2});
        return done;
    }
    if (what == "release") {
        send(SDL_MOUSEBUTTONUP, root.pointerPlace());
        return done;
    }
    if (what == "drag") {
        Point from{number(word(1)), number(word(2))}, to{number(word(3)), number(word(4))};
        base::Time time = words.size() > 5 ? milliseconds(words[5]) : 300ms;
        // Only the first call presses; the later ones move. For "drag 100 200 300 200" the share
        // after 150 of the 300 ms is 0.5, which puts the pointer at 200, 200. The share is capped
        // at 1, so the last move lands exactly on the goal before the release.
        if (phase++ == 0) {
            send(SDL_MOUSEMOTION, from);
            send(SDL_MOUSEBUTTONDOWN, from);
            return waiting;
        }
        // At least a microsecond is taken for the time, because a drag of 0 ms would divide by
        // zero.
        float share = std::min(1.0f, static_cast<float>(inStep() / 1us) /
                                         static_cast<float>(std::max<base::Time>(time, 1us) / 1us));
        send(SDL_MOUSEMOTION, {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
        if (share < 1) return waiting;
        send(SDL_MOUSEBUTTONUP, to);
        return done;
    }
    if (what == "type") {
        root.typeText(rest);
        return done;
    }
    if (what == "aside" || what == "back") { // he uses another program, and then this one again
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what == "back" ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
        program.window.handle(event);
        return done;
    }
    if (what == "store") { // what the player does there from now on
        if (!phone) fail("it needs a phone");
        using Billing = club::Phone::Billing;
        static const std::map<std::string, Billing::Player> all{{"pays", Billing::pays},
                                                                {"cancels", Billing::cancels},
                                                                {"leaves", Billing::leaves},
                                                                {"owns", Billing::owns},
                                                                {"thinks", Billing::thinks}};
        if (!all.contains(word(1))) fail("he pays, cancels, leaves, owns or thinks");
        phone->billing->decide(all.at(words[1]));
        return done;
    }
    if (what == "key") {
        // The program takes a back key that follows at once for impatience, and so does a notice that has
        // just come.
        Node *shield = root.find("shield"), *notice = shown("txt_Notify");
        bool isEarly = inStep() < 350ms || (shield && shield->visible) ||
                       (notice && !notice->parent()->childrenTouchable);
        // Other keys go through at once. As the 350 ms count from the beginning of the step, two
        // Escapes in a row are at least that far apart.
        if (rest == "Escape" && isEarly) return waiting;
        root.pressKey(rest);
        root.releaseKey(rest);
        return done;
    }
    if (what == "expect") {
        Node* target = shown(word(1));
        // Cut from the rest of the line to keep the blanks within the text. In "txtName Anna Bo"
        // the name has 7 letters, so the text starts at 8: "Anna Bo". With no text given, the node
        // has to read empty.
        std::string wanted = rest.size() > words[1].size() ? rest.substr(words[1].size() + 1) : "";
        if (target && textOf(target) == wanted) return done;
        if (inStep() < patience) return waiting;
        fail(target ? "it reads: " + textOf(target) : "it doesn't show");
    }
    if (what == "count") {
        auto found = findShown(root, word(1)).size();
        if (found == static_cast<std::size_t>(number(word(2)))) return done;
        if (inStep() < patience) return waiting;
        fail("there are " + std::to_string(found));
    }
    if (what == "tree") {
        if (words.size() == 1) {
            printTree(&root);
        } else {
            for (Node* each : findShown(root, words[1])) printTree(each);
        }
        return done;
    }
    if (what == "shot") {
        if (!program.window.picture().savePng(word(1))) fail("can't write it");
        return done;
    }
    if (what == "compare") { // from now on
        root.draw = [this, draw = root.draw] {
            draw();
            if (drawn != program.window.framesDrawn()) compare();
            // Read again after the comparison, since the pictures taken for it may add to the
            // count.
            drawn = program.window.framesDrawn();
        };
        return done;
    }
    fail("no such step");
}

// A frame of which only what has changed was drawn with one in which all is.
void Driver::compare() {
    // The first picture has to be taken before the event. That event is how SDL tells that the
    // contents of render targets are lost, so the second picture can't rest on anything kept.
    Pixels kept = program.window.picture();
    SDL_Event lost{};
    lost.type = SDL_RENDER_TARGETS_RESET;
    program.window.handle(lost);
    Pixels anew = program.window.picture();
    if (kept.data == anew.data || drawn == 0) return; // the first one isn't kept
    kept.savePng("kept.png");
    anew.savePng("anew.png");
    // The run goes on after this, and a later difference overwrites both pictures.
    problem = "kept.png would look like anew.png if all were drawn";
}

} // namespace drive
