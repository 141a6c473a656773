#include "table/dialogs/CompoMatchResult.h"
#include "base/Text.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"
#include "stage/Text.h"
#include "ui/Format.h"

namespace table {

using session::Global;

namespace {
constexpr float wide = 851, high = 430;
} // namespace

std::string resultName(std::string nick) {
    for (char& letter : nick) {
        if (letter == ',' || letter == ';') letter = ' ';
    }
    return nick;
}

CompoMatchResult::CompoMatchResult() : PopupRed(wide, high + 40) {
    visible = false;
    header = content->addNew<stage::Clip>("header", "MatchResultHeader");
    header->place((wide + 50 - 444) / 2, -50);
    list = container->addNew<stage::Sprite>("list");
    list->y = 36;
    area = container->addNew<ui::IOSScrollArea>("area", wide, high, true);
    area->y = 36;
    reLoadGUI();
}

void CompoMatchResult::reLoadGUI() {
    header->find<stage::Text>("lbTitle")->setText(Global::getInstance().configured("TitlePopupKetQuaVanDau"));
}

void CompoMatchResult::Show() {
    ParseDataMatchResult();
    visible = true;
}

void CompoMatchResult::ParseDataMatchResult() {
    list->removeAll();
    list->y = 36;
    int place = 0;
    for (auto& text : base::split(ResultData, ";")) {
        auto record = base::split(text, ",");
        if (record.size() < 2) continue;
        record.resize(std::max<std::size_t>(record.size(), 3));
        addRow(record, place++);
    }
    area->Initialize(ui::IOSScrollArea::VERTICAL, list);
    area->isActive = list->height() > high; // a short list stays where it is
}

void CompoMatchResult::addRow(const std::vector<std::string>& record, int place) {
    auto& global = Global::getInstance();
    bool isMe = record[0] == resultName(NickName);
    std::string nick = global.isVongGiauMat() && !isMe ? Global::defaultNickName : record[0];
    auto item = list->addNew<stage::Sprite>("item");
    item->touchable = item->childrenTouchable = false;
    item->y = static_cast<float>(place) * 104;
    item->drawing().round({8, 2, wide - 16, 100}, 12,
                          isMe ? stage::Fill::down({0xA8262A}, {0x7E191C})
                               : stage::Fill::down({0x1A3858}, {0x122A45}));
    auto art = item->addNew<stage::Clip>("art", "ItemMatchResult");
    art->gotoAndStop(global.gameID == session::GlobalConstants::XiToGameId ? RESULT_STYLE_1ROW
                     : global.gameID == session::GlobalConstants::LiengId  ? RESULT_STYLE_HaveListCard
                                                                           : RESULT_STYLE_2ROW);
    // Each style has fields of its own.
    for (auto& child : art->children()) {
        auto text = dynamic_cast<stage::Text*>(child.get());
        if (!text) continue;
        if (isMe) {
            auto style = text->style();
            style.weight = 800;
            text->setStyle(style);
        }
        if (text->name == "lbName") text->setText(std::to_string(place + 1) + ". " + nick);
        if (text->name == "lbCoin") {
            text->setText(global.currency() + " " + ui::Format::Coin(record[1]));
            if (record[1].starts_with('-')) text->setColor({0xDCE6EC});
        }
        if (text->name == "lbNote") text->setMarkup(record[2]);
    }
}

} // namespace table
