#pragma once
#include "account/AccountHost.h"
#include "stage/TextInput.h"
#include "ui/Popup.h"
#include "ui/TextureButton.h"

namespace support {

using stage::Ref;

// A letter to the club. What he has written stays until the club has taken it, or somebody else is here.
class FeedBackScreen : public ui::Popup {
public:
    explicit FeedBackScreen(account::AccountHost& host);
    void show();

private:
    Ref<stage::TextInput> addInput(const char* name, float y, float height);
    bool refuse(stage::TextInput& input, const char* reason);
    void clear();
    void send();
    void onAnswer(const base::Json& answer);

    account::AccountHost& host;
    std::string writer; // who was here last
    Ref<stage::TextInput> txbTitle, txbContent;
    Ref<ui::TextureButton> btnSend;
};

} // namespace support
