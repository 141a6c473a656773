#pragma once
#include "base/Call.h"
#include <string>

namespace device {

// A web page shown over the program's own picture, which can't cover it. Where the system has no such view,
// every page fails to load.
class WebView {
public:
    struct Area {
        int x = 0, y = 0, width = 0, height = 0; // in units of the stage
    };
    struct Navigation {
        std::string address;
        bool isCancelled = false; // set it, and the page stays as it is
    };

    virtual ~WebView() = default;

    virtual void place(const Area&) {}
    virtual void setVisible(bool) {} // a hidden page goes on loading
    // "javascript:" and a script runs it in the page; nothing at all empties the view.
    virtual void load(const std::string& address) {
        if (address.starts_with("http")) onFail("no web view here: " + address);
    }
    virtual std::string address() { return ""; }
    virtual std::string picture() { return ""; } // of the page as it is now, as a PNG

    base::Call<> onLoad;
    base::Call<const std::string&> onFail;    // names the address
    base::Call<Navigation&> onNavigate;       // before another page is loaded
    base::Call<const std::string&> onMessage; // from a script of the page
};

} // namespace device
