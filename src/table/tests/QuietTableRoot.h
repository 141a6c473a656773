#pragma once
#include "stage/Stage.h"
#include "table/GameLoader.h"
#include "ui/tests/QuietRoot.h"

namespace table {

// The program around a table host, where a test has none.
class QuietTableRoot : public ui::QuietRoot, public TableRoot {
public:
    bool soundOn() const override { return true; }
    void setSoundOn(bool) override {}
    void showMessageAdmin(const std::string&) override {}
    void showOtherUserInfoGame(const session::UserInfo&, base::Call<>) override {}
    void showPopupUserInfo(Id) override {}
    void showMyProfile() override {}
    bool isOfflineOnly() const override { return net::VeskClient::isConnectLocal; }
    bool isShopOpen() const override { return true; }
    ui::Pages& questions() override {
        if (!asked) asked = stage::Stage::current().addNew<ui::Pages>("questions");
        return *asked;
    }

private:
    stage::Ref<ui::Pages> asked;
};

} // namespace table
