#pragma once
#include "base/Json.h"
#include "stage/Clip.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// The player's own picture, name and coins at the foot of the lobby. A tap on it raises
// CustomEvent::OPEN_POPUP_USERINFO.
class BottomLobbyInfo : public ui::ZVSprite {
public:
    BottomLobbyInfo();
    void setNickName(const std::string& name);
    void setCoin(double coin);
    // Until the picture is there, and without an address, the packaged portrait shows.
    void loadAvatar(base::Id user, const std::string& address);

private:
    Ref<stage::Clip> mi = addNew<stage::Clip>("mi", "LobbyInfo");
    std::pair<base::Id, std::string> shown{-1, ""};
};

} // namespace table
