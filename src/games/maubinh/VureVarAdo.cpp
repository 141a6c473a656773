#include "games/maubinh/VureVarAdo.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Veil.h"
#include <nlohmann/json.hpp>

namespace maubinh {

using namespace std::chrono_literals;

VureVarAdo::VureVarAdo(table::IHost& host)
    : CardTable(host, atlasBinh), guiProcess(play<GUIProcess>(*this)),
      textMauBinh(addNew<stage::Text>(
          "_textMauBinh", "",
          stage::TextStyle{.size = 28, .color = {0xEACA55}, .weight = 800, .align = stage::Align::right})) {
    for (int i = 0; i < Board::seats; ++i)
        userSeats[i] = cloth->addNew<UserSeat_mc>("userSeat_" + std::to_string(i + 1));
    maskOnArrange_mc = cloth->addNew<ui::Veil>("maskOnArrange_mc", 0.5f);
    maskOnArrange_mc->touchable = false;
    CardOwner = cloth->addNew<BoxCardsOwner>("OwnerCards_mc");
    CardOwner->y = 181;
    CardOwner->onSwap = {&guiProcess, &GUIProcess::report};
    autoChoiceCardMc->callBackOrderListCard = {&guiProcess, &GUIProcess::callBackOrderListCard};

    for (auto& each : {ketQua3Chi_mc, binhLung, mcTimerCountDown}) {
        each->touchable = each->childrenTouchable = each->visible = false;
    }
    ketQua3Chi_mc->place(640, 288);
    binhLung->place(640, 404);
    mcTimerCountDown->place(76, 180);
    mcTimerCountDown->drawing().circle({0, 2}, 40, 0x10233A);
    mcTimerCountDown->drawing().circle({0, 0}, 38, stage::Fill::down({0xF8DC9A}, {0xD9A040}));
    mcTimerCountDown->addNew<stage::Text>(
        "seconds", "",
        stage::TextStyle{.size = 32, .color = {0x10233A}, .weight = 800, .align = stage::Align::center});

    binhXong_btn = turnBar->add("binhXong_btn", "BtnFinish", {1052, 470}, onTap(&GUIProcess::onBinhXong), "");
    doiBai_btn = turnBar->add("doiBai_btn", "BtnBinhLai", {1052, 470}, onTap(&GUIProcess::onDoiBai), "");
    mauBinh_btn = turnBar->add("mauBinh_btn", "BtnMauBinh", {1052, 649}, onTap(&GUIProcess::onMauBinh), "");
    auto addButton = [this](const char* childName, const char* texture, Point place, base::Call<> tap) {
        auto button = addNew<ui::TextureButton>(childName, texture, atlasBinh.gameId, atlasBinh.name);
        button->place(place.x, place.y);
        button->on(stage::Pointer::click, this, [tap] { tap(); });
        return button;
    };
    doiChi_btn = addButton("doiChi_btn", "BtnSwapCard", {28, 470}, onTap(&GUIProcess::onDoiChi));
    sapXep_btn = addButton("sapXep_btn", "BtnArrangeCard", {1052, 552}, onTap(&GUIProcess::onSapXep));
    textMauBinh->x = mauBinh_btn->x - 24;
    dealCards_btn->y = 288 - dealCards_btn->height() / 2; // clear of the hand that was shown last
    dealCards_btn->onShow = {this, [this](bool) { makeRoom(); }};
    guiProcess.showButtons();
}

base::Call<> VureVarAdo::onTap(void (GUIProcess::*act)()) {
    return {this, [this, act = base::Call<>(&guiProcess, act)] {
                host.playSoundClick();
                act();
            }};
}

void VureVarAdo::setGameConfig(const Json& texts) {
    CardTable::setGameConfig(texts);
    luat = stage::make<CompoLuatBinh>();
    notice3Chi_mc->setNameOfAces(text("Ach"));
}

void VureVarAdo::showJackpot(Id user, double coins) {
    CardTable::showJackpot(user, coins);
    auto panel = seats->of(user);
    int number = guiProcess.numberOf(user);
    if (panel && panel->isMe && number > 0 && !std::isnan(coins)) seatOf(number).showEffectWinJackpot(coins);
}

void VureVarAdo::furnish(table::CompoUserInfoPlay& panel) {
    if (panel.child("binhXongEffect")) return;
    auto mark = panel.addNew<stage::Sprite>("binhXongEffect");
    mark->touchable = mark->visible = false;
    draw("BinhXongEffect", *mark);
    mark->scaleX = mark->scaleY = 0.62f;
    mark->place((table::CompoUserInfoPlay::WIDTH - mark->width()) / 2, 84);
}

void VureVarAdo::showBinhXong(table::CompoUserInfoPlay& panel, bool isReady) {
    if (auto mark = panel.child("binhXongEffect")) mark->visible = isReady;
}

std::vector<net::Id> VureVarAdo::whoShowsBinhXong() const {
    std::vector<net::Id> ready;
    seats->each([&](auto& panel) {
        if (auto mark = panel.child("binhXongEffect"); mark && mark->visible) ready.push_back(panel.UserId);
    });
    return ready;
}

void VureVarAdo::showBinhLung() {
    binhLung->drawing().clear();
    draw("BinhLungEffect", *binhLung, -180, -65);
    binhLung->visible = true;
    binhLung->alpha = 1;
    stage::Stage::current().speaker.play("notice");
    animate(binhLung, 1500ms, {.alpha = 0},
            {.delay = 1000ms, .onEnd = {binhLung.get(), [this] { binhLung->visible = false; }}});
}

// The game's name would lie half below them.
void VureVarAdo::makeRoom() {
    host.gameScreen().showLogo(!dealCards_btn->visible && !ketQua3Chi_mc->visible);
}

void VureVarAdo::showKetQua3Chi(int chi) {
    ketQua3Chi_mc->visible = chi > 0;
    makeRoom();
    if (chi == 0) return;
    auto& plate = ketQua3Chi_mc->drawing();
    plate.clear();
    plate.round({-118, -32, 236, 64}, 16, stage::Fill::down({0xB32A2F}, {0x7E1A22}));
    plate.round({-111, -25, 222, 50}, 11, stage::Fill(0x000000, 0), {2, {0xE9B857}});
    ketQua3Chi_mc->removeAll();
    auto name = ketQua3Chi_mc->addNew<stage::Sprite>("name");
    draw("TextChi" + std::to_string(chi), *name);
    name->place(-name->width() / 2, -name->height() / 2);
}

void VureVarAdo::showTextMauBinh(const std::string& name) {
    textMauBinh->setText(name);
    textMauBinh->y = mauBinh_btn->y + (mauBinh_btn->height() - textMauBinh->textHeight()) / 2;
}

void VureVarAdo::setSeconds(int left) {
    mcTimerCountDown->visible = left >= 0;
    auto seconds = mcTimerCountDown->find<stage::Text>("seconds");
    seconds->setText(std::to_string(std::max(0, left)));
    seconds->y = -seconds->textHeight() / 2;
}

} // namespace maubinh
