#include "app/Program.h"
#include "club/Phone.h"
#include "device/mobile/Mobile.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

namespace {

// The program in a window that nobody sees.
class ProgramTest : public testing::Test {
protected:
    ProgramTest() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        std::filesystem::create_directories(options.home);
    }
    ~ProgramTest() override {
        device::mobile() = {}; // its view would show on a stage that has gone
        std::filesystem::remove_all(options.home);
    }

    app::Options options{.home = testing::TempDir() + "program-" + std::to_string(getpid())};
};

TEST_F(ProgramTest, ShowsWebPagesInThePhonesOwnView) {
    club::Phone phone;
    app::Program program(options);
    auto view = device::mobile().makeWebView();
    EXPECT_EQ(phone.webViews, std::vector{std::dynamic_pointer_cast<club::Phone::WebView>(view)});
}

TEST_F(ProgramTest, EndsWithoutTheSettingsThatWereNamed) {
    options.settings = options.home + "/named.json";
    EXPECT_THROW(app::Program{options}, std::runtime_error); // there is no such file
    std::ofstream(options.settings) << "{\"webApi\": ";
    EXPECT_THROW(app::Program{options}, std::runtime_error);
    std::ofstream(options.settings) << "{}";
    EXPECT_NO_THROW(app::Program{options});
}

TEST_F(ProgramTest, EndsInALanguageThatItDoesntSpeak) {
    options.language = "xx";
    EXPECT_THROW(app::Program{options}, std::runtime_error);
}

} // namespace
