#pragma once
#include "base/Json.h"
#include "ui/ZVSprite.h"

namespace menu {

using stage::Ref;

// A player in a ranking, with his place and his coins. The first three have medals.
class PlayerRow : public ui::ZVSprite {
public:
    static constexpr float HIGH = 64;
    PlayerRow(float width, int rank, const std::string& nickname, double gold);
};

} // namespace menu
