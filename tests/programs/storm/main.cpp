#include "base/Text.h"
#include "club/Foreign.h"
#include "device/Files.h"
#include "games/lieng/tests/LiengTable.h"
#include "games/maubinh/tests/MauBinhTable.h"
#include "games/phom/tests/PhomTable.h"
#include "games/samloc/tests/SamLocTable.h"
#include "games/taixiu/tests/TaiXiuTable.h"
#include "games/tienlen/tests/TienLenTable.h"
#include "games/xito/tests/XiToTable.h"
#include "games/xocdia/tests/XocDiaTable.h"
#include "storm/Storm.h"
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <unistd.h>

// tests/storm [--foreign] GAME COUNT [SEED]: in that game something goes wrong so many times, at our club or
// at one that others run. It exits 1 when the player is stuck or sees what isn't so; whatever ends it, it
// tells the last spoilt message. With the sanitizers, that needs abort_on_error=1 in ASAN_OPTIONS and
// UBSAN_OPTIONS.

namespace {

void tellLast() {
    const std::string& last = storm::lastSpoilt;
    [[maybe_unused]] auto written =
        write(STDERR_FILENO, last.data(), std::min<std::size_t>(last.size(), 5000));
}

void onSignal(int signal) {
    tellLast();
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

template <class Local> void blow(int count, std::uint64_t seed) {
    storm::Storm<Local> storm(seed);
    storm.run(count);
    std::printf("%d times, %d starts\n", count, storm.starts);
}
const std::map<std::string, void (*)(int, std::uint64_t)> games{
    {"tienlen", blow<TienLenTable>}, {"maubinh", blow<MauBinhTable>}, {"phom", blow<PhomTable>},
    {"samloc", blow<SamLocTable>},   {"xito", blow<XiToTable>},       {"lieng", blow<LiengTable>},
    {"taixiu", blow<TaiXiuTable>},   {"xocdia", blow<XocDiaTable>}};

} // namespace

int main(int count, char** arguments) {
    if (count > 1 && arguments[1] == std::string("--foreign")) {
        club::isForeign = true;
        --count, ++arguments;
    }
    auto game = games.find(count > 1 ? arguments[1] : "");
    double times = count > 2 ? base::toNumber(arguments[2]) : 0,
           seed = count > 3 ? base::toNumber(arguments[3]) : 1;
    if (game == games.end() || !(times >= 1) || !(seed >= 0)) {
        std::fputs("storm [--foreign] GAME COUNT [SEED]\n", stderr);
        return 2;
    }
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    for (int signal : {SIGABRT, SIGSEGV, SIGFPE}) std::signal(signal, onSignal);
    auto home = std::filesystem::temp_directory_path() / ("storm-" + std::to_string(getpid()));
    device::setHome(home);
    int result = 0;
    club::foreignSeed = static_cast<std::uint64_t>(seed);
    try {
        game->second(base::whole(times), static_cast<std::uint64_t>(seed));
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        tellLast();
        result = 1;
    }
    std::filesystem::remove_all(home);
    return result;
}
