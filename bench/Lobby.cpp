#include "Drag.h"
#include "Screen.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "table/lobby/ListBoardNew.h"
#include "ui/tests/QuietRoot.h"
#include <nlohmann/json.hpp>

namespace {

using namespace std::chrono_literals;

// Processor seconds that a finger takes which drags the boards of a lobby up and down, while none or 20 of
// them change each second.
double scrolling(int count, bool isBusy) {
    base::Loop loop;
    auto root = stage::make<stage::Stage>();
    ui::QuietRoot program;
    net::VeskClient client;
    session::Global global;
    bench::Screen screen(1280, 720);
    double presenting = 0;
    root->draw = [&] {
        if (!screen.scene->draw(*root, 1280, 720)) return;
        double start = bench::processorTime();
        screen.present();
        presenting += bench::processorTime() - start;
    };
    std::vector<net::Ref<net::Room>> rooms;
    for (int i = 0; i < count; ++i) {
        rooms.push_back(
            net::Room::fromJSON({i + 5,
                                 std::to_string(i + 5),
                                 "b",
                                 true,
                                 false,
                                 false,
                                 1,
                                 4,
                                 {{"bc", 3, 1000 * (i % 20 + 1)}, {"arn", 5, R"([{"nn": "An"}])"}}}));
    }
    auto list = root->addNew<table::ListBoardNew>("list", 517.0f);
    list->LoadListBoard(rooms);
    loop.advance(100ms);
    int changes = 0;
    return bench::dragging(loop, *root, presenting, [&] {
        if (!isBusy || ++changes % 3) return;
        list->updateBetCoin(5 + changes * 7 % count, 1000 * (changes % 20 + 1));
    });
}

bench::Measure list("lobby-long-list", bench::atMost, 1.5,
                    [] { return scrolling(1000, true) / scrolling(12, false); });

} // namespace
