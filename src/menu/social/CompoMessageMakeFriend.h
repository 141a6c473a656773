#pragma once
#include "menu/MenuHost.h"
#include "menu/social/CardList.h"
#include "menu/social/ItemFriend.h"
#include "ui/AtlasPicture.h"
#include "ui/PopupRed.h"

namespace menu {

// A framed dialog of the friends' page, with its title on a plaque over the upper rim.
class FriendDialog : public ui::PopupRed {
public:
    FriendDialog(MenuHost& host, float width, float height, shell::Action title);

protected:
    MenuHost& host;

private:
    Ref<stage::Clip> plaque = content->addNew<stage::Clip>("plaque", "Plaque");
};

// Those who want to be the player's friends, each with a yes and a no.
class CompoMessageMakeFriend : public FriendDialog {
public:
    explicit CompoMessageMakeFriend(MenuHost& host);
    void show(const Json& requests);
    void putAway() override;
    void pauseAnimation() override { cards->rest(true); }
    void resumeAnimation() override { cards->rest(false); }

private:
    void onTap(stage::Sprite* card, const std::string& button);

    Ref<CardList> cards = container->addNew<CardList>("cards", CardList::Grid{{700, 433}, 4, {179, 232}});
};

// Makes the answer to such a request known, and hears what becomes of it: `onTaken` with what the club says,
// or `onKept` when the request is still open. That has been told to the player then.
void answerAddFriend(MenuHost& host, base::Id sender, bool isAccepted, base::Call<const std::string&> onTaken,
                     base::Call<> onKept);

} // namespace menu
