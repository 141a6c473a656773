#include "support/Support.h"
#include "stage/Clip.h"

namespace support {

using shell::Action;

namespace {
constexpr ui::WebViewController::Area inFrame{255, 140, 890, 515}, whole{119, 100, 1161, 620};
} // namespace

// --- The column of help.

void Support::showPopUpHotLineAndFeedBack(bool isSignedIn) {
    auto& popup = made(popUpHotLineFeedBack, "popUpHotLineFeedBack", host);
    popup.onGuide = {this, &Support::showGuideScreen};
    popup.onChangePass = onChangePass;
    popup.onFeedback = {this, &Support::showFeedBack};
    root.bringToFront(&popup);
    popup.isOpen() ? popup.hide() : popup.show(isSignedIn);
}

void Support::hidePopUpHotLineAndFeedBack() {
    if (popUpHotLineFeedBack && popUpHotLineFeedBack->isOpen()) popUpHotLineFeedBack->hide();
}

void Support::onMouseUp(const stage::Node* target) {
    for (auto node = target; node; node = node->parent()) {
        bool isButton = node->name == "btn_setting2" || node->name == "hotlineAndFeedbackIcon";
        if (isButton || node->name == "hotlineIcon") return;
    }
    hidePopUpHotLineAndFeedBack();
}

// --- Pages of the web.

ui::WebPage& Support::webPage(Ref<ui::WebPage>& page, const char* name, Action title) {
    bool isForum = title == Action::DIEN_DAN; // its answer is always an address
    base::Call<const std::string&> say{this, [this](const std::string& text) { host.say(text); }};
    return made(page, name, static_cast<int>(title), isForum ? inFrame : whole, isForum ? nullptr : say,
                isForum ? 0 : 0.2f);
}

void Support::open(const std::string& type, const std::string& url) {
    static const std::map<std::string_view, const char*> titles{{"DoiQua", "prizes"},
                                                                {"GameMoi", "new-games"},
                                                                {"GoldFree", "free-coins"},
                                                                {"GiaiDau", "tournaments"}};
    Ref<ui::WebPage> page;
    if (type == "Lucky") {
        page = &webPage(gameWebScreen, "gameWebScreen", Action::GAME_WEB);
    } else if (type == "DienDan") {
        page = &webPage(forumScreen, "forumScreen", Action::DIEN_DAN);
    } else if (type == "WebviewLink") {
        page = &webPage(popupDoiThuongWeb, "popupDoiThuongWeb", Action::DOI_THUONG_WEB);
    } else if (auto title = titles.find(type); title != titles.end()) {
        page = &made(gifts[type], "CompoChangeGift", host, title->second);
    }
    if (page) page->open(url);
}

PopupWebView& Support::popUpEventWebView() {
    if (!_popUpEventWebView) {
        _popUpEventWebView = stage::make<PopupWebView>(host);
        root.add(_popUpEventWebView);
    }
    return *_popUpEventWebView;
}

// --- All of them.

std::vector<Ref<ui::Popup>> Support::pages() const {
    std::vector<Ref<ui::Popup>> all{feedBackScreen, guideScreen, forumScreen, gameWebScreen,
                                    popupDoiThuongWeb};
    for (auto& [type, page] : gifts) all.emplace_back(page);
    std::erase(all, nullptr);
    return all;
}

bool Support::closeEvent() {
    bool isOpen = _popUpEventWebView && _popUpEventWebView->isOpen();
    if (isOpen) _popUpEventWebView->hide();
    return isOpen;
}

bool Support::closeOne() {
    if (popUpHotLineFeedBack && popUpHotLineFeedBack->isOpen()) {
        popUpHotLineFeedBack->hide();
        return true;
    }
    for (auto& page : pages()) {
        if (!page->isOpen()) continue;
        if (!page->handleBack()) page->hide();
        return true;
    }
    return false;
}

void Support::putAway() {
    if (popUpHotLineFeedBack) popUpHotLineFeedBack->hide(false);
    if (_popUpEventWebView) _popUpEventWebView->putAway();
    for (auto& page : pages()) page->putAway();
}

void Support::reLoadGUI() {
    if (popUpHotLineFeedBack) popUpHotLineFeedBack->reLoadGUI();
    if (_popUpEventWebView) _popUpEventWebView->reLoadGUI();
    for (auto& page : pages()) page->reLoadGUI();
}

} // namespace support
