#pragma once
#include "games/cards/Card.h"
#include "ui/ZVSprite.h"
#include <algorithm>
#include <functional>
#include <optional>

namespace cards {

// How a game lays the player's hand out.
struct HandForm {
    float width = 116, height = 140, lift = 36;
    // From card to card, when there are so many.
    std::function<float(std::size_t)> step = [](std::size_t count) { return count > 11 ? 96.0f : 115.0f; };
    float middle = 644;
    std::function<void(std::vector<int>&)> sort = [](std::vector<int>& ids) { std::ranges::sort(ids); };
};

// The player's own cards in one overlapping row. A press lifts a card into the selection or lowers it again;
// on a phone a finger that slides over the row does so too. The row closes up when cards leave it.
class Hand : public ui::ZVSprite {
public:
    explicit Hand(Face face, HandForm form = {});
    const HandForm form;

    const std::vector<int>& Cards() const { return cards; }
    const std::vector<int>& selectedCards() const { return selected; } // as they were picked
    Card* getCardMC(int id) const;

    // New cards come at the right end, hidden. One that is there already stays as it is.
    void AddCards(const std::vector<int>& ids);
    void showCardByIndex(int index);
    void showAll();
    void removeCards(const std::vector<int>& ids);
    void RemoveAll();
    void Sort(bool tween = true);
    // Where there are other cards beside them.
    void standAround(float newMiddle);
    // These and no others.
    void select(const std::vector<int>& ids);

    base::Call<> onSelection; // it may have changed
    base::Call<> onTouch;     // the player touches a card, before anything comes of it
    // What somebody means who has picked these: the game may complete his selection, once until isCompleted
    // is taken back. Without an answer it asks again at the next pick.
    std::function<std::optional<std::vector<int>>(const std::vector<int>& picked)> complete;
    bool isCompleted = false;

protected:
    virtual void touched(int /*id*/) { onTouch(); }

private:
    void onPress(base::Event& event);
    void onOver(base::Event& event);
    bool toggle(Card* card); // whether it is selected now
    void arrange(bool tween);
    void lift(Card* card, bool up);

    const Face face;
    float middle = form.middle;
    std::vector<int> cards, selected;
};

} // namespace cards
