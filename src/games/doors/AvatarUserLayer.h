#pragma once
#include "net/User.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/Marquee.h"
#include <array>

namespace doors {

using net::Id;
using stage::Point;
using stage::Ref;

// Somebody of the room at the edge of the table: his picture, name and coins. A tap asks who he is.
class AvatarUserTX : public ui::ZVSprite {
public:
    static constexpr float WIDTH = 96, HEIGHT = 134;

    AvatarUserTX();
    void show(net::User* user);
    void setCoin(double coin);
    void setDealing(bool deals) { dealer->visible = deals; }
    void reset();
    Id UserID = 0; // 0: the place is free

private:
    Ref<stage::Sprite> picture = addNew<stage::Sprite>("picture");
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<ui::MarqueeTextField> txtName;
    Ref<stage::Text> txtCoin;
    Ref<stage::Clip> dealer;
};

// The few people of the room who show around a table where nobody has a seat.
class AvatarUserLayer : public ui::ZVSprite {
public:
    explicit AvatarUserLayer(const std::vector<Point>& places);

    void reset();
    // Takes the first free place; nothing happens when there is none, or when he shows already.
    void addUserSitAvatar(net::User* user);
    // Shows him at that place, which whoever is there gives up: for the one that he had, if any.
    void seatAt(std::size_t place, net::User* user);
    void removeUserLeave(Id user);
    void showDealer(Id user); // he bears the sign, as soon as he shows
    AvatarUserTX* of(Id user) const;
    // Where his chips come from and go to; the top right corner for who doesn't show.
    Point findAvatarPoint(Id user) const;

private:
    std::vector<Ref<AvatarUserTX>> listUserSeat;
    Id dealer = 0;
};

} // namespace doors
