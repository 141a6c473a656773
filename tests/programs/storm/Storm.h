#pragma once
#include "club/Hall.h"
#include "games/tienlen/tests/TienLenTable.h"
#include "stage/Window.h"
#include "storm/Spoiler.h"

namespace storm {

// Somebody plays Tiến lên at a club, and gets a hail of spoilt messages among the good ones. His line breaks,
// comes back and is sometimes not known any more. From time to time the hail stops: then he has to get back
// into a match, at the latest by way of the menu.
class Storm : public base::Tied {
public:
    explicit Storm(std::uint64_t seed);
    // Throws std::runtime_error when the player is stuck.
    void run(int count);

    int cuts = 0, starts = 0; // lines that were cut, ways by the menu
    std::chrono::milliseconds longest{0};
    static std::string last; // the frame that was handled last

private:
    void signIn();
    const std::string& line() const;
    void take(net::VeskServerEvent& event);
    void hit();
    void cut();
    void touch();
    void pass(base::Time time);
    bool isHeard();
    bool hasLeft() const;
    bool getsIntoMatch();
    void getOn();

    static constexpr net::Id me = TienLenTable::member;

    base::Loop loop;
    base::Random random;
    Spoiler spoiler{random};
    club::Hall club{club::gameOf(40)};
    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    stage::Window window{*root, "storm"};
    TienLenTable table{*root};
    net::VeskClient& client = table.client;
    tienlen::TienLenMN& game = *table.game;
    bool isSpoilt = false; // what is being handled
    bool isInMenu = false;
    int answers = 0;
    std::optional<std::vector<int>> hand; // as the server has just described it
};

} // namespace storm
