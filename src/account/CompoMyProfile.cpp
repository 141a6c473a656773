#include "account/CompoMyProfile.h"
#include "account/LanguageSelectPopup.h"
#include "account/Profiles.h"
#include "base/Text.h"
#include "device/Device.h"
#include "shell/Answer.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/LanguageManager.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace account {

using shell::LanguageManager;

namespace {

constexpr float centre = 372;

} // namespace

CompoMyProfile::CompoMyProfile(AccountHost& host) : host(host) {
    addHeader(static_cast<int>(shell::Action::MY_PROFILE));
    avatarPanel->place(196, 132);
    if (device::kind().isPhone())
        avatarPanel->letChoose({this, [this] {
                                    picker.browseCamera({this, &CompoMyProfile::uploadUserAvatar});
                                }});
    btnUpdateProfile->place(876, 506);
    btnUpdateProfile->on(stage::Pointer::click, this, &CompoMyProfile::onUpdate);
}

void CompoMyProfile::show() {
    btnUpdateProfile->visible = false;
    showAccount();
    slideIn({this, &CompoMyProfile::load});
}

void CompoMyProfile::load() {
    if (!visible) return;
    const std::string me = host.account().getUserLoginID();
    host.load(*this, "USER_FROFILE", {me, me}, {this, &CompoMyProfile::take});
}

void CompoMyProfile::take(const base::Json& answer) {
    if (base::integer(answer, "status") != 1) return host.say(base::text(answer, "message"));
    profileData = base::element(base::member(answer, "data"), 0);
    showProfile();
}

// What the program knows by itself.
void CompoMyProfile::showAccount() {
    const auto& info = *host.account().loginInfo;
    auto write = [this](const char* field, const std::string& text) {
        panel->find<stage::Text>(field)->setText(text);
    };
    write("lbUserID", "ID: " + std::to_string(info.userId));
    write("lbCoinTitle", host.text("currencyDola"));
    write("lbCoin", ui::Format::MobileCoinFormat(info.coin));
    showVip();
    showAvatar(info.avatarPath);
    showNickName(info.shownName());
}

void CompoMyProfile::showVip() {
    const auto& account = host.account();
    const auto& info = *account.loginInfo;
    bool isKnown = info.vipLevel >= 0;
    std::string level;
    for (auto& each : account.listVipInfo) {
        if (isKnown && base::integer(each, "Vip") == info.vipLevel)
            level = base::capitals(base::name(each, "VipName"));
    }
    panel->find<stage::Text>("lbVipInfo")->setText(level);
    panel->find<stage::Text>("lbVipPoint")
        ->setText(isKnown ? ui::Format::Coin(std::to_string(info.vipPoint)) : "");
    avatarPanel->setVipLevel(info.vipLevel);
}

void CompoMyProfile::showAvatar(const std::string& path) {
    std::string address = path.empty() ? "" : ui::avatarAddress(host.urlGamePath().imagePath, path);
    avatarPanel->showAvatar(host.account().loginInfo->userId, address);
}

// With the flag of his language behind it, both in the middle.
void CompoMyProfile::showNickName(const std::string& name) {
    constexpr float gap = 16, flagWidth = 42;
    auto text = panel->find<stage::Text>("lbNickname");
    auto region = panel->find<stage::Clip>("regionMC");
    text->setText(name);
    int flag = LanguageSelectPopup::flagOf(LanguageManager::languageId);
    region->gotoAndStop(flag ? flag : LanguageSelectPopup::flagOf(LanguageManager::ENGLISH));
    region->scaleX = region->scaleY = flagWidth / 48;
    float width = text->textWidth() + gap + flagWidth;
    text->x = centre - width / 2;
    region->x = centre + width / 2 - flagWidth;
}

void CompoMyProfile::showProfile() {
    showAccount();
    panel->find<stage::Text>("lbCoin")->setText(base::name(profileData, "gold"));
    showAvatar(base::text(profileData, "avatar"));
    btnUpdateProfile->visible = shell::isZero(profileData, "isInfoUpdated");
}

void CompoMyProfile::uploadUserAvatar(const PickImageHelper::Picture& picture) {
    host.send(*this, "UPAVATAR", {host.account().getUserLoginID(), picture.byteString, picture.name},
              {this,
               [this](const base::Json& answer) {
                   std::string path =
                       base::text(base::element(base::member(answer, "data"), 0), "avatarpath");
                   if (base::integer(answer, "status") != 1) return host.say(base::text(answer, "message"));
                   if (!host.account().loginInfo) return;
                   shell::InfoStoredOnClientManager::setAvatarPath(path);
                   showNewAvatar(path);
               }},
              wholePage);
}

// Where it has the address of the one before, all who show that would take it for the same picture. So it
// gets a mark, which no server hears of.
void CompoMyProfile::showNewAvatar(const std::string& path) {
    std::string& shown = host.account().loginInfo->avatarPath;
    bool isSameAddress = shown.substr(0, shown.find('#')) == path;
    shown = path;
    if (isSameAddress) {
        shown += "#" + std::to_string(++uploads);
        ui::ImageLoader::getInstance().clearCache();
    }
    host.onNewName();
    showAvatar(shown);
}

std::string CompoMyProfile::updatePage() const {
    return base::flag(profileData, "isUpdateUseOTP") ? base::text(profileData, "linkOpenOTP") : "";
}

void CompoMyProfile::onUpdate() {
    ui::Root::current().playSoundClick();
    base::Call<> onDone{this, &CompoMyProfile::load};
    auto& profiles = host.profiles();
    if (auto page = updatePage(); !page.empty()) return profiles.showPopupUpdateProfileWithOTP(page, onDone);
    host.account().loginInfo->isLoginWithOpenID ? profiles.showPopupUpdateProfileOpenID(onDone)
                                                : profiles.showPopupUpdateProfile(onDone);
}

} // namespace account
