#pragma once
#include "games/betting/BettingTable.h"
#include "games/betting/CompoTransferMoney.h"
#include "games/lieng/LiengMatch.h"
#include "games/lieng/RaiseBox.h"

namespace lieng {

using net::Id;

inline const cards::Atlas atlasLieng{"200", "atlasLieng"};

// Liêng at the table: three cards each, and one round of bets. LiengMatch plays its matches.
class Lieng : public betting::BettingTable {
public:
    explicit Lieng(table::IHost& host);
    ~Lieng() override;

    void setGameConfig(const net::Json& texts) override;
    void clearUI() override;
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void hideStartButton() override; // a match is asked for, or begins

    // Asks how many coins he brings, as far as the table allows more.
    void offerCoins();
    void offerMissingCoins(); // if he can't pay the next ante
    void hideOffer();
    // He deals, if he may and nobody has asked for a match since the last one.
    void startNextMatch();

    const Ref<RaiseBox> boxTo = addNew<RaiseBox>("boxTo", atlasLieng);
    const Ref<ui::TextureButton> btnShowHand =
        addNew<ui::TextureButton>("Lattay_btn", "BtnLatBai", atlasLieng.gameId, atlasLieng.name);
    bool hasNewOwner = false; // since the match began
    bool isMatchAskedFor = false;

private:
    void satDown() override { offerCoins(); }
    void bringCoins(session::TransferMoneyEvent& event);

    LiengMatch& match;
    Ref<betting::CompoTransferMoney> compoTransferMoney; // over everything at the table
};

} // namespace lieng
