#pragma once
#include "base/Timer.h"
#include "games/cards/CardTable.h"
#include "ui/Frame.h"
#include "ui/TextureButton.h"
#include "ui/Veil.h"

namespace samloc {

using stage::Ref;

// Asks the player after the deal whether he calls Sâm, while ten seconds run. All but his cards is dimmed
// meanwhile, because he decides by them. The seconds show until everybody has answered.
class PopupBaoSam : public ui::ZVSprite {
public:
    explicit PopupBaoSam(cards::CardTable& table);
    void setTitle(const std::string& title);

    void show();
    void hide();        // the seconds go on
    void hideSeconds(); // the question stays for as long as they would run
    void hideAll();

    base::Call<bool> onAnswer;

private:
    Ref<ui::TextureButton> button(const std::string& name, const std::string& texture, float x, bool answer);
    void answer(bool isSam);
    void showSeconds();

    cards::CardTable& table;
    const Ref<ui::Veil> veil = stage::make<ui::Veil>();
    const Ref<ui::ZVSprite> question = addNew<ui::ZVSprite>("question");
    Ref<stage::Text> lbTitle;
    Ref<ui::TextureButton> boQuaBtn, baoSambtn;
    const Ref<stage::Clip> TimerSam = addNew<stage::Clip>("TimerSam", "TimerSamText");
    base::Time end{0};
    base::Timer timerSam{std::chrono::seconds(1), this, &PopupBaoSam::showSeconds};
};

} // namespace samloc
