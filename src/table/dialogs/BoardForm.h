#pragma once
#include "session/Setup.h"
#include "stage/TextInput.h"
#include "table/ICompoLuat.h"
#include "ui/PopupRed.h"
#include "ui/TextureButton.h"
#include "ui/Toggles.h"

namespace table {

using stage::Ref;

// What the dialogs for creating a board and for changing one have in common: the turn time, the bet, the
// game's rules, and the button that confirms them.
class BoardForm : public ui::PopupRed {
public:
    double MinBet = 0, MaxBet = 0;

    session::Setup setup() const; // as it is chosen now
    void setSetup(const session::Setup& setup);
    void setBetCoin(double bet);
    // "15,15s;20,20s;30,30s": seconds and label of each choice.
    void setTimeOut(const std::string& choices);
    // The rule panel is one for all dialogs: it stands in the one that opened last.
    void setCompoLuatGame(Ref<ICompoLuat> panel);
    ICompoLuat* compoLuatGame() const { return luat; }

protected:
    BoardForm(const char* art, const char* texture, float betWidth);

    void open();
    // The bet is high enough, and a multiple of ten. Mends it and says why when not.
    bool isBetValid();
    virtual void onOK() = 0;
    // Shows what else a dialog asks, from there down. Answers where the button may stand.
    virtual float placeMore(float top) { return top; }
    void enable(bool controls, bool bet);

    Ref<stage::Clip> mainMovie;
    Ref<ui::TextureButton> btnSetup;

private:
    double BetCoin() const;
    int BetTime() const;
    void setBetTime(int seconds);
    void onTyped();
    void takePanel();
    void showError(const char* key, const std::string& value = "");

    std::array<Ref<ui::RadioButton>, 3> radios;
    std::array<int, 3> seconds{15, 20, 30};
    Ref<ui::GroupRadio> group = stage::make<ui::GroupRadio>();
    Ref<stage::TextInput> input;
    Ref<ICompoLuat> luat;
};

} // namespace table
