/*
 * Puts together a program without a screen, the driver that works it and, if asked for, a phone
 * with a reader of web pages. The arguments are taken out of the list one after the other until
 * only the script remains. The loop then runs until the driver stops it, and what the driver noted
 * as a problem decides the exit code: 0 when all went well, 1 after a failure, 2 for a wrong call.
 */
#include "Driver.h"
#include "Reader.h"
#include "club/Phone.h"
#include "gallery/Gallery.h"
#include <iostream>

namespace {

constexpr const char* usage =
    R"(drive SCRIPT [--real] [--gallery] [--phone android|ios] [--size WxH] [--home DIR] [--settings FILE]
      [--lang vi|en|km] [--seed N]

Runs the program off screen and does what the script says, a step a line; with - for a script, what is typed, as
it comes. Time runs as fast as the program can follow, and with --real, which a club needs, like the clock. On a
phone its services answer by themselves.

  tap NAME   tap X Y   press NAME   press X Y   move NAME   release   drag X Y X Y [MS]
  type TEXT   key Return   key Escape   (the latter is the back key)
  until NAME [MS]   gone NAME [MS]   expect NAME TEXT   count NAME NUMBER   wait MS   meet FILE
  aside   back   (another program is used meanwhile)
  shot FILE.png   tree [NAME]   compare
  store pays|cancels|leaves|owns|thinks   (on a phone)

A name is that of a node, as `tree` prints them: "btnAgree", "notify/btnAgree" from an ancestor down, "row*" for
any ending. Taps and checks wait for it.
)";

// The phone that the program runs on, if any.
std::unique_ptr<club::Phone> makePhone(const std::string& name) {
    // Null without a name, and the steps that need a phone then refuse.
    if (name.empty()) return nullptr;
    auto phone = std::make_unique<club::Phone>(name == "ios" ? device::Kind::ios : device::Kind::android);
    phone->answerAlone();
    return phone;
}

std::string takePhone(std::vector<std::string>& words) {
    auto found = std::ranges::find(words, "--phone");
    if (found == words.end()) return "";
    // If nothing follows the option, the name is empty and refused below. So the two words erased
    // after that check are sure to exist.
    std::string name = found + 1 == words.end() ? "" : *(found + 1);
    if (name != "android" && name != "ios") throw std::runtime_error("--phone is android or ios");
    words.erase(found, found + 2);
    return name;
}

} // namespace

int main(int count, char** arguments) {
    std::ios::sync_with_stdio(false); // tells what has been read ahead
    // The last argument of 0 leaves a driver that is already set in the environment as it is. Both
    // have to be set before the program starts SDL.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        app::Options options = app::Options::take(words);
        bool real = std::erase(words, "--real") > 0;
        bool isGallery = std::erase(words, "--gallery") > 0;
        std::string phoneName = takePhone(words);
        // Whatever is left besides the script is an option that nobody took. The single "-" for
        // typed steps gets through, as only two dashes are refused.
        if (words.size() != 1 || words[0].starts_with("--")) {
            std::cerr << usage;
            return 2;
        }
        bool isLive = words[0] == "-";
        std::ifstream file(words[0]);
        if (!file && !isLive) throw std::runtime_error("can't read " + words[0]);
        std::vector<std::string> lines;
        for (std::string line; std::getline(file, line);) lines.push_back(line);

        // As on a real one, where the phone is there before the program.
        auto phone = makePhone(phoneName);
        std::optional<drive::Reader> reader;
        if (phone) reader.emplace();
        options.fillsPhone = false; // --size says how large its screen is
        app::Program program(options);
        std::optional<gallery::Gallery> gallery;
        // The gallery takes the place of the program's normal start. The cast gives both branches
        // the same type, void.
        isGallery ? void(gallery.emplace(options.language)) : program.start();
        drive::Driver driver(program, lines, isLive);
        driver.phone = phone.get();
        // Only saved pictures are drawn then.
        if (!real) program.stage->draw = {};
        // Returns when the driver stops the loop, after the last step or a failed one.
        program.loop.run(!real);
        if (driver.problem.empty()) return 0;
        std::cerr << driver.problem << "\n";
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    return 1;
}
