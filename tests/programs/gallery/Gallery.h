/*
 * Declares one object that is at once the root the toolkit asks for language, sounds and shaking,
 * and the host that the asset manager reports to. Loading runs from the manager through
 * onInitializeResourceComplete() to finishLoadResources(), which builds the sections. The sections
 * keep in members whatever their handlers or the loading callbacks need after the building method
 * has returned.
 */
#pragma once
#include "club/WebServer.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "ui/CompoNotify.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/IOSScrollArea.h"
#include "ui/IPhonePageScroller.h"
#include "ui/IPhoneScroll.h"
#include "ui/LoadingResourceBar.h"
#include "ui/Marquee.h"
#include "ui/Popup.h"
#include "ui/PopupRed.h"
#include "ui/Root.h"
#include "ui/Toggles.h"
#include "ui/WebPanel.h"

namespace gallery {

using stage::Ref;
using namespace std::chrono_literals;

constexpr stage::Color pearl{0xFBF7EE}, quiet{0xA9B5C0}, gold{0xF8DC9A};

// Everything that the stage and the toolkit can draw, in sections of a screen each. Two buttons and the keys
// Page Down, Page Up and Home go from section to section.
class Gallery : public base::Tied, public ui::Root, public ui::ResourceHost {
public:
    explicit Gallery(const std::string& language);

    std::string languageId() const override { return language; }
    std::string currency() const override { return "Chip"; }
    void playSoundClick() override;
    void playSoundShowPopup() override;
    bool shakeOn() const override { return isShakeOn; }
    void setShakeOn(bool on) override;
    void endLoad() override {}

    // Reports no network until download() sets the flag, which is never cleared again.
    bool isNoNetwork() const override { return !isNetworkThere; }
    // No resource is reported as stored in any version.
    std::string storedVersion(const std::string&) const override { return ""; }
    // Forwards to the bar that downloads() makes, as does the ratio below.
    void initProgressBar() override { bar->reset(); }
    void updateRatioProgressBar(double percent) override { bar->updateRatioProgressBar(percent); }
    void stopUpdateRatioProgressBar() override {}
    void showLoadError(bool isAnswered) override;
    void askToWait(base::Call<> wait) override;
    // The ID must be one of those listed in the constructor's resources.
    void onInitializeResourceComplete() override { assets.loadResourceByGameID("40"); }
    // Every later download ends here too. page doubles as the mark that building is done, without
    // which a second set of sections would be added.
    void finishLoadResources() override {
        if (!page) build();
    }

private:
    using Sprite = stage::Sprite;
    void build();
    Ref<Sprite> section(const std::string& name, const std::string& title);
    Ref<stage::Text> label(Sprite* to, float x, float y, const std::string& text,
                           stage::TextStyle style = {});
    std::string say(const char* vi, const char* en, const char* km) const;
    void go(int by);
    void button(Sprite* to, const std::string& name, float x, float y, base::Call<> act);
    std::string icon(const std::string& game) const;
    void download();

    void texts();
    void motions();
    void drawings();
    void cards();     // Cards.cpp
    void tableHost(); // TableHost.cpp
    void prizes();    // Prizes.cpp
    // Toolkit.cpp
    void inputs();
    void controls();
    void lists();
    void notices();
    void popups();
    void pictures();
    void downloads();
    void letters();
    void animations();

    std::string language;
    ui::DynamicAssetsManager assets{*this};
    club::WebServer server;
    net::VeskClient client;
    session::Global global;
    Ref<Sprite> page;
    Ref<ui::CompoNotify> notify;
    Ref<ui::Popup> popup;
    Ref<ui::PopupRed> framed;
    Ref<ui::IPhonePageScroller> pager;
    stage::Tick paging;
    // Empty until lists() has made the column that it needs for its construction.
    std::optional<ui::IPhoneScroll> flick;
    Ref<ui::LoadingResourceBar> bar;
    Ref<stage::Text> chosen; // the row that was tapped
    std::unique_ptr<ui::WebPanel> web;
    // Only declared here and defined beside its use. A shared_ptr can hold such a type, since it
    // takes its deleter where the object is made.
    class Member;
    std::shared_ptr<Member> member; // of a stand-in club, for pages that ask it
    bool isNetworkThere = false, isShakeOn = false;
    // shown is the index of the visible child of page. runs numbers the downloads, so that each
    // gets a version of its own.
    int shown = 0, runs = 0;
};

} // namespace gallery
