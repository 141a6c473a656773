#include "matches/Games.h"
#include <charconv>
#include <chrono>
#include <cstdio>
#include <cstring>

// tests/matches GAME COUNT [SEED]: plays so many matches between bots, and exits 1 at the first that breaks a
// rule. The seed of its message plays the same table again.

namespace {

// Another game: a file beside this one, its function in Games.h, its line here, and a quick run in
// CMakeLists.txt.
constexpr struct {
    const char* name;
    matches::Tally (*play)(int count, std::uint64_t seed);
} games[] = {
    {"tienlen", matches::playTienLen},
    {"maubinh", matches::playMauBinh},
};

template <class Number> bool read(const char* text, Number& number) {
    const char* end = text + std::strlen(text);
    auto [rest, error] = std::from_chars(text, end, number);
    return error == std::errc() && rest == end;
}

} // namespace

int main(int argc, char** argv) {
    int count = 0;
    std::uint64_t seed = 1;
    auto play = games[0].play;
    bool known = false;
    for (auto& game : games) {
        if (argc > 1 && std::strcmp(game.name, argv[1]) == 0) {
            play = game.play;
            known = true;
        }
    }
    if (!known || argc < 3 || argc > 4 || !read(argv[2], count) || count < 1 ||
        (argc == 4 && !read(argv[3], seed))) {
        std::fputs("matches GAME COUNT [SEED], with one of these games:\n", stderr);
        for (auto& game : games) std::fprintf(stderr, "  %s\n", game.name);
        return 2;
    }
    auto start = std::chrono::steady_clock::now();
    try {
        matches::Tally tally = play(count, seed);
        std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
        std::printf("%d matches, %lld plays, %.0f coins moved, in %.2f s\n", tally.matches,
                    static_cast<long long>(tally.plays), tally.coins, time.count());
    } catch (const matches::RuleBroken& broken) {
        std::fprintf(stderr, "%s: %s\n", argv[1], broken.what());
        return 1;
    }
}
