#include "menu/social/CompoQuickMakeFriend.h"
#include "shell/LanguageManager.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace menu {

using namespace std::chrono_literals;

CompoQuickMakeFriend::CompoQuickMakeFriend(MenuHost& host)
    : FriendDialog(host, 588, 136, shell::Action::QUICK_MAKE_FRIEND) {
    panel->y = txtInput->y = 48;
    txtInput->setIcon(stage::Clip::picture("Icons", "name-card"));
    txtInput->filter = "0-9";
    txtInput->limit = 18; // no player has a longer number
    txtInput->on(stage::TextInput::entered, this, &CompoQuickMakeFriend::send);
    ui::ClipButton::inside(*panel, "btnInput")->on(stage::Pointer::click, this, &CompoQuickMakeFriend::send);
    txtInput->setPlaceholder(host.text("lbInputUserID"));
}

void CompoQuickMakeFriend::show() {
    txtInput->setText("");
    appear();
}

// A number that was taken makes place for the next one, another stays where it can be mended.
void CompoQuickMakeFriend::send() {
    if (txtInput->text().empty()) return;
    ui::Root::current().playSoundClick();
    stage::Stage::current().setFocus(nullptr); // the return key would send it twice
    base::Call<> onLost{this, [this] {
                            ui::Root::current().endLoad();
                            host.say(shell::TextContentConstants::CANNOT_LOAD_WS);
                        }};
    if (host.webserviceInfo().templateOf("ADD_USER_TO_FRIENDLIST").empty()) return onLost();
    host.coverScreen();
    host.ask("ADD_USER_TO_FRIENDLIST", {txtInput->text()},
             {this,
              [this](const Json& answer) {
                  ui::Root::current().endLoad();
                  bool isSent = base::integer(answer, "Result") == 1;
                  if (isSent) txtInput->setText("");
                  std::string message =
                      isSent ? host.text("msgInviteFriendSuccess") : base::text(answer, "Message");
                  if (!message.empty()) host.compoNotify().Show(message, {.timeOut = 5s});
              }},
             onLost);
}

} // namespace menu
