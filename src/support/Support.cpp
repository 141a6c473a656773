#include "support/Support.h"
#include "support/CompoChangeGift.h"
#include "support/FeedBackScreen.h"
#include "support/GuideScreen.h"
#include "support/PopUpHotLineFeedBack.h"
#include "support/PopupWebView.h"

namespace support {

using shell::Action;

namespace {
constexpr ui::WebViewController::Area inFrame{255, 140, 890, 515}, whole{119, 100, 1161, 620};
constexpr const char* column = "popUpHotLineFeedBack";
} // namespace

// --- The column of help.

void Support::showPopUpHotLineAndFeedBack(bool isSignedIn) {
    auto& popup = host.pages().raised<PopUpHotLineFeedBack>(column, host);
    popup.onGuide = {this, &Support::showGuideScreen};
    popup.onChangePass = onChangePass;
    popup.onFeedback = {this, &Support::showFeedBack};
    popup.isOpen() ? popup.hide() : popup.show(isSignedIn);
}

void Support::onMouseUp(const stage::Node* target) {
    for (auto node = target; node; node = node->parent()) {
        bool isButton = node->name == "btn_setting2" || node->name == "hotlineAndFeedbackIcon";
        if (isButton || node->name == "hotlineIcon") return;
    }
    auto popup = host.pages().made<PopUpHotLineFeedBack>(column);
    if (popup && popup->isOpen()) popup->hide();
}

void Support::showFeedBack() { host.pages().raised<FeedBackScreen>("feedBackScreen", host).show(); }
void Support::showGuideScreen() { host.pages().raised<GuideScreen>("guideScreen", host).show(); }

// --- Pages of the web.

ui::WebPage& Support::webPage(const char* name, Action title) {
    bool isForum = title == Action::DIEN_DAN; // its answer is always an address
    base::Call<const std::string&> say{this, [this](const std::string& text) { host.say(text); }};
    return host.pages().raised<ui::WebPage>(name, static_cast<int>(title), isForum ? inFrame : whole,
                                            isForum ? nullptr : say, isForum ? 0 : 0.2f);
}

void Support::open(const std::string& type, const std::string& url) {
    static const std::map<std::string_view, const char*> titles{{"DoiQua", "prizes"},
                                                                {"GameMoi", "new-games"},
                                                                {"GoldFree", "free-coins"},
                                                                {"GiaiDau", "tournaments"}};
    if (type == "Lucky") {
        webPage("gameWebScreen", Action::GAME_WEB).open(url);
    } else if (type == "DienDan") {
        webPage("forumScreen", Action::DIEN_DAN).open(url);
    } else if (type == "WebviewLink") {
        webPage("popupDoiThuongWeb", Action::DOI_THUONG_WEB).open(url);
    } else if (auto title = titles.find(type); title != titles.end()) {
        auto& page = host.pages().raised<CompoChangeGift>("CompoChangeGift", host);
        page.writeTitle(title->second);
        page.open(url);
    }
}

void Support::showPopUpEventWebView(const std::string& url) {
    host.pages().raised<PopupWebView>("_popupEvent", host).open(url);
}

} // namespace support
