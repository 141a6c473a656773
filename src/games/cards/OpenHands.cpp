#include "games/cards/OpenHands.h"

namespace cards {

CardRow& OpenHands::open(const CompoUserInfoPlay& panel, const std::vector<int>& ids) {
    constexpr CardRow::Form form{.width = 67.95f, .height = 90, .step = {30, 0}};
    auto row = addNew<CardRow>("boxCardToShowAfterFinish_" + std::to_string(panel.PositionSeat), face, form);
    row->show(ids);
    auto& place = seats.placeOf(panel);
    row->place(place.open.x - row->length() * place.openLeft, place.open.y);
    return *row;
}

} // namespace cards
