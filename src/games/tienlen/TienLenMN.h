#pragma once
#include "games/cards/CardTable.h"
#include "games/cards/ThrownPile.h"
#include "games/tienlen/BoxCardsOwner.h"
#include "games/tienlen/CompoLuatTienLen.h"
#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/UserSeat_mc.h"
#include "games/tienlen/offline/LocalServer.h"

namespace tienlen {

using net::Id;
using net::User;

// Tiến lên miền Nam at the table; GUIProcess plays its matches. Offline it brings a server of its own, with
// three bots.
class TienLenMN : public cards::CardTable {
public:
    explicit TienLenMN(table::IHost& host);
    ~TienLenMN() override;

    void setGameConfig(const Json& texts) override;
    table::ICompoLuat* rulePanel() const override { return luat; }

    net::IGameAI* gameAI() override { return &server; }
    void updatePosition(const std::vector<Ref<User>>& players, bool hasEffect) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;

    // --- For GUIProcess.
    void PlaySound(int id);
    bool isCheckAutoChooseCard() const;

    // On the cloth, from below to above.
    const Ref<BoxCardsOwner> CardOwner = cloth->addNew<BoxCardsOwner>("OwnerCards_mc");
    const Ref<cards::ThrownPile> downCardLayer = // over the hand that they come from
        cloth->addNew<cards::ThrownPile>("downCardLayer", &TienLenMNRule::getCard);
    const Ref<cards::OpenHands> openHands =
        cloth->addNew<cards::OpenHands>("openHands", &TienLenMNRule::getCard, *seats);
    const Ref<GiaTriBaiEffect> hieuUngGiaTriBai = cloth->addNew<GiaTriBaiEffect>("hieuUngGiaTriBai");
    const Ref<stage::Clip> hieuUngLayLuot_mc =
        turnBar->addNew<stage::Clip>("HieuUngLayLuot_mc", "HieuUngLayLuot_mc");
    Ref<cards::ActionButton> layLuot_btn, pass_btn, play_btn;

private:
    void furnish(table::CompoUserInfoPlay& panel) override;
    void align(table::CompoUserInfoPlay& panel) override;
    void requestStart() override;

    GUIProcess& guiProcess;
    Ref<CompoLuatTienLen> luat;
    offline::LocalServer server;
    // Offline the box comes by itself, when the hands and coins have been seen.
    base::Timer resultBox{std::chrono::milliseconds(2500),
                          base::Call<>(this, [this] { host.globalComponents().showMatchResult(); }), 1};
};

} // namespace tienlen
