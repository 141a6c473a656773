#include "table/IGame.h"

namespace table {

stage::Node* IGame::getChildObjectbyName(const std::string& name) const { return find(name); }

} // namespace table
