#pragma once
#include "menu/social/FriendMc.h"
#include "stage/TextInput.h"
#include "ui/PlateButton.h"

namespace menu {

// Looks for players by the first letter of their names, or by what is typed, and asks them to be friends.
class SearchFriends : public FriendMc {
public:
    explicit SearchFriends(ScreenFriends& owner);
    void clear() override;
    void rest(bool isResting) override { cards->rest(isResting); }

private:
    enum Type { letter = 1, text };
    void choose(char wanted);
    void mark(char letter);
    void search();
    void ask(const std::string& key, Type type);
    void receive(const Json& answer);
    void onTap(stage::Sprite* card, const std::string& button);

    char selectChar = 0;     // the letter searched last
    bool isAnswered = false; // otherwise it can be tapped again
    Ref<stage::Sprite> txtSelect = addNew<stage::Sprite>("txtSelect");
    Ref<stage::TextInput> textInput =
        addNew<stage::TextInput>("textInput", 600.0f, 60.0f, stage::TextStyle{.size = 22});
    Ref<ui::PlateButton> btnSearch = addNew<ui::PlateButton>("BtnSearch", "RedButton", 210.0f, 60.0f, 24.0f);
    Ref<CardList> cards;
};

} // namespace menu
