#include "session/Game.h"
#include "session/GlobalConstants.h"
#include <algorithm>
#include <cmath>

namespace session {

namespace {

using Id = GlobalConstants;

// A bet is at most one of so many parts of the coins, and never less than the least.
template <int parts> double share(double coin, double minBet) {
    return std::max(std::floor(coin / parts + 0.5), minBet);
}

const Game games[]{
    {.id = Id::TienlenMNGameId,
     .title = "lbGameTLMN",
     .logo = "LogoTLMNNhatNhi",
     .maxBet = share<15>,
     .isListedWithRules = true},
    {.id = Id::TienlenMNGame41Id, .title = "lbGameTLMN", .isListedWithRules = true},
    {.id = Id::SamId,
     .title = "lbGameSam",
     .logo = "LogoSam",
     .maxBet = [](double coin, double) { return share<10>(coin, 0); }},
    {.id = Id::U9LaGameId,
     .title = "lbGamePhom",
     .logo = "LogoPhom",
     .maxBet = share<20>,
     .mayHaveNoRule = true},
    {.id = Id::BinhGameId,
     .title = "lbGameBinh",
     .logo = "LogoBinh",
     .maxBet = share<10>,
     .turnTime = 30,
     .turnTimes = "TimeOutTextBinh",
     .coins = Game::atEnd},
    {.id = Id::XiToGameId,
     .title = "lbGameXiTo",
     .logo = "LogoXiTo",
     .logoStrength = 0.8f,
     .maxBet = share<1>,
     .rule = Id::LUAT_TU_DONG_THEO_2LA,
     .mayHaveNoRule = true,
     .isListedWithRules = true,
     .showsStacks = true},
    {.id = Id::LiengId,
     .title = "lbGameLieng",
     .logo = "LogoLieng",
     .maxBet =
         [](double coin, double minBet) {
             double half = share<2>(coin, 0);
             return half < minBet ? coin : half;
         },
     .choosesSeats = true,
     .showsStacks = true,
     .coins = Game::atEnd},
    {.id = Id::TaiXiuId,
     .title = "lbGameTaiXiu",
     .kind = Game::doors,
     .pings = false,
     .noticeTop = 60,
     .ownerSetsLimit = true,
     .coinsToDeal = 10000,
     .coins = Game::toGame},
    {.id = Id::XocdiaId, .title = "lbGameXoDia", .kind = Game::doors},

    // Games of the club that this program can't play.
    {.id = Id::PokerGameId,
     .name = "Poker",
     .reconnects = false,
     .maxBet = share<8>,
     .choosesSeats = true,
     .isListedWithRules = true,
     .showsStacks = true,
     .coins = Game::atEnd},
    {.id = Id::DanhChanGameId, .name = "Đánh Chắn", .reconnects = false},
    {.id = Id::DanhChanBetaId, .name = "Đánh Chắn", .isListedWithRules = true},
    {.id = Id::CoCaNguaId,
     .name = "Cờ Cá Ngựa",
     .reconnects = false,
     .maxBet = [](double coin, double) { return std::floor(share<5>(coin, 0) / 1000) * 1000; },
     .turnTimes = "TimeOutTextCoCaNgua",
     .coins = Game::never},
    {.id = Id::CoTuongGameId, .name = "Cờ Tướng", .reconnects = false},
    {.id = Id::BarGameId, .name = "Bar", .kind = Game::draws, .reconnects = false, .coins = Game::never},
    {.id = Id::KenoGameId, .name = "Keno", .kind = Game::draws, .reconnects = false, .coins = Game::never},
    {.id = Id::QuaySoGameId,
     .name = "Quay Số",
     .kind = Game::draws,
     .reconnects = false,
     .coins = Game::never},
};

constexpr Game unknown{.reconnects = false};

} // namespace

const Game& gameOf(int id) {
    auto found = std::ranges::find(games, id, &Game::id);
    return found == std::end(games) ? unknown : *found;
}

} // namespace session
