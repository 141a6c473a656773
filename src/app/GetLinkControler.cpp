#include "app/GetLinkControler.h"
#include "shell/LanguageManager.h"
#include "ui/Root.h"

namespace app {

void GetLinkControler::callWSGetLink(const std::string& type) {
    giveUp();
    lastCalledWS = host.ask("GET_LINK_BY_TYPE", {host.account().getUserLoginID(), type},
                            {this, &GetLinkControler::loadWSComplete},
                            {this, [this] {
                                 ui::Root::current().endLoad();
                                 host.say(shell::TextContentConstants::CANNOT_LOAD_WS);
                                 onAnswered();
                             }});
}

void GetLinkControler::giveUp() {
    if (lastCalledWS) lastCalledWS->destroy();
}

void GetLinkControler::callWSGetLinkQuietly(const std::string& type) {
    host.askUntilAnswered("GET_LINK_BY_TYPE", {host.account().getUserLoginID(), type},
                          {this, &GetLinkControler::open});
}

void GetLinkControler::loadWSComplete(const base::Json& answer) {
    ui::Root::current().endLoad();
    base::integer(answer, "status") == 1 ? open(answer) : host.say(base::text(answer, "message"));
    onAnswered();
}

void GetLinkControler::open(const base::Json& answer) {
    if (base::integer(answer, "status") != 1) return;
    const base::Json& link = base::element(base::member(answer, "data"), 0);
    auto place = places.find(base::text(link, "type"));
    if (place != places.end()) place->second(base::text(link, "url"));
}

} // namespace app
