#include "club/Portal.h"

namespace club {

void serveNews(Portal& portal) {
    portal.serve("notreadmess", [](auto&) { return Portal::row({{"count", 2}}); });
    for (std::string empty : {"listevent", "listnews"}) {
        portal.serve(empty, [](auto&) {
            return net::Json{{"status", 1}, {"message", ""}, {"data", net::Json::array()}};
        });
    }
}

} // namespace club
