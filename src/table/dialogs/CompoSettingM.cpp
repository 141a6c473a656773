#include "table/dialogs/CompoSettingM.h"
#include "session/Events.h"
#include "session/Global.h"
#include "ui/AssetsLoader.h"

namespace table {

using session::SettingEvent;

CompoSettingM::CompoSettingM() : BoardForm("SettingResource", "BtnAgree", 504) {
    lbPassword =
        container->addNew<stage::Text>("lbPassword", "", stage::TextStyle{.size = 20, .color = {0xA9B5C0}});
    lbPassword->setField(200, stage::Overflow::shrink);
    BoardPassWord =
        container->addNew<stage::TextInput>("BoardPassWord", 504, 64, stage::TextStyle{.size = 28});
    BoardPassWord->limit = 20;
    reLoadGUI();
}

void CompoSettingM::reLoadGUI() {
    BoardForm::reLoadGUI();
    lbPassword->setText(stage::Clip::caption("with-password"));
    auto off = stage::make<stage::Sprite>();
    ui::AssetsLoader::drawTextureOfAtlas("BtnAgreeDisable", *off, "0", "atlasGameLoader");
    btnSetup->setLook(stage::Button::off, off);
}

float CompoSettingM::placeMore(float top) {
    auto& global = session::Global::getInstance();
    bool isAsked = global.isLocked && global.MyInfo().isRoomOwner() && !global.isRoomDefault();
    lbPassword->visible = BoardPassWord->visible = isAsked;
    lbPassword->place(24, top + 18);
    BoardPassWord->place(247, top);
    return isAsked ? top + 80 : top;
}

void CompoSettingM::Show(bool withClose) {
    BoardPassWord->setText("");
    open();
    btnClose->visible = isMaskClick = withClose;
}

void CompoSettingM::onOK() {
    if (!isBetValid()) return;
    SettingEvent event(SettingEvent::SETUP,
                       {.setup = setup(), .Status = Status, .Password = BoardPassWord->text()});
    raise(event);
    Hide();
}

} // namespace table
