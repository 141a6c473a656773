#include "table/lobby/ListBoardNewItem.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Format.h"

namespace table {

namespace {
constexpr float seatsFrom = 312, seatsWide = 180, seatWide = 30, seatHigh = 32;
} // namespace

ListBoardNewItem::ListBoardNewItem(Room* room) : board(room) {
    name = std::to_string(board.roomId);
    drawing().rect({0, 0, wide, high}, {0, 0.0f}); // its size, before anything is drawn
}

void ListBoardNewItem::change() {
    isStale = true;
    base::Loop::current().wantFrame();
}

void ListBoardNewItem::build() {
    card = addNew<stage::Clip>("card", "BoardRow");
    seats = addNew<stage::Sprite>("seats");
    seats->x = seatsFrom;
}

void ListBoardNewItem::bindingData() {
    if (!std::exchange(isStale, false)) return;
    if (!card) build();
    int maxPlayer = board.seats();
    auto show = [this](const char* field, const std::string& text) {
        card->find<stage::Text>(field)->setText(text);
    };
    show("lbBoardID", std::to_string(board.roomId));
    show("lbBetCoin", ui::Format::MobileCoinFormat(board.betCoin));
    show("lbNumUser", std::to_string(board.numUser) + "/" + std::to_string(maxPlayer));
    show("lbOwner", board.ownerName);
    show("lbRule", board.textRule);
    card->find("crown")->visible = !board.ownerName.empty();
    drawNumUser(maxPlayer);

    bool isClosed = board.isLocked && !board.hasPassword;
    card->alpha = seats->alpha = isClosed ? 0.55f : 1;
    showButton(isClosed                     ? "BtnJoinLocked"
               : board.isLocked             ? "BtnJoinPassword"
               : board.numUser >= maxPlayer ? "BtnWatchGame"
                                            : "BtnJoinGame");
}

void ListBoardNewItem::drawNumUser(int maxPlayer) {
    seats->drawing().clear();
    float step = std::min(seatWide + 4, seatsWide / static_cast<float>(std::max(maxPlayer, 1)));
    float scale = std::min(1.0f, step / seatWide);
    for (int i = 0; i < std::max(maxPlayer, board.numUser); ++i) {
        auto picture = stage::Clip::picture("BoardSeat", i < board.numUser ? "taken" : "free");
        seats->drawing().image(picture, {static_cast<float>(i) * step, (high - seatHigh * scale) / 2,
                                         seatWide * scale, seatHigh * scale});
    }
}

void ListBoardNewItem::showButton(const std::string& texture) {
    if (button && button->name == texture) return;
    if (button) button->removeFromParent();
    button = addNew<ui::TextureButton>(texture, texture, "0", "atlasGameLoader");
    button->place(wide - 11 - button->width(), 12);
    button->on(stage::Pointer::click, this, [this] { functionClickBoard(board); });
}

} // namespace table
