#pragma once
#include "account/AccountHost.h"
#include "stage/Clip.h"
#include "stage/TextInput.h"
#include "ui/Popup.h"
#include "ui/TextureButton.h"

namespace account {

using stage::Ref;

// A message to another player, which the club keeps for him until he reads it. Profiles has the only one, and
// says how it is opened.
class CompoSendMessageByWebService : public ui::Popup {
public:
    explicit CompoSendMessageByWebService(AccountHost& host);
    void show(base::Id receiver, const std::string& nick);

private:
    void send();

    AccountHost& host;
    base::Id userReceiveID = 0;
    Ref<stage::Clip> form = content->addNew<stage::Clip>("form", "SendMessageMC");
    Ref<stage::TextInput> lblMessage = content->addNew<stage::TextInput>("lblMessage", 584.0f, 276.0f);
    Ref<ui::TextureButton> btnSendMessage =
        content->addNew<ui::TextureButton>("btnSendMessage", "BtnSendMessage");
};

} // namespace account
