#include "menu/social/SearchFriends.h"
#include "account/Profiles.h"
#include "menu/social/ScreenFriends.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace menu {

namespace {
constexpr float letterHigh = 48, inputTop = 112, listTop = 190;
constexpr int lettersInRow = 13;
constexpr float letterWide = FriendMc::ROOM.x / lettersInRow;
} // namespace

SearchFriends::SearchFriends(ScreenFriends& owner) : FriendMc(owner) {
    txtSelect->addNew<stage::Clip>("well", "Well")->fit(ROOM.x, 2 * letterHigh);
    for (int place = 0; place < 2 * lettersInRow; ++place) {
        char letter = static_cast<char>('A' + place);
        auto cell = txtSelect->addNew<stage::Sprite>(std::string(1, letter));
        cell->place(static_cast<float>(place % lettersInRow) * letterWide,
                    static_cast<float>(place / lettersInRow) * letterHigh);
        cell->drawing().rect({0, 0, letterWide, letterHigh}, {0, 0.0f});
        cell->childrenTouchable = false;
        cell->hand = true;
        auto text = cell->addNew<stage::Text>(
            "txt", cell->name, stage::TextStyle{.size = 26, .weight = 700, .align = stage::Align::center});
        text->place(letterWide / 2, 33 - text->baseline());
        cell->on(stage::Pointer::click, this, [this, letter] { choose(letter); });
    }
    textInput->y = btnSearch->y = inputTop;
    btnSearch->x = ROOM.x - 210;
    textInput->limit = 40;
    textInput->on(stage::TextInput::entered, this, &SearchFriends::search);
    btnSearch->on(stage::Pointer::click, this, &SearchFriends::search);
    cards = addNew<CardList>("cards", CardList::Grid{{ROOM.x, ROOM.y - listTop}, IN_ROW, {STEP, 240}});
    cards->y = listTop;
    cards->onTap = {this, &SearchFriends::onTap};
    textInput->setPlaceholder(stage::Clip::caption("player-name"));
    btnSearch->setText(stage::Clip::caption("search"));
}

void SearchFriends::clear() {
    mark(0);
    textInput->setText("");
    cards->fill({});
}

void SearchFriends::mark(char wanted) {
    for (char letter : {std::exchange(selectChar, wanted), wanted}) {
        auto text = txtSelect->find<stage::Text>(std::string(1, letter) + "/txt");
        if (text) text->setColor(letter == wanted ? stage::Color{0xEFC36A} : stage::Color{0xFBF7EE});
    }
}

void SearchFriends::choose(char wanted) {
    if (wanted == selectChar && isAnswered) return;
    ui::Root::current().playSoundClick();
    mark(wanted);
    ask(std::string(1, wanted), letter);
}

void SearchFriends::search() {
    ui::Root::current().playSoundClick();
    stage::Stage::current().setFocus(nullptr); // a phone's keyboard would cover who is found
    ask(textInput->text(), text);
}

void SearchFriends::ask(const std::string& key, Type type) {
    isAnswered = false;
    cards->fill({}); // they were found by something else
    screenFriend.load("SEARCH_FRIEND",
                      {screenFriend.host.account().getUserLoginID(), key, std::to_string(type)},
                      {this, &SearchFriends::receive}, cards->note);
}

void SearchFriends::receive(const Json& answer) {
    isAnswered = base::integer(answer, "status") == 1;
    if (!isAnswered) return screenFriend.host.refuse(*cards->note, base::text(answer, "message"));
    std::vector<Ref<stage::Sprite>> made;
    for (auto& each : screenFriend.readFriends(answer)) {
        bool isStranger = !session::Global::getInstance().isFriend(each.userId) &&
                          std::to_string(each.userId) != screenFriend.host.account().getUserLoginID();
        auto card =
            stage::make<ItemFriend>(each, ItemFriend::Look{{150, isStranger ? 220.0f : 168.0f}, {126, 113}});
        if (isStranger) {
            auto button =
                card->buttons->addNew<ui::PlateButton>("btnKetBan", "RedButton", 126.0f, 46.0f, 18.0f);
            button->setText(stage::Clip::caption("add-friend"));
            button->place(12, 162);
        }
        made.push_back(card);
    }
    cards->fill(std::move(made));
    cards->note->say(stage::Clip::caption("nobody-found"));
}

void SearchFriends::onTap(stage::Sprite* card, const std::string& button) {
    ui::Root::current().playSoundClick();
    base::Id user = dynamic_cast<ItemFriend&>(*card).who.userId;
    button.empty() ? screenFriend.host.profiles().showPopupUserInfo(user) : screenFriend.makeFriend(user);
}

} // namespace menu
