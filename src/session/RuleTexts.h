#pragma once
#include <string>

namespace session {

// The rules of a table in words, as markup.
struct RuleText {
    std::string leadIn; // "with the rule …", with the blank or line break after it
    std::string body;
    std::string whole() const { return leadIn + body; }
};

// `rules` are the table's codes, joined by ",".
RuleText ruleText(const std::string& rules, int game);
// Short, for a row of the board list.
std::string ruleTextForList(const std::string& rules, int game);

} // namespace session
