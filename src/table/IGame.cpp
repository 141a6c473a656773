#include "table/IGame.h"
#include <nlohmann/json.hpp>

namespace table {

IGame::IGame() : gameConfig(std::make_unique<Json>()) {}
IGame::~IGame() = default;

void IGame::setGameConfig(const Json& texts) { *gameConfig = texts; }
std::string IGame::text(const std::string& key) const { return base::text(*gameConfig, key); }

stage::Node* IGame::getChildObjectbyName(const std::string& name) const { return find(name); }

} // namespace table
