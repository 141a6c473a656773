#include "games/samloc/SamLoc.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace samloc {

SamLoc::SamLoc(table::IHost& host) : CardTable(host, atlasSam), match(play<SamLocMatch>(*this)) {
    CardOwner->y = 493;
    CardOwner->onTouch = {this, [this] { refusal->visible = false; }};
    CardOwner->onSelection = {&match, &SamLocMatch::showButtons};
    CardOwner->complete = [this](auto& picked) { return match.complete(picked); };
    compoBaoSam->onAnswer = {&match, &SamLocMatch::sendBaoSam};
    pass_btn = turnBar->add("Pass_btn", "BtnPass", {800, 646}, {&match, &SamLocMatch::Pass_btn_Click});
    play_btn = turnBar->add("Play_btn", "BtnPlay", {1030, 646}, {&match, &SamLocMatch::Play_btn_Click});
}

void SamLoc::setGameConfig(const Json& texts) {
    CardTable::setGameConfig(texts);
    luat = stage::make<CompoLuatSam>(texts);
    compoBaoSam->setTitle(text("BaoSam"));
}

void SamLoc::updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) {
    auto& global = session::Global::getInstance();
    if (!global.isPlaying()) openHands->removeAll();
    shownOwner = global.joinedRoom() ? global.joinedRoom()->getOwnerId().value_or(0) : 0;
    CardTable::updatePosition(players, hasEffect);
}

void SamLoc::updateBoardOwner(net::Id previousOwner, net::Id newOwner) {
    shownOwner = newOwner;
    CardTable::updateBoardOwner(previousOwner, newOwner);
}

void SamLoc::furnish(table::CompoUserInfoPlay& panel) {
    if (!panel.child("UserSeat_mc")) panel.add(stage::make<UserSeat_mc>());
}
void SamLoc::align(table::CompoUserInfoPlay& panel) {
    panel.find<UserSeat_mc>("UserSeat_mc")->alignUI(panel.IndexStartFromMe);
}

void SamLoc::showJackpot(net::Id user, double coins) {
    if (!compoChiaBai->visible) return CardTable::showJackpot(user, coins);
    heldJackpot = {this, [=, this] { CardTable::showJackpot(user, coins); }};
}

void SamLoc::playSound(int id) {
    using Sound = SamLocConstants;
    const char* sound = "";
    switch (id) {
    case Sound::SOUND_TOI_LUOT: sound = "turn"; break;
    case Sound::SOUND_BO_QUA: sound = "pass"; break;
    case Sound::SOUND_DOWN_CARD1: sound = "slap"; break;
    case Sound::SOUND_DOWN_CARD2: sound = "place"; break;
    case Sound::SOUND_DOWN_CARD3: sound = "slam"; break;
    case Sound::SOUND_CHAT_DUNG_LAI: sound = "cut"; break;
    case Sound::SOUND_TOI: sound = "win"; break;
    case Sound::SOUND_OTHER_WINS: sound = "out"; break;
    case Sound::SOUND_THANG_TRANG:
    case Sound::SOUND_THANG_SAM: sound = "bigwin"; break;
    case Sound::SOUND_THUA_SAM: sound = "lose"; break;
    default: return;
    }
    stage::Stage::current().speaker.play(sound);
}

} // namespace samloc
