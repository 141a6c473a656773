/*
 * Runs the built artpack on a small folder of art made in the temporary directory and checks what
 * it says and writes. The fixture lays out the least art that packs; a test adds files with write
 * or drawClip, calls pack, and then reads the results from `package` and `served`. One test makes
 * a Lettering directly, without the program.
 */
#include "Lettering.h"
#include "base/Package.h"
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <sstream>

namespace {

namespace fs = std::filesystem;

// A small folder of art, packed by the real program.
class PackTest : public testing::Test {
protected:
    // The process id keeps test processes that run at the same time out of each other's folders.
    fs::path folder = fs::temp_directory_path() / ("art" + std::to_string(getpid()));

    PackTest() {
        for (auto each : {"shared", "clips", "captions", "sounds", "atlas"})
            fs::create_directories(folder / each);
        fs::create_directories(folder / "package");
        // artpack takes its fonts from the package it writes to, so the fonts that ship have to be
        // there before the first run.
        fs::create_directory_symlink(base::packaged("fonts"), folder / "package/fonts");
        for (std::string language : {"vi", "en", "km"})
            write("captions/" + language + ".json", R"({"yes": "OK"})");
        write("icon.svg", R"(<svg width="4" height="4"><rect width="4" height="4"/></svg>)");
        // The id "red" is also what a case below defines a second time.
        write(
            "shared/a.svg",
            R"(<svg><defs><linearGradient id="red"><stop stop-color="#f00"/></linearGradient></defs></svg>)");
    }
    ~PackTest() override { fs::remove_all(folder); }

    void write(const fs::path& file, const std::string& text) {
        fs::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << text;
    }
    void drawClip(const std::string& inside) {
        write("clips/a.svg", "<svg width=\"40\" height=\"40\">\n" + inside + "\n</svg>");
    }
    static std::string read(const fs::path& file) {
        std::ostringstream text;
        // A file that can't be opened reads as an empty string.
        text << std::ifstream(file).rdbuf();
        return text.str();
    }
    // What it says; nothing when all is well.
    std::string pack() {
        // artpack is expected beside the test binary, wherever the test is started from.
        fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "artpack";
        std::string where = folder.string();
        // Package, served files and cache all lie inside the folder of art, so the destructor
        // removes them with it. Only stderr goes into `said`.
        int code = std::system((program.string() + " " + where + " " + where + "/package " + where +
                                "/served " + where + "/cache 2> " + where + "/said")
                                   .c_str());
        std::string said = read(folder / "said");
        // Holds for each run: a failure has to say something, and a success nothing.
        EXPECT_EQ(code != 0, !said.empty()) << said;
        return said;
    }
    nlohmann::json clip() { return nlohmann::json::parse(read(folder / "package/clips.json"))["clips"]["a"]; }
};

TEST_F(PackTest, NamesTheFileAndLineOfAFault) {
    struct Case {
        std::string file, text, said;
    };
    auto in = [](const std::string& inside) {
        return "<svg width=\"40\" height=\"40\">\n" + inside + "\n</svg>";
    };
    std::string box = "<rect width=\"9\" height=\"9\"";
    // Each case spoils one file and names a part of the message it has to cause.
    for (auto& [file, text, said] : std::vector<Case>{
             {"clips/a.svg", in("<g>"), "clips/a.svg:3: "},
             {"clips/a.svg", in(box + " fill=\"url(#blue)\"/>"),
              "clips/a.svg:2: nothing is defined as #blue"},
             {"clips/a.svg", in("<rect/>"), "clips/a.svg:2: nothing is drawn here"},
             {"clips/a.svg", in("<feDropShadow/>"), "clips/a.svg:2: the renderer can't draw feDropShadow"},
             {"clips/a.svg", in(box + " style=\"fill: var(--a)\"/>"), "clips/a.svg:2: the renderer draws"},
             {"clips/a.svg", in("<text id=\"t\" x=\"0\" y=\"9\" data-caption=\"no\"/>"),
              "clips/a.svg:2: there is no caption no"},
             {"clips/a.svg", in("<g id=\"frame-1\" data-sound=\"bang\">" + box + "/></g>"),
              "clips/a.svg:2: there is no sound bang"},
             {"clips/a.svg", in("<g data-clip=\"b\"/>"), "clips/a.svg:2: there is no clip b"},
             {"clips/a.svg", in("<g data-clip=\"a\"/>"), "clips/a.svg:2: a is made of this clip itself"},
             {"captions/km.json", "{\n\"no\": \"x\"}", "km.json:2: the caption \"no\" is missing in en.json"},
             {"captions/km.json", "{\n\"yes\" \"x\"}", "km.json:2: "},
             {"captions/km.json", "{\n\"yes\": \"\u2D30\"}", "km.json:2: no font has all letters"},
             {"shared/b.svg", "<svg><defs>\n<g id=\"red\"/></defs></svg>",
              "b.svg:2: a second definition of red"},
             {"atlas/0/main/textures.list", "\nBtn nothing 10x10",
              "textures.list:2: there is no surface nothing"},
             {"animation/menu/a.json", R"({"slots":[{"name":"s","attachment":"none"}],"animations":{}})",
              "a.json:1: nothing is defined as #animation-none"}}) {
        // Kept so that the file can be put back, and the next case meets only its own fault. An
        // empty string stands for a file that wasn't there, which is removed again.
        std::string before = fs::exists(folder / file) ? read(folder / file) : "";
        write(file, text);
        EXPECT_NE(pack().find(said), std::string::npos) << said << "\nbut said " << read(folder / "said");
        if (before.empty())
            fs::remove(folder / file);
        else
            write(file, before);
    }
    // With everything put back the same folder packs, so the messages above came from the spoiled
    // files.
    EXPECT_EQ(pack(), "");
}

TEST_F(PackTest, KeepsPlacesNamesAndFrames) {
    drawClip(R"svg(
        <g transform="translate(10 5)">
          <g id="knob" transform="translate(2 3) scale(2)"><rect x="1" width="4" height="4"/></g>
        </g>
        <g id="frame-1"><circle r="3"/></g>
        <g id="frame-4"><circle r="5"/></g>
        <text id="name" x="20" y="30" font-size="10" text-anchor="middle" data-width="16" data-caption="yes"/>)svg");
    ASSERT_EQ(pack(), "");
    auto made = clip();
    // The highest frame number named by a group, here 4, gives the length of the clip.
    EXPECT_EQ(made["frames"], 4);
    auto& parts = made["parts"];
    // The knob, the two frame groups and the text; the outer group has no id and makes no part,
    // but its shift isn't lost.
    ASSERT_EQ(parts.size(), 4u);
    EXPECT_EQ(parts[0]["name"], "knob");
    // The shifts of both groups add up: 10 + 2 and 5 + 3. The scale comes after them in the list
    // and doesn't touch them.
    EXPECT_EQ(parts[0]["at"], nlohmann::json({12, 8}));
    auto& picture = parts[0]["clip"]["parts"][0]; // twice its size in pixels
    // The scale of the knob is already in the picture: x = 1 becomes 2, and the side of 4 becomes
    // 8, which is 16 in pixels.
    EXPECT_EQ(picture["at"], nlohmann::json({2, 0}));
    EXPECT_EQ(picture["picture"][3], 16);
    // A frame group lasts until the next one begins, so frame-1 covers 1 to 3, and frame-4 has
    // just the last frame.
    EXPECT_EQ(parts[1]["frames"], nlohmann::json({1, 3}));
    EXPECT_EQ(parts[2]["frames"], nlohmann::json({4, 4}));
    // The text is centred on x = 20 and 16 wide, so its left edge is 20 - 16 / 2 = 12.
    EXPECT_EQ(parts[3]["at"][0], 12);
}

TEST_F(PackTest, DrawsEveryLetterOfALongCaption) {
    art::Lettering line(std::string(60, 'x'), 34, 800);
    // The outline of an x is a single closed contour, so there is one 'Z' for each letter drawn.
    EXPECT_EQ(std::ranges::count(line.path, 'Z'), 60);
}

TEST_F(PackTest, MakesAnAtlasOfEachLanguage) {
    write("shared/b.svg",
          R"(<svg><defs><g id="plate" data-size="20"><rect width="100%" height="100%"/></g></defs></svg>)");
    // One line gives name, surface, size and caption, with a remark after the '#'. "plate" is
    // found in the shared file above, and "yes" in the captions from the constructor.
    write("atlas/7/main/textures.list", "BtnYes plate 60x40 yes # the usual\n");
    // A drawing that lies in the folder gets into the atlas without a line in the list, at its own
    // size of 10 x 8.
    write("atlas/7/main/Dot.svg", R"(<svg width="10" height="8"><circle cx="5" cy="4" r="3"/></svg>)");
    drawClip("<circle r=\"3\"/>");
    ASSERT_EQ(pack(), "");
    for (std::string language : {"vi", "en", "km"}) {
        std::string list = read(folder / "package/atlas" / language / "7/main.xml");
        EXPECT_NE(list.find("scale=\"2\""), std::string::npos) << list;
        EXPECT_NE(list.find("name=\"BtnYes\""), std::string::npos);
        EXPECT_NE(list.find("width=\"10\" height=\"8\""), std::string::npos);
        // A picture that needs no decoding ships, and no other one; servers have the other.
        for (auto [place, isPixels] : {std::pair("package", true), {"served", false}}) {
            // The same path is looked up in both places, and each has to have its own kind of file
            // and lack the other.
            fs::path made = folder / place / "atlas" / language / "7";
            EXPECT_EQ(fs::exists(made / "main.pixels"), isPixels);
            EXPECT_EQ(fs::exists(made / "main.png"), !isPixels);
        }
    }
}

} // namespace
