#pragma once
#include "stage/Clip.h"
#include "ui/Portrait.h"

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
    const Ref<ui::Portrait> portrait = stage::make<ui::Portrait>(74.0f);
};

} // namespace table
