#include "table/dialogs/CompoMatchResult.h"
#include "base/Text.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"
#include "stage/Text.h"
#include "ui/Format.h"

namespace table {

using session::Global;

namespace {
template <class F> void eachText(const stage::Clip& clip, F act) {
    for (auto& child : clip.children()) {
        if (auto text = dynamic_cast<stage::Text*>(child.get())) act(*text);
    }
}

constexpr float wide = 851, high = 500, top = 40, rowHeight = 100; // rows begin below the title
} // namespace

std::string resultName(std::string nick) {
    for (char& letter : nick) {
        if (letter == ',' || letter == ';') letter = ' ';
    }
    return base::part(nick, 0, base::longestName);
}

CompoMatchResult::CompoMatchResult() : PopupRed(wide, high) {
    visible = false;
    header = content->addNew<stage::Clip>("header", "MatchResultHeader");
    header->place((wide + 50 - 444) / 2, -39);
    list = container->addNew<stage::Sprite>("list");
    area = container->addNew<ui::IOSScrollArea>("area", wide, high - top, true);
    area->y = top;
    header->find<stage::Text>("lbTitle")->setText(Global::getInstance().configured("TitlePopupKetQuaVanDau"));
}

void CompoMatchResult::Show() {
    ParseDataMatchResult();
    appear();
}

void CompoMatchResult::ParseDataMatchResult() {
    list->removeAll();
    list->y = top;
    int row = 0, place = 0;
    double before = 0;
    for (auto& text : base::split(ResultData, ";")) {
        auto record = base::split(text, ",");
        if (record.size() < 2) continue;
        record.resize(std::max<std::size_t>(record.size(), 3));
        // Who loses as much as the one before him has the same place.
        double coins = base::toNumber(record[1]);
        bool isEqual = coins < 0 && coins == std::exchange(before, coins);
        ++row;
        if (!isEqual) place = row;
        addRow(record, row, place);
    }
    area->Initialize(ui::IOSScrollArea::VERTICAL, list);
    area->isActive = list->height() > high - top; // a short list stays where it is
    resize(wide, std::clamp(top + static_cast<float>(row) * rowHeight, top + 2 * rowHeight, high));
}

void CompoMatchResult::addRow(const std::vector<std::string>& record, int row, int place) {
    auto& global = Global::getInstance();
    bool isMe = record[0] == resultName(NickName);
    std::string nick = global.isVongGiauMat() && !isMe ? Global::defaultNickName : record[0];
    auto item = list->addNew<stage::Sprite>("item");
    item->touchable = item->childrenTouchable = false;
    item->y = static_cast<float>(row - 1) * rowHeight;
    item->drawing().round({0, 4, wide, rowHeight - 8}, 16,
                          isMe ? stage::Fill::down({0xA8262A}, {0x7E191C}) : stage::Fill(0x071120, 0.55f));
    auto art = item->addNew<stage::Clip>("art", "ItemMatchResult");
    art->gotoAndStop(global.gameID == session::GlobalConstants::XiToGameId ? RESULT_STYLE_1ROW
                     : global.gameID == session::GlobalConstants::LiengId  ? RESULT_STYLE_HaveListCard
                                                                           : RESULT_STYLE_2ROW);
    auto medal = art->find<stage::Clip>("medal");
    medal->gotoAndStop(std::min(place, medal->frames()));
    double coins = base::toNumber(record[1]);
    // Each style, and each medal, has fields of its own.
    eachText(*medal, [&](stage::Text& text) { text.setText(std::to_string(place)); });
    eachText(*art, [&](stage::Text& text) {
        if (text.name == "lbName") {
            text.setText(nick);
            auto style = text.style();
            if (isMe) style.weight = 800;
            text.setStyle(style);
            if (record[2].empty()) text.y = (rowHeight - text.textHeight()) / 2;
        } else if (text.name == "lbCoin") {
            text.setText((coins > 0 ? "+" : "") + ui::Format::MobileCoinFormat(coins));
            if (coins < 0) text.setColor({0xDCE6EC});
        } else if (text.name == "lbNote") {
            text.setMarkup(record[2]);
            if (isMe) text.setColor({0xF3D9C9});
        }
    });
}

} // namespace table
