/*
 * Keeps two lines of text that ignore touch: the upper one holds a hash and, once it is given, the
 * key on a second line, and the lower one tells the match.
 */
#include "games/doors/HashLines.h"

namespace doors {

HashLines::HashLines() {
    touchable = childrenTouchable = false;
    lines = addNew<stage::Text>("lines", "", stage::TextStyle{.size = 16, .color = {0x8FA2B5}});
    lines->setField(428, stage::Overflow::dots); // as far as the dice
    txtMatch = addNew<stage::Text>("txtMatch", "", stage::TextStyle{.size = 16, .color = {0xDCE6EC}});
    txtMatch->y = 46;
}

void HashLines::showMatch(const std::string& text) { txtMatch->setText(text); }

void HashLines::show(const std::string& hash, const std::string& key) {
    lines->setText(key.empty() ? hash : hash + "\n" + key);
}

} // namespace doors
