#pragma once
#include "ui/IOSScrollArea.h"
#include "ui/PopupRed.h"

namespace table {

using stage::Ref;

// The result of the last match: a row for each player with his place, his coins and remarks, the player's own
// one marked. Its text has a record a player, separated by ";", with name, coins and remarks separated by
// ",".
class CompoMatchResult : public ui::PopupRed {
public:
    enum Style { RESULT_STYLE_2ROW = 1, RESULT_STYLE_1ROW, RESULT_STYLE_HaveListCard };

    CompoMatchResult();
    std::string ResultData, NickName; // NickName is the player's own

    void Show();
    void ParseDataMatchResult(); // without showing it

private:
    void addRow(const std::vector<std::string>& record, int row, int place);

    Ref<stage::Clip> header;
    Ref<stage::Sprite> list;
    Ref<ui::IOSScrollArea> area;
};

// A name as it stands in a result: its separators become blanks.
std::string resultName(std::string nick);

} // namespace table
