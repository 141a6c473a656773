#pragma once
#include "games/cards/CardTable.h"
#include "games/maubinh/Atlas.h"
#include "games/maubinh/AutoChoiceList.h"
#include "games/maubinh/BoxCardsOwner.h"
#include "games/maubinh/CompoLuatBinh.h"
#include "games/maubinh/GUIProcess.h"
#include "games/maubinh/NewNotice3Chi_mc.h"
#include "games/maubinh/UserSeat_mc.h"
#include "games/maubinh/offline/MauBinhAI.h"

namespace maubinh {

// Mậu binh at the table; GUIProcess plays its matches. Offline it brings a server of its own, with three
// bots.
class VureVarAdo : public cards::CardTable {
public:
    explicit VureVarAdo(table::IHost& host);

    void setGameConfig(const Json& texts) override;
    table::ICompoLuat* rulePanel() const override { return luat; }
    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override {
        CardTable::updatePosition(players, hasEffect);
        guiProcess.alignSeats();
    }
    net::IGameAI* gameAI() override { return &server; }
    // The show-down still runs then: the match ends when all have seen it.
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override {
        return guiProcess.updateInterfaceWhenEndMatchAndGetResultString(resultData, moreInfo);
    }

    // --- For GUIProcess.
    // What lies on the table for that player of the match.
    UserSeat_mc& seatOf(int playerNo) const { return *userSeats[static_cast<std::size_t>(playerNo - 1)]; }
    void showBinhXong(table::CompoUserInfoPlay& panel, bool isReady);
    std::vector<net::Id> whoShowsBinhXong() const;
    void showBinhLung(); // the rows can't stand like this
    void hideBinhLung() { binhLung->visible = false; }
    void showKetQua3Chi(int chi = 0);              // which chi is compared; 0: none
    void showTextMauBinh(const std::string& name); // of his special hand, while he may declare it
    void setSeconds(int left);                     // to arrange the hand; below 0: no clock runs

private:
    void showJackpot(Id user, double coins) override;
    void furnish(table::CompoUserInfoPlay& panel) override;
    void makeRoom(); // for the button that deals, and the plate in the show-down
    base::Call<> onTap(void (GUIProcess::*act)());

    GUIProcess& guiProcess;
    std::array<Ref<UserSeat_mc>, Board::seats> userSeats;
    const Ref<stage::Sprite> ketQua3Chi_mc = addNew<stage::Sprite>("ketQua3Chi_mc");
    const Ref<stage::Sprite> binhLung = addNew<stage::Sprite>("binhLung");
    const Ref<stage::Sprite> mcTimerCountDown = addNew<stage::Sprite>("mcTimerCountDown");
    const Ref<stage::Text> textMauBinh;
    Ref<CompoLuatBinh> luat;
    offline::MauBinhAI server;

public:
    Ref<stage::Sprite> maskOnArrange_mc;
    Ref<BoxCardsOwner> CardOwner;
    const Ref<AutoChoiceList> autoChoiceCardMc = addNew<AutoChoiceList>("autoChoiceCardMc");
    const Ref<NewNotice3Chi_mc> notice3Chi_mc = addNew<NewNotice3Chi_mc>("notice3Chi_mc");
    Ref<cards::ActionButton> mauBinh_btn, doiBai_btn, binhXong_btn;
    Ref<ui::TextureButton> sapXep_btn, doiChi_btn;
};

} // namespace maubinh
