#include "club/Portal.h"

namespace club {

void servePeople(Portal& portal) {
    portal.serve("GetUserBaseInfo", [](const Portal::Call& call) {
        return Portal::result(
            {{"Gold", call.account->coin},
             {"Level", 3},
             {"Vip", {{"VipPoint", 10}, {"Level", 1}}},
             {"InstanceInfo",
              {{"IsInstantUser", call.account->isInstant}, {"HasUpdateInfo", !call.account->isInstant}}}});
    });
}

} // namespace club
