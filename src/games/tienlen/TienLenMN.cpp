#include "games/tienlen/TienLenMN.h"
#include "games/tienlen/Sounds.h"
#include "net/VeskClient.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace tienlen {

using session::Global;

TienLenMN::TienLenMN(table::IHost& host) : CardTable(host, atlasTLMN), guiProcess(play<GUIProcess>(*this)) {
    hieuUngGiaTriBai->place(640, 280);
    CardOwner->y = 493;
    CardOwner->onTouch = {this, [this] {
                              refusal->visible = false;
                              PlaySound(TLMNConstants::TOUCH_BAI);
                          }};
    CardOwner->onSelection = {&guiProcess, &GUIProcess::showButtons};
    CardOwner->complete = [this](auto& picked) { return guiProcess.complete(picked); };
    hieuUngLayLuot_mc->place(500, 434);
    hieuUngLayLuot_mc->visible = false;
    layLuot_btn =
        turnBar->add("LayLuot_btn", "BtnLayLuot", {580, 646}, {&guiProcess, &GUIProcess::LayLuot_btn_Click});
    pass_btn = turnBar->add("Pass_btn", "BtnPass", {800, 646}, {&guiProcess, &GUIProcess::Pass_btn_Click});
    play_btn = turnBar->add("Play_btn", "BtnPlay", {1030, 646}, {&guiProcess, &GUIProcess::Play_btn_Click});
}

TienLenMN::~TienLenMN() = default;

void TienLenMN::setGameConfig(const Json& texts) {
    CardTable::setGameConfig(texts);
    luat = stage::make<CompoLuatTienLen>(texts);
}

bool TienLenMN::isCheckAutoChooseCard() const { return luat && luat->isCheckAutoChooseCard; }

void TienLenMN::furnish(table::CompoUserInfoPlay& panel) {
    if (!panel.child("UserSeat_mc")) panel.add(stage::make<UserSeat_mc>(), 0);
}

void TienLenMN::align(table::CompoUserInfoPlay& panel) {
    panel.find<UserSeat_mc>("UserSeat_mc")->alignUI(panel.IndexStartFromMe, panel.isMe);
}

void TienLenMN::updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) {
    if (!Global::getInstance().isPlaying()) openHands->removeAll();
    CardTable::updatePosition(players, hasEffect);
}

std::string TienLenMN::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                     const std::string& moreInfo) {
    if (net::VeskClient::isConnectLocal) resultBox.restart();
    return CardTable::updateInterfaceWhenEndMatchAndGetResultString(resultData, moreInfo);
}

void TienLenMN::clearUI() {
    resultBox.stop();
    CardTable::clearUI();
}

void TienLenMN::requestStart() {
    resultBox.stop();
    CardTable::requestStart();
}

// Who has passed hears nothing until the round is over.
void TienLenMN::PlaySound(int id) {
    const char* sound = TLMNConstants::sound(id);
    if (sound && !CardOwner->isPassPlay) stage::Stage::current().speaker.play(sound);
}

} // namespace tienlen
