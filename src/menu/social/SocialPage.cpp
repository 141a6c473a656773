#include "menu/social/SocialPage.h"
#include "shell/LanguageManager.h"

namespace menu {

using namespace std::chrono_literals;

void SocialPage::load(std::string_view request, std::vector<std::string> values,
                      base::Call<const Json&> onAnswer, std::function<bool()> isLate, const Cover& cover) {
    startLoad(cover.area, -1, 15s, cover.dimness);
    host.ask(request, std::move(values),
             {this,
              [this, isLate, onAnswer = std::move(onAnswer)](const Json& answer) {
                  if (isLate()) return;
                  endLoad();
                  onAnswer(answer);
              }},
             {this, [this, isLate] {
                  if (isLate()) return;
                  endLoad();
                  host.say(shell::TextContentConstants::CANNOT_LOAD_WS);
              }});
}

} // namespace menu
