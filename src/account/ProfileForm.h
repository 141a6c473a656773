#pragma once
#include "account/AccountHost.h"
#include "account/Field.h"
#include "account/UpdateProfilePanel.h"
#include "ui/ClipButton.h"

namespace account {

// A dialog in which the player completes his account: fields with their names beside them, and a button that
// sends them. It stays open until the club has taken them.
class ProfileForm : public UpdateProfilePanel {
public:
    explicit ProfileForm(AccountHost& host);
    void show(base::Call<> onFinish);
    void hide() override;
    void putAway() override;

protected:
    virtual std::string build() = 0; // its rows, each time that it shows; tells what it is for
    virtual void confirm() = 0;      // checks and sends them

    Ref<Field> addRow(const std::string& title, const std::string& name);
    // Says what is wrong with the field by a configured text, where something is.
    bool isWrong(Field& field, bool isBroken, const char* reason);
    bool isEmpty(Field& field, const char* reason) { return isWrong(field, field.text().empty(), reason); }
    // `onTaken`: the club has them now.
    void send(std::string_view name, std::vector<std::string> values,
              base::Call<const base::Json&> onTaken = {});
    // What that consists of: the cover, and the club's answer, null where there is none.
    void wait();
    void giveUp();
    void onAnswer(const base::Json& answer, const base::Call<const base::Json&>& onTaken);
    void finish(); // closes, unless he waits no more

    AccountHost& host;

private:
    Ref<stage::Sprite> container = panel->addNew<stage::Sprite>("container");
    Ref<ui::ClipButton> btnUpdateProfile =
        panel->addNew<ui::ClipButton>("btnUpdateProfile", stage::make<stage::Clip>("SendProfileButton"));
    std::vector<stage::TextInput*> fields;
    float foot = 0; // of the rows
    bool isSending = false;
    base::Call<> callBackUpdateProfileFinish;
};

} // namespace account
