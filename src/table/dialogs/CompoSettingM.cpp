#include "table/dialogs/CompoSettingM.h"
#include "session/Events.h"
#include "ui/AssetsLoader.h"

namespace table {

using session::SettingEvent;

CompoSettingM::CompoSettingM() : BoardForm("SettingResource", "BtnAgree", 504, 419, 360) { reLoadGUI(); }

void CompoSettingM::reLoadGUI() {
    BoardForm::reLoadGUI();
    auto off = stage::make<stage::Sprite>();
    ui::AssetsLoader::drawTextureOfAtlas("BtnAgreeDisable", *off, "0", "atlasGameLoader");
    btnSetup->setLook(stage::Button::off, off);
}

void CompoSettingM::Show(bool withClose) {
    open();
    btnClose->visible = isMaskClick = withClose;
}

void CompoSettingM::onOK() {
    if (!isBetValid()) return;
    SettingEvent event(SettingEvent::SETUP, {.BetCoin = BetCoin(),
                                             .BetTime = BetTime(),
                                             .Rules = compoLuatGame() ? compoLuatGame()->Rule() : "",
                                             .Status = Status,
                                             .Password = BoardPassWord});
    raise(event);
    Hide();
}

} // namespace table
