#pragma once
#include "games/cards/Card.h"
#include "ui/ZVSprite.h"

namespace cards {

// The player's own cards in one overlapping row. A press lifts a card into the selection or lowers it again;
// on a phone a finger that slides over the row does so too. The row stands in the middle of the table, and
// closes up when cards leave it.
class Hand : public ui::ZVSprite {
public:
    static constexpr float WCARD = 116, HCARD = 140, upSpace = 36;

    explicit Hand(Face face);

    const std::vector<int>& Cards() const { return cards; }
    const std::vector<int>& selectedCards() const { return selected; } // as they were picked
    bool hasTheseCards(const std::vector<int>& ids) const;
    Card* getCardMC(int id) const;

    // New cards come at the right end, hidden. One that is there already stays as it is.
    void AddCards(const std::vector<int>& ids);
    void showCardByIndex(int index);
    void showAll();
    void removeCards(const std::vector<int>& ids);
    void RemoveAll();
    // The lowest id first.
    void Sort(bool tween = true);
    // These and no others.
    void select(const std::vector<int>& ids);

    base::Call<> onSelection; // it may have changed

protected:
    // The player touches a card, before anything comes of it.
    virtual void touched(int /*id*/) {}
    // A press has added a card to the selection.
    virtual void picked() {}

private:
    void onPress(base::Event& event);
    void onOver(base::Event& event);
    bool toggle(Card* card); // whether it is selected now
    void arrange(bool tween);

    const Face face;
    std::vector<int> cards, selected;
};

} // namespace cards
