#pragma once
#include "base/Json.h"
#include "menu/MenuHost.h"
#include "stage/Stage.h"
#include "ui/Popup.h"

namespace menu {

using base::Json;

// A page that shows what the club knows of other people and what they write, and asks for it meanwhile.
class SocialPage : public ui::Popup {
public:
    MenuHost& host;

protected:
    explicit SocialPage(MenuHost& host) : host(host) {}

    // What is covered until the answer has come.
    struct Cover {
        stage::Rect area{0, 0, stage::screenWidth, stage::screenHeight};
        float dimness = 0.2f;
    };
    // An answer that `isLate`, because the player has gone on since, is dropped. He is told of a lost one.
    void load(std::string_view request, std::vector<std::string> values, base::Call<const Json&> onAnswer,
              std::function<bool()> isLate, const Cover& cover);
};

} // namespace menu
