#pragma once
#include "base/Json.h"
#include "stage/Clip.h"
#include "ui/LongList.h"
#include "ui/Marquee.h"

namespace menu {

using base::Json;
using stage::Ref;

// Another player as the club describes him in a list.
struct Friend {
    static Friend read(const Json& record, const std::string& imagePath);

    base::Id userId = 0;
    std::string nickname, avatar; // the address of his picture
    bool isOnline = true;
    std::string message = {}; // what he says to it, in a request
};

// A player's card, with his picture and name. Below them there may be buttons for what can be done about him.
// A tap on the rest is heard on the card. It is drawn when it comes into sight, and a long name slides only
// there.
class ItemFriend : public ui::ZVSprite, public ui::SeenRow {
public:
    // The card, and his picture in it.
    struct Look {
        stage::Point card, picture;
    };
    ItemFriend(Friend who, const Look& look);
    // At the foot of the card; its name tells the owner what was tapped.
    Ref<stage::Sprite> buttons = addNew<stage::Sprite>("buttons");
    void onSight(bool isSeen) override;

    const Friend who;

private:
    void draw();

    const Look look;
    Ref<ui::MarqueeTextField> lbNickName;
};

} // namespace menu
