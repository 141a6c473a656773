#include "Bench.h"
#include "Screen.h"
#include "app/tests/Start.h"
#include <malloc.h>
#include <nlohmann/json.hpp>

namespace {

// The menu of somebody who is signed in, with all that a club has to tell.
class Menu : public StartTest {
public:
    Menu() {
        portal.promotes = false;
        storeSignIn("matkhau");
        startAtPortal();
        until([this] { return shows("WinJackpotItem") && shows("EventHighLight_0") && shows("broadcast"); });
    }
    void TestBody() override {}

    // Processor seconds of a frame besides the driver's, while rows drop, banners slide and texts run.
    double frame(int frames = 1200) {
        bench::Screen window(1280, 720);
        double driverTime = 0;
        screen->draw = [&] {
            if (!window.scene->draw(*screen, 1280, 720)) return;
            double start = bench::processorTime();
            window.present();
            driverTime += bench::processorTime() - start;
        };
        window.bring({"common", "menu", "rewards", "people"});
        advance(2s);
        double start = bench::processorTime() - driverTime;
        for (int i = 0; i < frames; ++i) advance(16667us);
        double spent = bench::processorTime() - driverTime - start;
        screen->draw = {};
        return spent / frames;
    }

    // MiB that a day of broadcasts leaves behind, the same ones with each question.
    double day() {
        root->account().isLoginLocalGame = true; // asks nothing: the club here would remember each question
        auto strip = screen->find<menu::BroadcastMC>("broadcast");
        base::Json list = base::Json::array();
        for (int i = 0; i < 5; ++i)
            list.push_back({{"Msg", "Chúc mừng năm mới, chúc cả nhà vui vẻ!"}, {"RepeatTime", 3}});
        auto hours = [&](int count) {
            for (int i = 0; i < count * 72; ++i) {
                strip->show(list);
                advance(50s);
            }
            return static_cast<double>(mallinfo2().uordblks) / (1 << 20);
        };
        double before = hours(1);
        return hours(24) - before;
    }
};

// The wheel, its glow and its coins in motion.
class Wheel : public Menu {
public:
    double frame() {
        using club::Portal;
        base::Json ring = base::Json::array();
        for (int id = 1; id <= 16; ++id) ring.push_back({{"ID", id}, {"Number", 1000 * id}});
        menu().showPopupDailyBonus({{"Bonus", {{"RotateRingBonus", ring}}}});
        advance(1s);
        press("btnSpin");
        until([this] { return root->account().loginInfo->coin > 250000; });
        return Menu::frame(300); // five seconds of turning, then the coins
    }

private:
    menu::MenuGame& menu() { return *screen->find<menu::MenuGame>("menuGame"); }
};

// A millisecond.
bench::Measure wheel("menu-wheel-frame", bench::atMost, 0.07, [] { return bench::inLaps(Wheel().frame()); });
bench::Measure frame("menu-frame", bench::atMost, 0.06, [] { return bench::inLaps(Menu().frame()); });
bench::Measure day("menu-day-of-broadcasts-mib", bench::atMost, 0.5, [] { return Menu().day(); });

} // namespace
