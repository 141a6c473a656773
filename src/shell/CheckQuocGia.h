#pragma once
#include "base/Call.h"
#include "device/Http.h"

namespace shell {

// Whether the player is in Vietnam, where the club may offer what costs money. His phone's SIM card tells it,
// and a page that knows the country of a network address; one of them is enough, or both have to.
class CheckQuocGia : public base::Tied {
public:
    // `callBack` hears the answer when the page has come.
    CheckQuocGia(const std::string& url, base::Call<bool> callBack, bool isCheckAnd);

    // Asks for the page, unless it is here or on its way.
    void load();
    bool isLoaded() const { return loaded; } // the page's answer is there
    bool isShow() const;

private:
    void onPage(const device::HttpAnswer& answer);

    const std::string url;
    const base::Call<bool> callBack;
    const bool isCheckAnd;
    const bool isSimVietNam;
    bool isQuocGiaVietNam = false;
    bool loaded = false;
    device::Http::Handle page;
};

} // namespace shell
