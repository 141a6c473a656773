#include "app/Program.h"
#include "app/PreLoader.h"
#include "base/Json.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Files.h"
#include "device/mobile/Mobile.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"
#include "stage/Clip.h"
#include "stage/Page.h"
#include "ui/WebPanel.h"
#ifdef __GLIBC__
#include <malloc.h>
#endif
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace app {

namespace {

int readNumber(const std::string& text) {
    double number = text.empty() ? -1 : base::toNumber(text);
    if (!(number >= 1 && number <= 1e9)) throw std::runtime_error("no number: " + text);
    return static_cast<int>(number);
}

const std::string& checked(const std::string& language) {
    if (shell::LanguageManager::packaged(language) != language)
        throw std::runtime_error("no such language: " + language);
    return language;
}

// Who names a file means the club behind it: without the file the program would go elsewhere, or nowhere.
void loadSettings(const std::string& file) {
    if (!file.empty()) {
        auto text = device::readFile(file);
        auto json = text ? base::parseJson(*text) : std::nullopt;
        if (!json || !json->is_object()) throw std::runtime_error("can't read the settings in " + file);
    }
    shell::Settings::load(file);
}

// The folders and the languages have to be known before anything asks for them.
const Options& prepare(const Options& options) {
#ifdef __GLIBC__
    // Pictures pass through large buffers: each goes back to the system at once, instead of staying with the
    // process.
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    // What a frame needs for a moment stays for the next one: to give it back stops all threads each time.
    mallopt(M_TRIM_THRESHOLD, 4 << 20);
#endif
    if (!options.home.empty()) device::setHome(options.home);
    if (!options.language.empty()) device::setLanguages({checked(options.language) + "-"});
    loadSettings(options.settings);
    // The first pictures are read while the window opens, in the size that it will show.
    stage::Page::isCoarse =
        !device::kind().isPhone() && options.width <= static_cast<int>(stage::screenWidth);
    for (auto folder : {"first", "common"}) stage::Clip::prepare(folder);
    return options;
}

} // namespace

Options Options::take(std::vector<std::string>& words) {
    Options options;
    auto value = [&](const std::string& name) -> std::optional<std::string> {
        auto found = std::find(words.begin(), words.end(), name);
        if (found == words.end()) return std::nullopt;
        if (found + 1 == words.end()) throw std::runtime_error(name + " needs a value");
        std::string text = *(found + 1);
        words.erase(found, found + 2);
        return text;
    };
    if (auto size = value("--size")) {
        auto sides = base::split(*size, "x");
        if (sides.size() != 2) throw std::runtime_error("--size is WIDTHxHEIGHT");
        options.width = readNumber(sides[0]);
        options.height = readNumber(sides[1]);
    }
    options.home = value("--home").value_or("");
    options.settings = value("--settings").value_or("");
    options.language = value("--lang").value_or("");
    if (auto seed = value("--seed")) options.seed = static_cast<std::uint64_t>(readNumber(*seed));
    return options;
}

Program::Program(const Options& options)
    : window(*stage, "VESK PLOVEN", prepare(options).width, options.height) {
    if (options.seed) loop.random.seed(*options.seed);
    if (device::kind().isPhone()) {
        if (options.fillsPhone) window.setFullScreen(true);
    } else {
        // A phone has a view of its own.
        device::mobile().makeWebView = [this] { return std::make_shared<ui::WebPanel>(stage); };
    }
}

Program::~Program() { device::waitForDisk(); }

void Program::start() {
    device::removeUnfinished();
    auto root = PreLoader::start();
    window.onActive = {root.get(), &PreLoader::setActive};
}

} // namespace app
