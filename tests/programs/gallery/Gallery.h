#pragma once
#include "club/WebServer.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "stage/Text.h"
#include "ui/CompoNotify.h"
#include "ui/DynamicAssetsManager.h"
#include "ui/IOSScrollArea.h"
#include "ui/IPhonePageScroller.h"
#include "ui/LoadingResourceBar.h"
#include "ui/Marquee.h"
#include "ui/Popup.h"
#include "ui/PopupRed.h"
#include "ui/Root.h"
#include "ui/Toggles.h"
#include "ui/WebPanel.h"

namespace gallery {

using stage::Ref;

// One page with everything that the stage and the toolkit can draw, in sections of a screen each. The keys
// Page Down, Page Up and Home go from section to section.
class Gallery : public base::Tied, public ui::Root, public ui::ResourceHost {
public:
    explicit Gallery(const std::string& language);

    std::string languageId() const override { return language; }
    std::string currency() const override { return "Chip"; }
    void playSoundClick() override;
    void playSoundShowPopup() override;
    void endLoad() override {}

    bool isNoNetwork() const override { return true; }
    std::string storedVersion(const std::string&) const override { return ""; }
    void initProgressBar() override {}
    void updateRatioProgressBar(double) override {}
    void stopUpdateRatioProgressBar() override {}
    void showLoadError(bool) override {}
    void askToWait(base::Call<>) override {}
    void onInitializeResourceComplete() override { assets.loadResourceByGameID("40"); }
    void finishLoadResources() override { build(); }

private:
    using Sprite = stage::Sprite;
    void build();
    Ref<Sprite> section(const std::string& name, const std::string& title);
    Ref<stage::Text> label(Sprite* to, float x, float y, const std::string& text,
                           stage::TextStyle style = {});
    std::string say(const char* vi, const char* en, const char* km) const;
    void go(int by);

    void texts();
    void controls();
    void motions();
    void drawings();
    void cards();     // Cards.cpp
    void tableHost(); // TableHost.cpp
    void lists();
    void notices();
    void pictures();

    std::string language;
    ui::DynamicAssetsManager assets{*this};
    club::WebServer server;
    net::VeskClient client;
    session::Global global;
    Ref<Sprite> page;
    Ref<ui::IOSScrollArea> area;
    Ref<ui::CompoNotify> notify;
    Ref<ui::Popup> popup;
    Ref<ui::PopupRed> framed;
    Ref<ui::IPhonePageScroller> pager;
    stage::Tick paging;
    Ref<ui::LoadingResourceBar> bar;
    std::unique_ptr<ui::WebPanel> web;
    int sections = 0;
};

} // namespace gallery
