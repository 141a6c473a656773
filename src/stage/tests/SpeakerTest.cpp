/*
 * Plays a generated second of silence on the test's own clock and counts the end callbacks, which
 * separates a sound that ran out from one that was stopped or could not be opened.
 */
#include "stage/Speaker.h"
#include "kit/Kit.h"
#include <fstream>

namespace {

class SpeakerTest : public LoopTest {
protected:
    // A second of silence.
    std::string wave() {
        std::string path = testing::TempDir() + "silence.wav";
        // 44100 samples a second, one channel, two bytes each: 88200 bytes last exactly one
        // second.
        std::uint32_t bytes = 88200;
        auto number = [](std::uint32_t value, int size) {
            return std::string(reinterpret_cast<char*>(&value), size);
        };
        std::ofstream(path, std::ios::binary)
            << "RIFF" << number(36 + bytes, 4) << "WAVEfmt " << number(16, 4) << number(1, 2) << number(1, 2)
            << number(44100, 4) << number(88200, 4) << number(2, 2) << number(16, 2) << "data"
            << number(bytes, 4) << std::string(bytes, '\0');
        return path;
    }
};

TEST_F(SpeakerTest, TellsWhenASoundHasPlayedToItsEnd) {
    stage::Speaker speaker;
    std::vector<std::string> played;
    int ends = 0;
    speaker.onPlay = [&](const std::string& sound) { played.push_back(sound); };
    auto first = speaker.play(wave(), [&] { ++ends; });
    speaker.play(wave(), [&] { ++ends; });
    EXPECT_NE(first, 0);
    speaker.stop(first);
    // 900 ms is short of the end and 1100 ms is past it.
    advance(900ms);
    EXPECT_EQ(ends, 0);
    advance(200ms);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(speaker.play("/missing.wav", [&] { ++ends; }), 0);
    // The missing file was reported to onPlay as well, though play returned 0 for it.
    EXPECT_EQ(played.size(), 3u);
    advance(1h);
    EXPECT_EQ(ends, 1);
}

} // namespace
