#pragma once
#include "net/User.h"
#include "ui/IOSScrollArea.h"
#include "ui/PopupRed.h"
#include <set>

namespace table {

using stage::Ref;

// The players who wait in the lobby, to be invited or made friends with.
class CompoPUBInGame : public ui::PopupRed {
public:
    struct UserData {
        net::Id userId = 0;
        std::string nickName;
        double coin = 0;
    };

    CompoPUBInGame();
    void Show(std::vector<UserData> users);
    // This one may be invited again.
    void showBtnMoiChoi(const std::string& nick);

    int Position = -1; // the seat to which the guest is invited
    base::Call<net::Id> callBackViewProfile;

private:
    void addRow(const UserData& user, int place);

    Ref<stage::Text> lbTitle, empty; // the words in place of a list
    Ref<stage::Sprite> list;
    Ref<ui::IOSScrollArea> area;
    std::set<net::Id> listHadCallMakeFriend;
};

} // namespace table
