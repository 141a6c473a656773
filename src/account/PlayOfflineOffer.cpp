#include "account/PlayOfflineOffer.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace account {

using namespace std::chrono_literals;

PlayOfflineOffer::PlayOfflineOffer(const std::string& reason, const std::string& question,
                                   base::Call<> onAccept) {
    auto line = [this](const char* part, const std::string& words, float baseline, stage::TextStyle style) {
        constexpr float margin = 60;
        style.align = stage::Align::center;
        auto text = addNew<stage::Text>(part, words, style);
        text->setField(stage::screenWidth - 2 * margin, stage::Overflow::shrink);
        text->place(margin, baseline - text->baseline());
    };
    line("txtReason", reason, 544, {.size = 20, .color = {0xC4D0DC}});
    line("txtQuestion", question, 586, {.size = 32, .color = {0xEFC36A}, .weight = 800});

    constexpr float left = 466, right = 814, top = 612;
    addNew<stage::Clip>("twig", "Twig")->place(left - 118, top + 2);
    auto twig = addNew<stage::Clip>("twig", "Twig"); // points at the button from the other side
    twig->scaleX = -1;
    twig->place(right + 118, top + 2);
    auto button = addNew<ui::ClipButton>("btnPlayOffline", stage::make<stage::Clip>("PlayOfflineButton"));
    button->place(left, top);
    button->on(stage::Pointer::click, this, [accept = std::move(onAccept)] {
        ui::Root::current().playSoundClick();
        accept();
    });
    alpha = 0;
    stage::animate(this, 400ms, {.alpha = 1});
}

} // namespace account
