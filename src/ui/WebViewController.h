#pragma once
#include "device/mobile/WebView.h"
#include "stage/Picture.h"
#include "stage/Tick.h"
#include "ui/CompoWithLoading.h"

namespace ui {

// What a page asks of the program, by going to "triggercode:NAME,FIRST,SECOND".
struct WebCommand {
    std::string name, first, second;
};

struct WebHandlers {
    base::Call<> onComplete = {};
    base::Call<const std::string&> onError = {};   // names the address
    base::Call<const WebCommand&> onCommand = {};  // without it the page's commands are addresses as others
    base::Call<const std::string&> onMessage = {}; // from a script of the page
};

// The one view for pages of the web. Whoever shows such a page borrows the view, and gives it back with
// hide(); the last one who asks has it. Most want reveal():
//
//     web.reveal(this, {255, 140, 890, 515}, address);      // and web.hide() when the page closes
//
// A phone's view covers all that the program draws. So whenever something lies over the page, a notice or a
// dialog, the page's picture stands in its place, and below it.
class WebViewController : public base::Tied {
public:
    using Area = device::WebView::Area;
    using Handlers = WebHandlers;

    WebViewController();
    ~WebViewController();
    static WebViewController& getInstance();
    static bool isAddress(const std::string& url); // else it is something that a club has to say

    // Shows an address of the web on a page of the program. It loads out of sight, below the cover of that
    // page; one that can't be had is told to the player as a load that took too long.
    void reveal(CompoWithLoading* page, const Area& viewPort, const std::string& url, Handlers handlers = {},
                float dimness = 0);

    // --- The single steps. The area is that of the stage, where `page` rests.
    void show(stage::Sprite* page, const Area& viewPort, Handlers handlers = {});
    void loadURL(const std::string& url); // only while it shows; "javascript:" and a script runs that
    void setVisible(bool visible);        // hidden it keeps its page, and goes on loading
    bool isShowing() const { return frame->parent() && isVisible; }
    void hide();
    void hide(const stage::Sprite* page); // only if the view is still on that page
    Ref<stage::Image> getBitmap();        // the page as it is now; null where there is none
    // A text as it stands in a page's script, whatever signs it holds.
    static std::string quoted(const std::string& text);

private:
    void uncover();
    void onNavigate(device::WebView::Navigation& navigation);
    void onLoad();
    void onFail(const std::string& reason);
    void takeCommand(const std::string& address);
    bool isCovered() const;
    void look();

    std::shared_ptr<device::WebView> webView; // made with its first use
    bool isDrawn = false;                     // by the program itself: then it is covered like all else
    Handlers handlers;
    base::Weak<CompoWithLoading> covered; // until its page of the web has loaded
    Area viewPort;
    bool isVisible = false;
    // Stands on the borrower's page for the view.
    Ref<stage::Sprite> frame = stage::make<stage::Sprite>();
    Ref<stage::Picture> picture = frame->addNew<stage::Picture>("picture");
    bool isOnTop = false, isReplaced = false; // the view, and by its picture
    stage::Tick looking{this, &WebViewController::look};
};

} // namespace ui
