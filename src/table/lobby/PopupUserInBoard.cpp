#include "table/lobby/PopupUserInBoard.h"
#include "session/Global.h"
#include "stage/Clip.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace table {

bool PopupUserInBoard::show(const std::vector<session::UserInBoard>& players, const std::string& owner) {
    if (session::Global::getInstance().isTourRoom()) return false;
    ui::Root::current().playSoundClick();
    if (players.empty()) return false;
    removeAll();
    float y = addNew<stage::Clip>("header", "PopupHeader")->height();
    for (auto& player : players) {
        auto item = addNew<stage::Clip>("item", "PopupItemUser");
        item->y = y;
        item->find<stage::Text>("txtName")->setText(ui::StringUtils::trimName(player.nickName));
        item->find("_isOwner")->visible = player.nickName == owner;
        y += 40;
    }
    addNew<stage::Clip>("footer", "PopupFooter")->y = y;
    visible = true;
    parent()->bringToFront(this);
    return true;
}

} // namespace table
