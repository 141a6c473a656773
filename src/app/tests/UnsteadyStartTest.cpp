#include "Start.h"
#include "club/Foreign.h"
#include <nlohmann/json.hpp>
#include <set>

namespace {

// Set before the portal is made.
struct AtClub {
    explicit AtClub(bool isForeign) { club::isForeign = isForeign; }
    ~AtClub() { club::isForeign = false; }
};

constexpr int parts = 6;

// The first start on a device, at the club at home or at a foreign one. Each part tries its share of all that
// can go wrong there: what a start asks for is taken from one in which nothing does.
class UnsteadyStartTest : AtClub,
                          public StartTest,
                          public testing::WithParamInterface<std::tuple<bool, int>> {
protected:
    UnsteadyStartTest() : AtClub(std::get<0>(GetParam())) {
        // Each time that it is asked, the club would tell of somebody else.
        portal.serve("Jackpot2GetAllTop", [](auto&) {
            net::Json winner{{"UserID", 7}, {"NickName", "Trâm"}, {"WinCoin", 500}, {"Image", ""}};
            return club::Portal::result({{"ArrListTop", net::Json::array({winner})}});
        });
        portal.serve("loadBroadcast", [](auto&) {
            return club::Portal::row({{"Msg", "Chúc mừng Trâm!"}, {"RepeatTime", 1}, {"Target", 1}});
        });
    }

    // Lines that say where something shows, and what.
    using Picture = std::set<std::string>;
    // What there is to see a minute and a visit to the tables after a start.
    Picture start() {
        root = nullptr;
        screen = nullptr;
        device::waitForDisk();
        std::filesystem::remove_all(home);
        std::filesystem::create_directories(home);
        device::Store::reopen();
        storeSignIn("matkhau", portal.accounts[0].id);
        http.asked.clear();
        startAtPortal();
        pass(60s);
        asked = http.asked;
        if (!shows("menuGame")) return {};
        root->slideToTable();
        pass(1s);
        root->slideToMenu();
        pass(5s);
        Picture shown;
        for (int i = 0; i < 7; ++i) { // some of it takes turns
            pass(4s);
            describe(*screen, "", shown);
        }
        for (const char* way : {"VipInfoPanel", "BtnQuest", "BtnShop"}) {
            if (!shows(way)) continue;
            press(way);
            pass(1s);
            describe(root->pages(), way, shown);
            back();
        }
        return shown;
    }
    // In steps, so that nobody waits in vain for a machine that is busy.
    void pass(base::Time time) {
        settle();
        for (auto end = loop.now() + time; loop.now() < end;) {
            advance(std::min<base::Time>(end - loop.now(), 5s));
            settle();
        }
    }
    static void describe(const stage::Node& node, const std::string& above, Picture& shown) {
        if (!node.visible) return;
        std::string line = above + "/" + node.name;
        if (auto text = dynamic_cast<const stage::Text*>(&node)) line += "=" + text->text();
        if (auto picture = dynamic_cast<const stage::Picture*>(&node); picture && picture->image()) {
            const stage::Rect& pixels = picture->image()->area;
            line += " " + base::numberText(pixels.width) + " x " + base::numberText(pixels.height);
        }
        shown.insert(line);
        if (auto sprite = dynamic_cast<const stage::Sprite*>(&node)) {
            for (auto& child : sprite->children()) describe(*child, line, shown);
        }
    }
    // Of many files in a folder the first and the last stand for all.
    std::vector<std::string> requests() const {
        std::vector<std::string> all;
        auto folder = [](const std::string& name) { return name.substr(0, name.rfind('/') + 1); };
        for (auto& each : asked) {
            if (std::ranges::find(all, each) != all.end()) continue;
            auto count = all.size();
            bool goesOn = count > 1 && !folder(each).empty() && folder(all[count - 1]) == folder(each) &&
                          folder(all[count - 2]) == folder(each);
            goesOn ? void(all.back() = each) : all.push_back(each);
        }
        return all;
    }
    static std::vector<std::string> without(const Picture& all, const Picture& some) {
        std::vector<std::string> rest;
        std::ranges::set_difference(all, some, std::back_inserter(rest));
        return rest;
    }

    std::vector<std::string> asked;
};

TEST_P(UnsteadyStartTest, EndsLikeAnyOther) {
    const Picture expected = start();
    ASSERT_GT(expected.size(), 100u);
    int turn = 0;
    for (auto& request : requests()) {
        for (auto [fault, name] : {std::pair(UnsteadyLine::lost, "lost"),
                                   {UnsteadyLine::late, "late"},
                                   {UnsteadyLine::hotspot, "answered by a hotspot"}}) {
            if (turn++ % parts != std::get<1>(GetParam())) continue;
            SCOPED_TRACE(request + " " + name);
            http.disturb(request, fault);
            const Picture shown = start();
            EXPECT_THAT(without(expected, shown), testing::IsEmpty()) << "is missing";
            EXPECT_THAT(without(shown, expected), testing::IsEmpty()) << "is too much";
        }
    }
}

INSTANTIATE_TEST_SUITE_P(AtBothClubs, UnsteadyStartTest,
                         testing::Combine(testing::Bool(), testing::Range(0, parts)));

} // namespace
