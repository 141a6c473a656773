#pragma once
#include "menu/MenuHost.h"

namespace app {

// Many pages of the club are pages of the web, whose addresses it hands out by a key. Its answer also says
// where the page opens.
class GetLinkControler : public base::Tied {
public:
    explicit GetLinkControler(menu::MenuHost& host) : host(host) {}

    // A new question takes the place of one that is under way.
    void callWSGetLink(const std::string& type);
    // For what nobody has asked to see: a refusal isn't told, and no other question is replaced.
    void callWSGetLinkQuietly(const std::string& type);
    void giveUp(); // nobody waits any more

    // Where a page of each type opens. Others open nowhere.
    std::map<std::string, base::Call<const std::string&>, std::less<>> places;
    base::Call<> onAnswered; // the page shows, or there is none

private:
    void open(const base::Json& answer);
    void loadWSComplete(const base::Json& answer);

    menu::MenuHost& host;
    std::optional<shell::WebServiceControler> lastCalledWS;
};

} // namespace app
