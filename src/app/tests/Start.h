#pragma once
#include "UnsteadyLine.h"
#include "account/LanguageMC.h"
#include "app/PreLoader.h"
#include "club/Portal.h"
#include "device/Device.h"
#include "device/Files.h"
#include "kit/Kit.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/Settings.h"
#include "stage/Stage.h"
#include "ui/ImageLoader.h"
#include <filesystem>

// The whole program without a window, on a device that has never seen it.
class StartTest : public LoopTest {
protected:
    StartTest() {
        std::filesystem::remove_all(home);
        std::filesystem::create_directories(home);
        device::setHome(home);
        device::Store::reopen();
        device::setLanguages({"vi-VN"});
        net::VeskClient::isConnectLocal = false;
        shell::Settings::load();
    }
    ~StartTest() override {
        net::VeskClient::isConnectLocal = false;
        device::waitForDisk();
        std::filesystem::remove_all(home);
    }
    void start() {
        root = nullptr;
        screen = nullptr; // one at a time
        screen = stage::make<stage::Stage>();
        root = app::PreLoader::start();
        advance(1ms); // past the first frame
    }
    // With no server anywhere, and the offer to play offline taken.
    void startOffline() {
        start();
        until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
        press("playOfflineOffer/btnPlayOffline");
        until([&] { return shows("menuGame"); });
    }
    void startAtPortal() {
        shell::Settings::load(portal.writeSettings(home));
        start();
    }
    void storeSignIn(const std::string& password, int userId = 1001, const std::string& name = "an") {
        shell::LoginInfo info;
        info.userId = userId;
        info.nickName = info.email = name;
        info.pass = "game-" + name;
        info.rawPass = password;
        info.coin = 5;
        shell::InfoStoredOnClientManager::saveInfoLoginByEmailAndPass(info);
        shell::InfoStoredOnClientManager::setLanguage("vi");
    }
    // Into the menu as somebody who has signed in before, and past its greeting.
    void enter(const std::string& name = "an", int userId = 1001) {
        storeSignIn("matkhau", userId, name);
        startAtPortal();
        until([&] { return shows("menuGame") && !root->account().loginToken().empty(); });
        until([&] { return !root->account().listVipInfo.empty(); });
        advance(6s);
    }
    // The same from the form, after a sign-out.
    void signIn(const std::string& name) {
        press("btnLogin");
        screen->find<stage::TextInput>("txtNickName")->setText(name);
        screen->find<stage::TextInput>("txtPassword")->setText("matkhau");
        press("login_btn");
        until([&] { return !root->account().loginToken().empty(); });
        advance(1s);
        until([&] { return !root->account().listVipInfo.empty(); });
        advance(6s);
    }
    // All that the program has asked is answered, and what it asks because of that.
    void settle() {
        until([&] { return !loop.isPending(); });
    }
    std::string text(const std::string& name) {
        auto found = screen->find<stage::Text>(name);
        return found ? found->text() : "";
    }
    bool shows(const char* name) {
        auto node = screen->find(name);
        return node && node->isShown() && !node->ownBounds().isEmpty();
    }
    void back() {
        advance(500ms); // in which something may have been closing, or coming up by itself
        screen->pressKey("Escape");
        advance(1s);
    }
    // In the dialog that shows them.
    void chooseLanguage(const char* language) {
        screen->find<account::LanguageMC>("LanguageMC")->Hide();
        root->reLoadLanguage(language);
    }
    // The splash of a new language is gone, and this shows.
    void untilInMenu(const char* name) {
        until([&] {
            advance(100ms);
            return shows(name) && !shows("splashScreen");
        });
    }
    void press(const char* name) {
        ASSERT_TRUE(shows(name)) << name;
        screen->find(name)->raise(stage::PointerEvent(stage::Pointer::click, {}));
    }
    std::string coins() {
        auto text = screen->find<stage::Text>("menuGame/txtCoin");
        return text ? text->text() : "";
    }

    std::string home = std::filesystem::temp_directory_path() / ("start-" + std::to_string(getpid()));
    UnsteadyLine http;
    ui::ImageLoader images;
    club::Portal portal;
    stage::Ref<stage::Stage> screen;
    stage::Ref<app::PreLoader> root;
};
