#pragma once
#include "games/betting/BettingTable.h"
#include "games/xito/CompoLuatXiTo.h"
#include "games/xito/GUIProcess.h"
#include "games/xito/HandValues.h"
#include "games/xito/RaiseBox.h"

namespace xito {

using net::Id;

inline const cards::Atlas atlasXito{"42", "atlasXito"};

// Xì tố at the table: five cards, one of them hidden, and a round of bets after each. GUIProcess plays its
// matches.
class XiTo4 : public betting::BettingTable {
public:
    explicit XiTo4(table::IHost& host);

    void setGameConfig(const net::Json& texts) override;
    table::ICompoLuat* rulePanel() const override { return luat; }
    void updatePosition(const std::vector<cards::Ref<cards::User>>& players, bool hasEffect) override;
    void setDisplayDealerButton(Id user) override;
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void handleUnknownObject(const std::string& key, const net::Json& data) override;

    // All that he owns, as far as the table allows it: the server says how much that is.
    void bringCoins();

    const Ref<HandValues> statusGiaTriBaiCuaUserChinh = addNew<HandValues>("statusGiaTriBaiCuaUserChinh");
    const Ref<RaiseBox> boxTo = addNew<RaiseBox>("boxTo", atlasXito);
    const Ref<ui::TextureButton> latTay_btn =
        addNew<ui::TextureButton>("latTay_btn", "BtnLatBai", atlasXito.gameId, atlasXito.name);
    int totalPlayedMatch = 0; // since one waited for the dealer

private:
    void satDown() override { bringCoins(); }

    GUIProcess& guiProcess;
    Ref<CompoLuatXiTo> luat;
};

} // namespace xito
