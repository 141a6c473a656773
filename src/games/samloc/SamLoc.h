#pragma once
#include "games/cards/CardTable.h"
#include "games/cards/Hand.h"
#include "games/cards/OpenHands.h"
#include "games/cards/ThrownPile.h"
#include "games/samloc/CompoLuatSam.h"
#include "games/samloc/PopupBaoSam.h"
#include "games/samloc/SamLocMatch.h"
#include "games/samloc/UserSeat_mc.h"

namespace samloc {

// Sâm lốc at the table; SamLocMatch plays its matches.
class SamLoc : public cards::CardTable {
public:
    explicit SamLoc(table::IHost& host);

    void setGameConfig(const Json& texts) override;
    table::ICompoLuat* rulePanel() const override { return luat; }
    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    void updateBoardOwner(net::Id previousOwner, net::Id newOwner) override;

    // --- For SamLocMatch.
    // One of SamLocConstants.
    void playSound(int id);
    // The cards are dealt: a jackpot that was won meanwhile shows now.
    void showHeldJackpot() { std::exchange(heldJackpot, {})(); }
    // Whose table the player sees. While his line is away, it may get another owner.
    net::Id owner() const { return shownOwner; }

    // On the cloth, from below to above.
    const Ref<cards::Hand> CardOwner = cloth->addNew<cards::Hand>("OwnerCards_mc", &SamLocRule::getCard);
    const Ref<cards::ThrownPile> downCardLayer = // over the hand that they come from
        cloth->addNew<cards::ThrownPile>("downCardLayer", &SamLocRule::getCard);
    const Ref<cards::OpenHands> openHands =
        cloth->addNew<cards::OpenHands>("openHands", &SamLocRule::getCard, *seats);
    const Ref<PopupBaoSam> compoBaoSam = addNew<PopupBaoSam>("compoBaoSam", *this);
    Ref<cards::ActionButton> pass_btn, play_btn;

private:
    void furnish(table::CompoUserInfoPlay& panel) override;
    void align(table::CompoUserInfoPlay& panel) override;
    void showJackpot(net::Id user, double coins) override;

    SamLocMatch& match;
    Ref<CompoLuatSam> luat;
    base::Call<> heldJackpot;
    net::Id shownOwner = 0;
};

} // namespace samloc
