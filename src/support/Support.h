#pragma once
#include "support/CompoChangeGift.h"
#include "support/FeedBackScreen.h"
#include "support/GuideScreen.h"
#include "support/PopUpHotLineFeedBack.h"
#include "support/PopupWebView.h"

namespace support {

// Help, and the club's pages that are pages of the web. They lie over the sign-in and the menu, and each is
// made when it first shows.
class Support : public base::Tied {
public:
    Support(ui::CompoWithLoading& root, menu::MenuHost& host) : root(root), host(host) {}

    // The column of help opens, or closes again.
    void showPopUpHotLineAndFeedBack(bool isSignedIn);
    void hidePopUpHotLineAndFeedBack();
    // A release anywhere else closes it.
    void onMouseUp(const stage::Node* target);
    base::Call<> onChangePass;

    void showFeedBack() { made(feedBackScreen, "feedBackScreen", host).show(); }
    void showGuideScreen() { made(guideScreen, "guideScreen", host).show(); }
    // Opens the page for an answer of the link service, if its type has one here.
    void open(const std::string& type, const std::string& url);
    PopupWebView& popUpEventWebView();

    // The back key closes what lies on top. The event page is apart: it lies over pages that others have.
    bool closeEvent();
    bool closeOne();
    void putAway();
    void reLoadGUI();

private:
    template <class Page, class... Args> Page& made(Ref<Page>& page, const char* name, Args&&... args) {
        if (!page) page = root.addNew<Page>(name, std::forward<Args>(args)...);
        return *page;
    }
    ui::WebPage& webPage(Ref<ui::WebPage>& page, const char* name, shell::Action title);
    std::vector<Ref<ui::Popup>> pages() const; // in the order of the back key

    ui::CompoWithLoading& root;
    menu::MenuHost& host;
    Ref<PopUpHotLineFeedBack> popUpHotLineFeedBack;
    Ref<FeedBackScreen> feedBackScreen;
    Ref<GuideScreen> guideScreen;
    Ref<ui::WebPage> forumScreen, gameWebScreen, popupDoiThuongWeb;
    Ref<PopupWebView> _popUpEventWebView;
    std::map<std::string, Ref<CompoChangeGift>> gifts; // by the type of their link
};

} // namespace support
