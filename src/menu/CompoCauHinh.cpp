#include "menu/CompoCauHinh.h"
#include "account/Field.h"
#include "base/Text.h"
#include "device/Device.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/LanguageManager.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace menu {

using shell::InfoStoredOnClientManager;
using ui::Root;
using ui::StringUtils;

namespace {
constexpr float edge = 254, wide = 772, gap = 16, plateHigh = 72;
} // namespace

CompoCauHinh::CompoCauHinh(MenuHost& host) : host(host) {
    bgShapePopUp->visible = false;
    auto frame = content->addNew<stage::Clip>("frame", "PopupFrame");
    frame->fit(884, 496);
    frame->place(198, 122);
    content->addNew<stage::Clip>("medal", "SettingsMedal")->place(596, 86);
    auto title = content->addNew<ui::TitlePopup>("title", 4);
    title->place((stage::screenWidth - title->width()) / 2, 180);
    auto heading = [this](const char* key, float baseline) {
        auto text = content->addNew<stage::Text>(
            key, this->host.text(key), stage::TextStyle{.size = 20, .color = {0xC4D0DC}, .weight = 800});
        text->place(edge + 4, baseline - text->baseline());
    };
    heading("lbSettingGame", 262);
    bool isPhone = device::kind().isPhone();
    float half = (wide - gap) / 2;
    onOffSound = addSwitch("sound", edge, isPhone ? half : wide, host.text("lbSettingSound"));
    onOffSound->on(ui::OnOffController::EVENT_CHANGE, this,
                   [this] { this->host.setSoundOn(onOffSound->isON()); });
    if (isPhone) {
        onOffShake = addSwitch("shake", edge + half + gap, half, stage::Clip::caption("vibration"));
        onOffShake->on(ui::OnOffController::EVENT_CHANGE, this,
                       [this] { Root::current().setShakeOn(onOffShake->isON()); });
    }
    heading("lbSettingInfo", 396);
    addAccount();
    txtOldPass = addPassword("txtOldPass", "lbOldPassword", edge);
    txtNewPass = addPassword("txtNewPass", "lbNewPassword", 526);
    account::sendOnReturn({txtOldPass, txtNewPass}, {this, &CompoCauHinh::onChangePassword});
    auto btnChangePass = content->addNew<ui::TextureButton>("btnChangePass", "BtnChangePass");
    btnChangePass->place(794, 496);
    btnChangePass->on(stage::Pointer::click, this, &CompoCauHinh::onChangePassword);

    auto close = content->addNew<ui::ClipButton>("btnCloseX", stage::make<stage::Clip>("btnCloseRed"));
    close->place(1038, 104);
    close->on(stage::Pointer::click, this, [this] {
        Root::current().playSoundClick();
        hide();
    });
}

// A plate with the icon of that name, a label and the switch at its right end.
Ref<ui::OnOffController> CompoCauHinh::addSwitch(const char* name, float x, float width,
                                                 const std::string& text) {
    auto plate = content->addNew<stage::Clip>(name, "Row");
    plate->fit(width, plateHigh);
    plate->place(x, 278);
    auto picture = stage::Clip::picture("Icons", name);
    plate->addNew<stage::Picture>("icon", picture)
        ->place(42 - picture->width() / 2, 36 - picture->height() / 2);
    auto label = plate->addNew<stage::Text>("label", text, stage::TextStyle{.size = 24});
    label->setField(width - 82 - 120, stage::Overflow::shrink);
    label->place(82, 44 - label->baseline());
    auto control = plate->addNew<ui::OnOffController>("onOff");
    control->place(width - 108, 14);
    return control;
}

void CompoCauHinh::addAccount() {
    auto plate = content->addNew<stage::Clip>("account", "Row");
    plate->fit(wide, plateHigh);
    plate->place(edge, 412);
    avatar = plate->addNew<ui::Portrait>("avatar", 52.0f);
    avatar->place(12, 10);
    txtName = plate->addNew<stage::Text>("txtName", "", stage::TextStyle{.size = 24});
    txtName->setField(460, stage::Overflow::shrink);
    txtName->place(82, 44 - txtName->baseline());
    auto btnLogout = content->addNew<ui::TextureButton>("btnLogout", "BtnLogout");
    btnLogout->place(816, 418);
    btnLogout->drawing().rect({4, -6, 196, plateHigh}, {0, 0.0f}); // what can be touched
    btnLogout->on(stage::Pointer::click, this, [this] {
        Root::current().playSoundClick();
        onLogOut();
    });
}

Ref<stage::TextInput> CompoCauHinh::addPassword(const char* name, const char* key, float x) {
    auto input = content->addNew<stage::TextInput>(name, 256.0f, 64.0f, stage::TextStyle{.size = 20});
    input->place(x, 500);
    input->setIcon(stage::Clip::picture("Icons", "lock"));
    input->setPlaceholder(host.text(key));
    input->setMasked(true);
    return input;
}

void CompoCauHinh::show() {
    onOffSound->setON(host.soundOn());
    if (onOffShake) onOffShake->setON(Root::current().shakeOn());
    txtOldPass->setText("");
    txtNewPass->setText("");
    showPlayer();
    slideIn();
}

void CompoCauHinh::showPlayer() {
    const auto& info = host.account().loginInfo;
    if (!info) return;
    txtName->setText(info->shownName());
    const std::string& path = info->avatarPath;
    avatar->show(info->userId, path.empty() ? "" : ui::avatarAddress(host.urlGamePath().imagePath, path));
}

// --- Another password.

void CompoCauHinh::notice(const std::string& text) {
    host.compoNotify().Show(text, {.timeOut = std::chrono::seconds(5)});
}

void CompoCauHinh::onChangePassword() {
    Root::current().playSoundClick();
    const auto& info = host.account().loginInfo;
    if (!info) return;
    if (info->isLoginWithOpenID) return notice(host.text("msgNotSupportOpenID"));
    const std::string &old = txtOldPass->text(), &fresh = txtNewPass->text();
    for (auto& [input, wrong] : {std::pair{&txtOldPass, old.empty()}, {&txtNewPass, fresh.empty()}})
        (*input)->setWrong(wrong);
    if (old.empty() || fresh.empty()) return notice(host.text("msgPasswordInvalid"));
    if (StringUtils::checkUnicode(old) || StringUtils::checkUnicode(fresh))
        return notice(host.text("msgPasswordHaveUnicode"));
    stage::Stage::current().setFocus(nullptr); // the return key would send it twice
    host.coverScreen();
    host.account().change.ask({InfoStoredOnClientManager::getNick(), fresh},
                              {host.webserviceInfo().templateOf("CHANGE_PASS"),
                               {base::escape(info->email), StringUtils::encodeToByteString(old),
                                StringUtils::encodeToByteString(fresh)}},
                              {this, &CompoCauHinh::onAnswer});
}

// Where it got lost he reads what has become of his password, if that is known.
void CompoCauHinh::onAnswer(const base::Json& answer) {
    Root::current().endLoad();
    if (answer.is_null()) return;
    if (base::integer(answer, "status") != 1) {
        std::string message = base::text(answer, "message");
        return notice(message.empty() ? host.text("msgPasswordInvalid") : message);
    }
    notice(host.text("msgUpdateSuccess"));
}

} // namespace menu
