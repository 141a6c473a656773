#pragma once
#include "games/doors/AvatarUserLayer.h"
#include "games/doors/ClockTX.h"
#include "games/doors/DatCuocLayer.h"
#include "games/doors/Door.h"
#include "games/doors/HashLines.h"
#include "games/doors/HieuUngThangThua.h"
#include "games/doors/Pages.h"
#include "session/Global.h"
#include "table/IGame.h"
#include "table/Screens.h"
#include "ui/ClipButton.h"

namespace doors {

// A game of one board on whose doors the whole room bets, as the table host sees it. Nobody has a seat or a
// hand: what is the same in every such game, and does nothing here, is this class.
class DoorTable : public table::IGame {
public:
    explicit DoorTable(table::IHost& host) : host(host) {}

    void setGameConfig(const Json& texts) override { *gameConfig = texts; }
    std::string text(const std::string& key) const { return base::text(*gameConfig, key); }

    bool isPlaying(Id) const override { return global.isPlaying(); }
    int getTotalPlayer() const override { return 0; }
    void updateCompoUserInfoPlay(Id) override {}
    void setLockBoard(bool) override {}
    void setDisplayDealerButton(Id) override {}
    void hideStartButton() override {}
    void handleUnknownObject(const std::string&, const Json&) override {}

    table::IHost& host;
    session::Global& global = session::Global::getInstance();

protected:
    // Everybody in the room, whether or not he has a seat number; the richest first.
    std::vector<Ref<net::User>> people() const;
    // The player deals: the table is his own, not the house's.
    bool isNhaCai() const;
    // The number of the running match, which goes with each bet.
    double matchId() const;
    // What the configuration's text says of a hash or a key; empty while hashes aren't shown.
    std::string hashLine(const std::string& hash) const;
    std::string keyLine(const std::string& key) const;
    // However many bets ask for a sound in a frame, it starts once.
    void playOnce(const std::string& sound);
    // A button with an icon, centred at `middle` of its width.
    static Ref<ui::ClipButton> key(const std::string& name, const stage::Rect& area, const std::string& icon,
                                   float middle);
    static bool closeFirst(std::span<TablePage* const> pages);    // that is open
    void openLink(double match, const History::Hash& hash) const; // the page that checks it, in the browser

    const std::unique_ptr<Json> gameConfig = std::make_unique<Json>();

private:
    std::map<std::string, base::Time> lastPlayed;
};

} // namespace doors
