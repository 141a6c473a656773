#pragma once
#include "account/AccountHost.h"
#include "account/UpdateProfilePanel.h"
#include "ui/CompoWithLoading.h"

namespace account {

// A page of the club on which a player completes his account with a code that he is sent.
class CompoUpdateProfileWithOTP : public UpdateProfilePanel {
public:
    explicit CompoUpdateProfileWithOTP(AccountHost& host);
    // `onDone` runs when the page says that he has finished.
    void show(const std::string& address, base::Call<> onDone);
    void hide() override;
    void putAway() override;

private:
    void openPage(const std::string& address);
    void onMessage(const std::string& message);
    void closePage();

    AccountHost& host;
    base::Call<> callBackFinish;
    Ref<ui::CompoWithLoading> page = addNew<ui::CompoWithLoading>("page");
};

} // namespace account
