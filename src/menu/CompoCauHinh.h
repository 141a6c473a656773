#pragma once
#include "menu/MenuHost.h"
#include "stage/TextInput.h"
#include "ui/Popup.h"
#include "ui/Portrait.h"
#include "ui/TextureButton.h"
#include "ui/Toggles.h"

namespace menu {

using stage::Ref;

// The settings: sound, a phone's vibration, signing out and another password.
class CompoCauHinh : public ui::Popup {
public:
    explicit CompoCauHinh(MenuHost& host);
    void show();

    base::Call<> onLogOut;

private:
    Ref<ui::OnOffController> addSwitch(const char* name, float x, float width, const std::string& text);
    void addAccount();
    Ref<stage::TextInput> addPassword(const char* name, const char* key, float x);
    void showPlayer();
    void onChangePassword();
    void onAnswer(const base::Json& answer);
    void notice(const std::string& text);

    MenuHost& host;
    Ref<ui::OnOffController> onOffSound, onOffShake; // the second on phones only
    Ref<ui::Portrait> avatar;
    Ref<stage::Text> txtName;
    Ref<stage::TextInput> txtOldPass, txtNewPass;
};

} // namespace menu
