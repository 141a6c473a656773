#include "table/dialogs/CompoSettingM.h"
#include "session/Events.h"
#include "session/Global.h"
#include "ui/AssetsLoader.h"

namespace table {

using session::SettingEvent;

CompoSettingM::CompoSettingM() : BoardForm("SettingResource", "BtnAgree", 504) {
    lbPassword = container->addNew<stage::Text>("lbPassword", stage::Clip::caption("with-password"),
                                                stage::TextStyle{.size = 20, .color = {0xA9B5C0}});
    lbPassword->setField(200, stage::Overflow::shrink);
    BoardPassWord =
        container->addNew<stage::TextInput>("BoardPassWord", 290, 64, stage::TextStyle{.size = 24});
    btnNoPassword = container->addNew<ui::PlateButton>("btnNoPassword", "InkButton", 200.0f, 64.0f);
    btnNoPassword->setText(stage::Clip::caption("password-none"));
    btnNoPassword->on(stage::Pointer::click, this, [this] {
        isTakenAway = true;
        showPassword(false);
    });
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
    btnNoPassword->place(551, top);
    isTakenAway = false;
    showPassword(isAsked && session::RoomInfo(global.joinedRoom()).hasPassword());
    return isAsked ? top + 80 : top;
}

void CompoSettingM::showPassword(bool isSet) {
    BoardPassWord->setText("");
    BoardPassWord->setPlaceholder(stage::Clip::caption(isSet ? "password-set" : "password-none"));
    btnNoPassword->visible = isSet;
}

void CompoSettingM::onOK() {
    if (!isBetValid()) return;
    SettingEvent event(SettingEvent::SETUP, {.setup = setup(), .Status = Status});
    if (isTakenAway || !BoardPassWord->text().empty()) event.data.Password = BoardPassWord->text();
    raise(event);
    Hide();
}

} // namespace table
