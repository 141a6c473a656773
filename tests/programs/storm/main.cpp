#include "base/Text.h"
#include "device/Files.h"
#include "games/lieng/tests/LiengTable.h"
#include "games/maubinh/tests/MauBinhTable.h"
#include "games/phom/tests/PhomTable.h"
#include "games/samloc/tests/SamLocTable.h"
#include "games/taixiu/tests/TaiXiuTable.h"
#include "games/xito/tests/XiToTable.h"
#include "games/xocdia/tests/XocDiaTable.h"
#include "storm/BadLine.h"
#include "storm/Storm.h"
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <unistd.h>

// tests/storm COUNT [SEED]: so many spoilt messages. tests/storm GAME COUNT [SEED]: in that game the line is
// cut, or stalls, so many times. It exits 1 when the player is stuck; whatever ends it, it tells after which
// message. With the sanitizers, that needs abort_on_error=1 in ASAN_OPTIONS and UBSAN_OPTIONS.

namespace {

void tellLast() {
    const std::string& last = storm::Storm::last;
    [[maybe_unused]] auto written =
        write(STDERR_FILENO, last.data(), std::min<std::size_t>(last.size(), 5000));
}

void onSignal(int signal) {
    tellLast();
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

template <class Local> void playOnBadLine(int count, std::uint64_t seed) {
    storm::BadLine<Local> line(seed);
    line.run(count);
    std::printf("%d times, %d ways by the menu\n", count, line.starts);
}
const std::map<std::string, void (*)(int, std::uint64_t)> games{
    {"tienlen", playOnBadLine<TienLenTable>}, {"maubinh", playOnBadLine<MauBinhTable>},
    {"phom", playOnBadLine<PhomTable>},       {"samloc", playOnBadLine<SamLocTable>},
    {"xito", playOnBadLine<XiToTable>},       {"lieng", playOnBadLine<LiengTable>},
    {"taixiu", playOnBadLine<TaiXiuTable>},   {"xocdia", playOnBadLine<XocDiaTable>}};

} // namespace

int main(int count, char** arguments) {
    auto game = count > 1 ? games.find(arguments[1]) : games.end();
    if (game != games.end()) {
        --count;
        ++arguments;
    }
    double messages = count > 1 ? base::toNumber(arguments[1]) : 0,
           seed = count > 2 ? base::toNumber(arguments[2]) : 1;
    if (!(messages >= 1) || !(seed >= 0)) {
        std::fputs("storm [GAME] COUNT [SEED]\n", stderr);
        return 2;
    }
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    for (int signal : {SIGABRT, SIGSEGV, SIGFPE}) std::signal(signal, onSignal);
    auto home = std::filesystem::temp_directory_path() / ("storm-" + std::to_string(getpid()));
    device::setHome(home);
    int result = 0;
    try {
        if (game != games.end()) {
            game->second(base::whole(messages), static_cast<std::uint64_t>(seed));
        } else {
            storm::Storm storm(static_cast<std::uint64_t>(seed));
            storm.run(base::whole(messages));
            std::printf("%.0f messages, %d lines cut, %d ways by the menu, %d ms for the slowest message\n",
                        messages, storm.cuts, storm.starts, static_cast<int>(storm.longest.count()));
        }
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        tellLast();
        result = 1;
    }
    std::filesystem::remove_all(home);
    return result;
}
