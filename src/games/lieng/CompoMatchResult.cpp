#include "games/lieng/CompoMatchResult.h"
#include "base/Text.h"
#include "games/cards/CardRow.h"
#include "games/lieng/rules/LiengRules.h"
#include <nlohmann/json.hpp>

namespace lieng {

void CompoMatchResult::Show() {
    table::CompoMatchResult::Show();
    auto list = find<stage::Sprite>("list");
    auto rows = base::split(ResultData, ";");
    for (std::size_t i = 0; i < std::min(rows.size(), list->children().size()); ++i) {
        auto fields = base::split(rows[i], ",");
        auto item = dynamic_cast<stage::Sprite*>(list->children()[i].get());
        if (fields.size() < 4 || !item) continue;
        auto hand =
            item->addNew<cards::CardRow>("hand", &LiengRules::getCard, cards::CardRow::Form{56, 74, {28, 0}});
        hand->place(440, 13);
        hand->show(cards::readCards(base::split(fields[3], "^")));
    }
}

} // namespace lieng
