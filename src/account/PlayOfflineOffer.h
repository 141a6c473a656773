#pragma once
#include "stage/Text.h"
#include "ui/ClipButton.h"
#include "ui/ZVSprite.h"

namespace account {

using stage::Ref;

// The invitation to play offline that stands below the splash's title when no server can be reached.
class PlayOfflineOffer : public ui::ZVSprite {
public:
    PlayOfflineOffer(const std::string& reason, const std::string& question, base::Call<> onAccept);
};

} // namespace account
