#include "menu/social/CompoMessageMakeFriend.h"
#include "account/Profiles.h"
#include "shell/LanguageManager.h"
#include "ui/Root.h"

namespace menu {

using namespace std::chrono_literals;

FriendDialog::FriendDialog(MenuHost& host, float width, float height, shell::Action title)
    : PopupRed(width, height, 25, {}, false), host(host) {
    float middle = width / 2 + 25;
    auto popupTitle = content->addNew<ui::TitlePopup>("popupTitle", static_cast<int>(title));
    plaque->touchable = popupTitle->touchable = false;
    float wide = std::max(320.0f, popupTitle->width() + 150);
    plaque->fit(wide, 68);
    plaque->place(middle - wide / 2, -60);
    popupTitle->place(middle - popupTitle->width() / 2, -54);
}

void answerAddFriend(MenuHost& host, base::Id sender, bool isAccepted, base::Call<const std::string&> onTaken,
                     base::Call<> onKept) {
    std::string me = host.account().getUserLoginID();
    // The club may have taken an answer that it couldn't confirm. Then it lists the request no more.
    auto check = [=, &host](const std::string& told, const std::string& reason) {
        base::Call<> keep = [=, &host] {
            host.say(reason);
            onKept();
        };
        host.ask(
            "GET_LIST_MESS_ADD_FRIEND", {me},
            [=](const Json& answer) {
                bool isOpen = isKeptBack(answer);
                for (auto& request : base::listOf(answer, "data"))
                    isOpen = isOpen || base::readId(base::member(request, "uid")) == sender;
                isOpen ? keep() : onTaken(told);
            },
            keep);
    };
    host.ask(
        "ANSWER_ADD_FRIEND", {me, std::to_string(sender), isAccepted ? "1" : "0"},
        [=](const Json& answer) {
            std::string message = base::text(answer, "message");
            base::integer(answer, "status") == 1 ? onTaken(message) : check(message, message);
        },
        [=] { check("", shell::TextContentConstants::CANNOT_LOAD_WS); });
}

CompoMessageMakeFriend::CompoMessageMakeFriend(MenuHost& host)
    : FriendDialog(host, 700, 450, shell::Action::MESSGAE_MAKE_FRIEND) {
    cards->y = 17;
    cards->onTap = {this, &CompoMessageMakeFriend::onTap};
}

void CompoMessageMakeFriend::show(const Json& requests) {
    std::vector<Ref<stage::Sprite>> made;
    for (auto& request : requests) {
        auto card = stage::make<ItemFriend>(Friend::read(request, host.urlGamePath().imagePath),
                                            ItemFriend::Look{{163, 216}, {100, 100}});
        float x = 12;
        for (auto [name, symbol] :
             {std::pair{"btnCancel", "BtnCancelMakeFriend"}, {"btnAgree", "BtnAgreeMakeFriend"}}) {
            card->buttons->addNew<ui::ClipButton>(name, stage::make<stage::Clip>(symbol))->place(x, 150);
            x += 73;
        }
        made.push_back(card);
    }
    cards->fill(std::move(made));
    appear();
}

void CompoMessageMakeFriend::putAway() {
    cards->fill({});
    Hide();
}

// Who has been answered leaves at once. Until then his card rests.
void CompoMessageMakeFriend::onTap(stage::Sprite* tapped, const std::string& button) {
    Ref<ItemFriend> card = dynamic_cast<ItemFriend*>(tapped);
    ui::Root::current().playSoundClick();
    if (button.empty()) return host.profiles().showPopupUserInfo(card->who.userId);
    card->touchable = card->childrenTouchable = false;
    card->buttons->alpha = 0.5f;
    answerAddFriend(host, card->who.userId, button == "btnAgree",
                    {this,
                     [this, card](const std::string& message) {
                         cards->take(card);
                         if (!message.empty()) host.compoNotify().Show(message, {.timeOut = 5s});
                     }},
                    {this, [card] {
                         card->touchable = card->childrenTouchable = true;
                         card->buttons->alpha = 1;
                     }});
}

} // namespace menu
