#pragma once
#include "base/Json.h"
#include "stage/Clip.h"
#include "ui/AtlasPicture.h"

namespace account {

using stage::Ref;

// A player's picture in a round lacquer frame, with the badge of his VIP level at its foot.
class AvatarPanel : public ui::ZVSprite {
public:
    AvatarPanel();
    // Until the picture is there, and without an address, the packaged portrait shows.
    void showAvatar(base::Id user, const std::string& address);
    // From 0, the first badge. Nothing shows where it isn't known, and above the last one.
    void setVipLevel(std::optional<int> level);
    // It shows a camera, and a tap on it is for choosing another picture.
    void letChoose(base::Call<> onTap);

private:
    Ref<stage::Clip> frame = addNew<stage::Clip>("frame", "AvatarPanel");
    Ref<ui::VipIcon> vipLevel_mc = addNew<ui::VipIcon>("vipLevel_mc");
    std::pair<base::Id, std::string> shown{-1, ""};
};

} // namespace account
