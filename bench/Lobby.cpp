#include "Drag.h"
#include "Screen.h"
#include "menu/social/CardList.h"
#include "menu/social/ItemFriend.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "table/lobby/ListBoardNew.h"
#include "ui/tests/QuietRoot.h"
#include <nlohmann/json.hpp>

namespace {

using namespace std::chrono_literals;

struct Program {
    Program() {
        root->draw = [this] {
            if (!screen.scene->draw(*root, 1280, 720)) return;
            ++frames;
            double start = bench::processorTime();
            screen.present();
            presenting += bench::processorTime() - start;
        };
    }

    base::Loop loop;
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    ui::QuietRoot program;
    net::VeskClient client;
    session::Global global;
    bench::Screen screen{1280, 720};
    double presenting = 0;
    int frames = 0; // that showed something new
};

// Processor seconds that a finger takes which drags the boards of a lobby up and down, while none or 20 of
// them change each second.
double scrolling(int count, bool isBusy) {
    Program program;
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
    auto list = program.root->addNew<table::ListBoardNew>("list", 517.0f);
    list->LoadListBoard(rooms);
    program.loop.advance(100ms);
    int changes = 0;
    return bench::dragging(program.loop, *program.root, program.presenting, [&] {
        if (!isBusy || ++changes % 3) return;
        list->updateBetCoin(5 + changes * 7 % count, 1000 * (changes % 20 + 1));
    });
}

bench::Measure list("lobby-long-list", bench::atMost, 1.5,
                    [] { return scrolling(1000, true) / scrolling(12, false); });

// The same with a player's friends, whose names slide: processor seconds for a frame. Few of them come to
// rest sooner.
double friends(int count) {
    Program program;
    auto list = program.root->addNew<menu::CardList>("list", menu::CardList::Grid{{840, 520}, 5, {168, 184}});
    std::vector<stage::Ref<stage::Sprite>> cards;
    for (int i = 0; i < count; ++i) {
        menu::Friend who{.userId = 2000 + i, .nickname = "Nguyễn Thị Hương Giang " + std::to_string(i)};
        cards.push_back(
            stage::make<menu::ItemFriend>(std::move(who), menu::ItemFriend::Look{{150, 168}, {126, 113}}));
    }
    list->fill(std::move(cards));
    program.loop.advance(100ms);
    program.frames = 0;
    double time = bench::dragging(program.loop, *program.root, program.presenting);
    return time / program.frames;
}

bench::Measure manyFriends("menu-long-friends-list", bench::atMost, 1.5, [] {
    double many = std::numeric_limits<double>::max(), few = many;
    for (int round = 0; round < 3; ++round) {
        many = std::min(many, friends(1000));
        few = std::min(few, friends(25)); // which go on below the edge too, and fade there
    }
    return many / few;
});

} // namespace
