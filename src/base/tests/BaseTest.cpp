#include "base/Event.h"
#include "base/Json.h"
#include "base/Text.h"
#include "base/Timer.h"
#include "kit/Kit.h"

using namespace base;
using testing::ElementsAre;

namespace {

class NumberEvent : public Event {
public:
    NumberEvent(std::string_view type, int number) : Event(type, true), number(number) {}
    int number;
};

class Box : public EventSource {
public:
    explicit Box(std::string name = "", Box* parent = nullptr) : name(std::move(name)), parent(parent) {}
    std::string name;
    Box* parent;
    std::vector<std::string> heard;

    void note() { heard.push_back("note"); }
    void number(NumberEvent& event) { heard.push_back("number " + std::to_string(event.number)); }

protected:
    EventSource* above() const override { return parent; }
};

TEST(EventTest, TravelsDownToTheTargetAndUpAgain) {
    std::vector<std::string> road;
    auto top = make<Box>("top"), middle = make<Box>("middle", top), target = make<Box>("target", middle);
    auto listen = [&](Box* box, std::string note, Hearing hearing = {}) {
        box->on(
            "go", box, [&road, note](Event&) { road.push_back(note); }, hearing);
    };
    listen(top, "top up");
    listen(top, "top down", {.capture = true});
    listen(middle, "middle late");
    listen(middle, "middle early", {.priority = 1});
    listen(target, "target");
    target->raise(Event("go", true));
    EXPECT_THAT(road, ElementsAre("top down", "target", "middle early", "middle late", "top up"));

    road.clear();
    middle->on("go", middle.get(), [](Event& event) { event.stop(); }, {.priority = 2});
    target->raise(Event("go", true));
    EXPECT_THAT(road, ElementsAre("top down", "target", "middle early", "middle late"));

    road.clear();
    target->on("go", middle.get(), [](Event& event) { event.stopAll(); }, {.priority = 1});
    target->raise(Event("go", true));
    EXPECT_THAT(road, ElementsAre("top down"));
}

TEST(EventTest, ListenersAreOneMethodOfOneObjectAndEndWithIt) {
    auto source = make<Box>();
    auto listener = make<Box>();
    source->on("n", listener.get(), &Box::number);
    source->on("n", listener.get(), &Box::number);
    source->on("n", listener.get(), &Box::note);
    source->raise(NumberEvent("n", 7));
    EXPECT_THAT(listener->heard, ElementsAre("number 7", "note"));
    source->off("n", listener.get(), &Box::number);
    source->raise(NumberEvent("n", 8));
    EXPECT_EQ(listener->heard.size(), 3u);
    listener->cutTies();
    source->raise(NumberEvent("n", 9));
    EXPECT_EQ(listener->heard.size(), 3u);
    source->on("n", listener.get(), &Box::note);
    listener = nullptr;
    source->raise(NumberEvent("n", 10));
    EXPECT_FALSE(source->hasListener("n"));
}

TEST(EventTest, AListenerMayDestroyWhateverIsOnTheWay) {
    auto parent = make<Box>("parent");
    auto target = make<Box>("target", parent);
    int later = 0;
    target->on("go", target.get(), [&] {
        parent = nullptr;
        target->removeListeners();
        target = nullptr;
    });
    target->on("go", target.get(), [&] { ++later; });
    Ref<Box> held = target;
    held->raise("go", true);
    EXPECT_EQ(later, 0);
}

TEST(TextTest, EscapedCharactersComeBack) {
    EXPECT_EQ(escape("Bàn đẹp/1 😀"), "B%E0n%20%u0111%u1EB9p/1%20%uD83D%uDE00");
    EXPECT_EQ(unescape("B%E0n%20%u0111%u1EB9p%21"), "Bàn đẹp!");
    EXPECT_EQ(unescape("%uD83D%uDE00%u1F"), "😀%u1F");
    EXPECT_EQ(unescape("100%"), "100%");
}

class TimerTest : public LoopTest {};

TEST_F(TimerTest, KeepsItsRounds) {
    int rounds = 0, ends = 0;
    Timer timer(
        100ms, [&] { ++rounds; }, 3);
    timer.onEnd = [&] { ++ends; };
    timer.start();
    advance(250ms);
    EXPECT_EQ(rounds, 2);
    timer.stop();
    advance(1s);
    timer.start();
    advance(1h);
    EXPECT_EQ(rounds, 3);
    EXPECT_EQ(ends, 1);
    timer.restart(1ms);
    advance(10ms);
    EXPECT_EQ(rounds, 6);
}

TEST_F(TimerTest, MayBeDestroyedByItsOwnCall) {
    auto timer = std::make_unique<Timer>();
    timer->call = [&] { timer = nullptr; };
    timer->restart(1ms);
    advance(10ms);
    EXPECT_EQ(timer, nullptr);
}

TEST_F(TimerTest, AppointmentsKeepTheirOrderAndFramesComeSixtyTimesASecond) {
    std::vector<int> order;
    loop.after(5ms, [&] { order.push_back(2); });
    loop.after(1ms, [&] {
        order.push_back(1);
        loop.after(4ms, [&] { order.push_back(3); });
    });
    auto cancelled = loop.after(2ms, [&] { order.push_back(9); });
    loop.cancel(cancelled);
    advance(5ms);
    EXPECT_THAT(order, ElementsAre(1, 2, 3));

    int frames = 0;
    loop.onFrame([&] {
        ++frames;
        loop.wantFrame();
    });
    loop.wantFrame();
    advance(1s);
    EXPECT_NEAR(frames, 60, 1);
}

TEST_F(TimerTest, ThreadsReportInTheLoop) {
    int result = 0;
    bool done = false;
    loop.work([&] { result = 42; }, [&] { done = result == 42; });
    EXPECT_TRUE(loop.isPending());
    until([&] { return done; });
    EXPECT_FALSE(loop.isPending());
    EXPECT_EQ(loop.now(), 0s);
}

// Else what it starts would be over at once.
TEST_F(TimerTest, WhatWakesTheLoopKnowsHowLongItHasSlept) {
    base::Time woken{0};
    auto end = std::chrono::steady_clock::now() + 5ms;
    loop.work(
        [end] {
            while (std::chrono::steady_clock::now() < end) {
            }
        },
        [&] {
            woken = loop.now();
            loop.stop();
        });
    loop.run();
    EXPECT_GT(woken, 0ms);
}

TEST(JsonTest, AddressesAreCompleted) {
    Json value = Json::parse(R"({"a": [" https://club.example/x\n", "WWW.club.example/y"], "b": " none "})");
    completeAddresses(value);
    EXPECT_EQ(value.dump(), R"({"a":["https://club.example/x","http://WWW.club.example/y"],"b":" none "})");
}

TEST(JsonTest, ReadsLooseValues) {
    struct {
        const char* json;
        double number;
        int integer;
        const char* text;
        bool flag;
    } cases[] = {
        {"5", 5, 5, "5", true},
        {"\"5\"", 5, 5, "5", true},
        {"\" -2.7 \"", -2.7, -2, " -2.7 ", true},
        {"0", 0, 0, "0", false},
        {"\"0\"", 0, 0, "0", false},
        {"true", 1, 1, "true", true},
        {"null", 0, -9, "", false},
        {"\"\"", 0, -9, "", false},
        {"111111.0", 111111, 111111, "111111", true},
        {"1e300", 1e300, -9, "1e+300", true},
    };
    for (auto& each : cases) {
        Json value = *parseJson(each.json);
        EXPECT_EQ(number(value), each.number) << each.json;
        EXPECT_EQ(integer(value, -9), each.integer) << each.json;
        EXPECT_EQ(text(value), each.text) << each.json;
        EXPECT_EQ(flag(value), each.flag) << each.json;
    }
    EXPECT_TRUE(std::isnan(number(Json("5a"))));
    EXPECT_FALSE(readInteger(Json("nan")));
    EXPECT_FALSE(parseJson("{"));
    EXPECT_EQ(stringify(Json{{"id", 111111.0}, {"half", 0.5}}), R"({"half":0.5,"id":111111})");
    EXPECT_EQ(integer(Json{{"a", "3"}}, "a"), 3);
    EXPECT_TRUE(listOf(Json(3), "a").empty());
}

TEST(JsonTest, MendsLettersThatWereCutInTwo) {
    struct {
        const char *json, *text;
    } cases[] = {
        {"\"An\xF0\x9F\x98\"", "An\uFFFD"},           // an emoji without its end
        {"\"\xC3(\xA0 é\"", "\uFFFD(\uFFFD é"},       // a byte alone
        {R"("An\uD83D")", "An\uFFFD"},                // half a pair
        {R"("\uDE00\uD83D\u00e9")", "\uFFFD\uFFFDé"}, // the wrong way round
        {R"("\uD83D\uDE00 \\uD83D \uD83D")", "😀 \\uD83D \uFFFD"},
    };
    for (auto& each : cases) {
        auto value = parseJson(each.json);
        ASSERT_TRUE(value) << each.json;
        EXPECT_EQ(text(*value), each.text) << each.json;
    }
}

TEST(JsonTest, RefusesWhatIsNestedTooDeep) {
    auto nested = [](int levels) { return std::string(levels, '[') + std::string(levels, ']'); };
    EXPECT_TRUE(parseJson(nested(100)));
    EXPECT_FALSE(parseJson(nested(101)));
    EXPECT_FALSE(parseJson(std::string(100000, '[')));
    EXPECT_TRUE(parseJson("[\"\\\"" + nested(200) + "\"]")); // in a text
}

TEST(TextTest, NumbersComeIntoRange) {
    EXPECT_EQ(whole(-2.7), -2);
    EXPECT_EQ(whole(1e99), std::numeric_limits<int>::max());
    EXPECT_EQ(whole(-INFINITY), std::numeric_limits<int>::min());
    EXPECT_EQ(whole(NAN), 0);
}

TEST(TextTest, CountsAndCutsInUtf16Units) {
    EXPECT_EQ(length("Tiến lên 🂡"), 11);
    EXPECT_EQ(part("Tiến lên", 2, 6), "ến l");
    EXPECT_EQ(part("a🂡b", 0, 2), "a");
    EXPECT_THAT(split("a,b,", ","), ElementsAre("a", "b", ""));
    EXPECT_EQ(replaceAll("aXbX", "X", "XX"), "aXXbXX");
    EXPECT_EQ(lowerAll("ĐỒNG Ý"), "đồng ý");
    EXPECT_EQ(capitals("Đồng ý"), "ĐỒNG Ý");
    for (auto good : {"vi", "atlas.v2_1.png", "3"}) EXPECT_TRUE(isPlainName(good)) << good;
    for (auto bad : {"", ".", "..", "a/b", "a..b", ".hidden", "a\\b", "a b"})
        EXPECT_FALSE(isPlainName(bad)) << bad;
}

} // namespace
