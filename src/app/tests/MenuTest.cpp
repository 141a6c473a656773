#include "Start.h"
#include "club/Phone.h"
#include "kit/Frames.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

using shell::InfoStoredOnClientManager;

namespace {

// The menu of somebody who is signed in at the club.
class MenuTest : public StartTest {
protected:
    void enter() {
        storeSignIn("matkhau");
        comeBack();
    }
    void comeBack() {
        startAtPortal();
        until([&] { return shows("menuGame") && !root->account().loginToken().empty(); });
        until([&] { return shows("WinJackpotItem") && shows("EventHighLight_0"); });
    }
    std::string textOf(const char* name) {
        auto text = screen->find<stage::Text>(name);
        return text ? text->text() : "";
    }
    void type(const char* field, const char* text) { screen->find<stage::TextInput>(field)->setText(text); }
    menu::MenuGame* menu() { return screen->find<menu::MenuGame>("menuGame"); }
};

TEST_F(MenuTest, UnderAPageNothingMovesNorAsksTheClub) {
    enter();
    until([&] { return shows("broadcast"); });
    advance(3s);
    menu()->showPopupSetting();
    advance(1s);
    settle();
    auto state = [&] {
        std::string all;
        for (auto name : {"broadcast/txtMessage", "container/EventHighLight_0"})
            if (auto node = screen->find(name)) all += std::to_string(node->x) + " ";
        return all + textOf("WinJackpotItem/txtName");
    };
    std::string before = state();
    auto calls = portal.calls().size();
    advance(300s);
    EXPECT_EQ(state(), before);
    EXPECT_EQ(portal.calls().size(), calls);
    EXPECT_EQ(framesIn(10s), 0);

    screen->pressKey("Escape");
    advance(1s);
    EXPECT_FALSE(shows("CompoCauHinh"));
    advance(60s);
    until([&] { return portal.calls().size() > calls; });
}

TEST_F(MenuTest, ALockedGameLooksSoAndSaysWhenItOpens) {
    storeSignIn("matkhau", 1005, "em");
    comeBack();
    until([&] { return shows("game_48/lock"); });
    EXPECT_EQ(textOf("game_48/lbText"), "Từ VIP Bạc");
    EXPECT_TRUE(shows("game_48/dimPicture"));
    EXPECT_FALSE(shows("game_48/picture"));
    press("game_48/game_48");
    EXPECT_FALSE(shows("gameLoader") || root->isLoading);
    menu()->updateLockIconGame({{{"GameId", 48}, {"Enable", true}, {"Text", ""}}});
    EXPECT_TRUE(shows("game_48/picture"));
    EXPECT_FALSE(shows("game_48/dimPicture") || shows("game_48/lock"));
}

TEST_F(MenuTest, WhoSignsInFindsHisOwnMenuAtOnce) {
    enter();
    until([&] { return shows("mailbox/newmessage"); }); // unread letters
    press("BtnGameBai");
    for (auto [name, isOffline] : {std::pair{"giao", true}, {"an", false}}) {
        root->logOut();
        advance(1s);
        press("btnLogin");
        advance(1s);
        type("txtNickName", name);
        type("txtPassword", "matkhau");
        press("login_btn");
        until([&] { return !root->account().loginToken().empty(); });
        advance(500ms); // the form leaves
        EXPECT_EQ(shows("medallion"), isOffline);
        EXPECT_TRUE(!isOffline || shows("avatar/portrait")); // the club has no picture of his
        EXPECT_EQ(shows("categoryGame"), !isOffline);
        EXPECT_EQ(menu()->isPlayGameOffline(), isOffline);
    }
    EXPECT_EQ(menu()->currentCategory(), menu::ListGameCategory::GAME_THUONG_ALL);
}

TEST_F(MenuTest, OnADesktopNoPageOfTheWebOpensByItself) {
    portal.greets = true;
    enter();
    settle();
    EXPECT_EQ(std::ranges::count(portal.calls(), "getlinkbytype"), 0);
}

TEST_F(MenuTest, ATapTooManyTouchesNothingBelowADialog) {
    enter();
    auto tap = [&] {
        screen->pressPointer({788, 640}); // his picture
        screen->releasePointer({788, 640});
    };
    menu()->onSignOut();
    press("btnNotAgree");
    tap();
    advance(240ms);
    tap();
    EXPECT_FALSE(root->pages().top());
    advance(20ms);
    tap();
    EXPECT_TRUE(root->pages().top());
}

TEST_F(MenuTest, AnAnswerThatChangesNothingLeavesWhatIsUnderTheFinger) {
    enter();
    stage::Ref<stage::Node> icon = screen->find("game_40"), row = screen->find("compoFunctionInMenuItem_1");
    menu()->reloadCurrentListGame();
    menu()->refeshButtonHaveConfig();
    EXPECT_EQ(screen->find("game_40"), icon.get());
    EXPECT_EQ(screen->find("compoFunctionInMenuItem_1"), row.get());
}

TEST_F(MenuTest, ATallIconStandsWhollyOnItsPage) {
    enter();
    std::vector<base::Json> games(6, {{"rowspan", 1}});
    for (int i = 0; i < 6; ++i) games[static_cast<std::size_t>(i)]["gameId"] = 101 + i;
    games[5]["rowspan"] = 2;
    screen->find<menu::CompoListGame>("compoListGame")->Load(games);
    auto icon = screen->find("game_106");
    EXPECT_EQ(icon->y, 0);
    EXPECT_GT(icon->parent()->x, 0); // the second one
}

TEST_F(MenuTest, WhoChangesTheLanguageIsWhereHeWas) {
    enter();
    press("BtnGameBai");
    base::Weak<stage::Node> oldMenu, oldTable;
    for (auto& [language, caption] : {std::pair{"en", "VIP Level"}, {"km", "កម្រិត VIP"}}) {
        oldMenu = menu();
        root->reLoadLanguage(language);
        untilInMenu("menuGame");
        EXPECT_FALSE(oldMenu.get() || oldTable.get());
        EXPECT_EQ(textOf("VipInfoPanel/caption"), caption);
        EXPECT_EQ(menu()->currentCategory(), menu::ListGameCategory::GAME_BAI);
        until([&] { return coins() == "250,000" && shows("WinJackpotItem") && shows("EventHighLight_0"); });
        root->loadGame(table::GameLauncher::OFFLINE + 40);
        until([&] { return shows("dealCards_btn"); });
        oldTable = screen->find("gameLoader");
        advance(1s);
        back();
        EXPECT_TRUE(shows("menuGame"));
    }
    EXPECT_EQ(std::ranges::count(portal.calls(), "login"), 1);
}

TEST_F(MenuTest, WhatIsClosedToAPlayerStaysSoAfterATableUntilHeSignsOut) {
    portal.serve("GetUserBaseInfo", [](const club::Portal::Call& call) {
        base::Json info{{"Gold", 250000}};
        if (call.account->id == 1001) info["OpenWithdraw"] = info["OpenDeposit"] = false;
        return club::Portal::result(info);
    });
    enter();
    until([&] { return root->features().isCloseNapGold; });
    portal.serve("GetUserBaseInfo", [](auto&) { return club::Portal::no(""); });
    root->slideToTable();
    advance(1s);
    root->slideToMenu();
    advance(1s);
    settle();
    EXPECT_TRUE(root->features().isCloseNapGold);
    root->logOut();
    signIn("binh");
    settle();
    EXPECT_FALSE(root->features().isCloseNapGold);
}

TEST_F(MenuTest, TheBackKeyDoesWhatATapBesideANoticeDoes) {
    enter();
    auto tapBeside = [&] { press("_compoNotify/mask"); };
    for (auto leave : std::vector<std::function<void()>>{[&] { back(); }, tapBeside}) {
        menu()->onSignOut();
        advance(500ms);
        leave();
        EXPECT_FALSE(shows("_compoNotify"));
        EXPECT_TRUE(shows("menuGame"));
        root->compoNotify().ShowWithConfirm("!", {}); // that has to be confirmed
        advance(500ms);
        leave();
        EXPECT_TRUE(shows("_compoNotify"));
        press("btnConfirm");
    }
}

TEST_F(MenuTest, ANewPasswordHoldsAfterANewStart) {
    enter();
    menu()->showPopupSetting();
    advance(1s);
    struct Case {
        const char *old, *fresh, *told;
    };
    for (auto& [old, fresh, told] : {Case{"", "moi", "Mật khẩu không hợp lệ"},
                                     {"matkhau", "mới", "Mật khẩu phải là chữ không dấu"},
                                     {"sai", "moi", "Mật khẩu cũ không đúng"},
                                     {"matkhau", "moi=&%41", "Cập nhật thành công"}}) {
        type("txtOldPass", old);
        type("txtNewPass", fresh);
        press("btnChangePass");
        until([&] { return shows("_compoNotify"); });
        EXPECT_EQ(textOf("txt_Notify"), told);
        back();
        EXPECT_EQ(InfoStoredOnClientManager::getPass(),
                  told == std::string("Cập nhật thành công") ? fresh : "matkhau");
    }
    comeBack();
    EXPECT_EQ(portal.accountsNow()[0].password, "moi=&%41");
}

TEST_F(MenuTest, APasswordChangeThatNobodyAnswersSaysSo) {
    enter();
    menu()->showPopupSetting();
    type("txtOldPass", "matkhau");
    type("txtNewPass", "moi");
    portal.web.put("/mobile/api", {.status = 500});
    press("btnChangePass");
    until([&] { return shows("_compoNotify"); });
    EXPECT_EQ(textOf("txt_Notify"), ui::captioned("sign-in-open"));
    EXPECT_EQ(InfoStoredOnClientManager::getPass(), "matkhau");
}

TEST_F(MenuTest, APromotionComesUpOnceAndTheBackKeyClosesIt) {
    portal.promotes = true;
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("CompoBigBannerPromotion"); });
    back();
    EXPECT_FALSE(shows("CompoBigBannerPromotion"));
    menu()->checkAciveBannerPromotion();
    advance(1s);
    EXPECT_FALSE(shows("CompoBigBannerPromotion"));
}

TEST_F(MenuTest, APromotionThatWaitsComesInAnotherLanguage) {
    portal.promotes = true;
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    menu()->showChangeLanguage();
    settle();
    advance(1s);
    EXPECT_FALSE(shows("CompoBigBannerPromotion"));
    chooseLanguage("en");
    untilInMenu("CompoBigBannerPromotion");
    // Seen once, it doesn't come again.
    back();
    root->reLoadLanguage("vi");
    untilInMenu("menuGame");
    settle();
    advance(1s);
    EXPECT_FALSE(shows("CompoBigBannerPromotion"));
}

TEST_F(MenuTest, BroadcastsRunAsOftenAsTheClubWantsAndNeverPileUp) {
    enter();
    auto strip = screen->find<menu::BroadcastMC>("broadcast");
    auto shown = [&] { return textOf("broadcast/txtMessage"); };
    until([&] { return shows("broadcast"); });
    auto first = screen->find("broadcast/txtMessage")->boundsIn(screen),
         tabs = screen->find("categoryGame")->boundsIn(screen);
    EXPECT_LT(first.x, tabs.x); // it begins where it can be seen
    portal.web.put("/mobile/api", {R"({"status": 0})"});
    constexpr auto run = 25100ms; // and a moment
    advance(run * 5);             // those of the club
    strip->show(base::Json::parse(R"([{"Msg": "A\nB", "RepeatTime": 2}, {"Msg": "no", "RepeatTime": 0},
                                      {"Msg": "B", "RepeatTime": "1"}])"));
    std::string runs;
    for (int i = 0; i < 4; ++i) {
        runs += shown() + ".";
        advance(run);
    }
    EXPECT_EQ(runs, "A B.A B.B..");
    EXPECT_FALSE(shows("broadcast"));

    for (int i = 0; i < 100; ++i) strip->show({{{"Msg", std::to_string(i)}, {"RepeatTime", 1}}});
    advance(run);
    EXPECT_EQ(shown(), "80");
}

class GiftTest : public MenuTest {
protected:
    GiftTest() { phone.app->isPresent = false; }
    // Until the ad that the tap on the box asks for has come to the phone.
    void tapBox() {
        until([&] { return shows("BtnGiftAds/reward"); });
        press("BtnGiftAds");
        EXPECT_EQ(phone.asked.back(), "ads.load 3 ");
    }
    // To its end; it still shows.
    void watchAd() {
        auto shown = count("ads.show 3");
        tapBox();
        phone.ads->onLoad(device::Ads::rewarded);
        until([&] { return count("ads.show 3") == shown + 1; });
        phone.ads->onReward(1);
    }
    void closeAd() { phone.ads->onClose(device::Ads::rewarded); }
    void untilPaid(double coins) {
        until([&] { return root->account().loginInfo->coin == coins; });
    }
    int count(const std::string& what) { return static_cast<int>(std::ranges::count(phone.asked, what)); }
    club::Phone phone;
};

TEST_F(GiftTest, ABoxWhoseOfferGotLostComesAllTheSame) {
    portal.lose("GetUserInfoAdver");
    enter();
    until([&] {
        advance(100ms);
        return shows("BtnGiftAds/reward");
    });
}

TEST_F(GiftTest, TheBoxPaysForAnAdAndWaitsForTheNextOne) {
    enter();
    watchAd();
    closeAd();
    untilPaid(255000);
    advance(10s);
    EXPECT_EQ(coins(), "255,000");
    EXPECT_EQ(textOf("txt_Notify"), "Khuyến mãi 5,000 Chip");
    EXPECT_TRUE(phone.notifications->scheduled.contains(3));
    EXPECT_EQ(textOf("waitingTime/lbTime").substr(0, 3), "04:");
    advance(300s);
    EXPECT_TRUE(shows("BtnGiftAds/reward"));

    // What waits stands on the device.
    auto gift = InfoStoredOnClientManager::getDataGiftAds();
    ASSERT_TRUE(gift);
    EXPECT_EQ(gift->rewardCoin, 8000);
}

TEST_F(GiftTest, TheCoinsForAnAdAreClaimedTwiceAndForWhoHasSeenIt) {
    enter();
    auto claims = [&] { return std::ranges::count(portal.calls(), "UpdateRewardAdver"); };
    watchAd();
    portal.refuse("UpdateRewardAdver");
    closeAd();
    untilPaid(255000);
    EXPECT_EQ(claims(), 2);
    advance(310s);
    watchAd();
    portal.lose("UpdateRewardAdver");
    closeAd();
    untilPaid(263000);
    EXPECT_EQ(claims(), 4);
    EXPECT_EQ(portal.accountsNow()[0].coin, 263000);
    until([&] { return shows("BtnGiftAds/waitingTime"); }); // for the next one
    back();
    advance(600s);
    watchAd();
    root->logOut();
    closeAd();
    advance(40s);
    EXPECT_EQ(claims(), 4);
    EXPECT_FALSE(shows("_compoNotify"));
}

TEST_F(GiftTest, CoinsForAnAdCountAtOnceAlsoAsAText) {
    portal.serve("UpdateRewardAdver", [](auto&) { return club::Portal::result({{"Coin", "262000"}}); });
    enter();
    watchAd();
    closeAd();
    untilPaid(262000);
    advance(4s);
    EXPECT_EQ(coins(), "262,000");
}

TEST_F(GiftTest, ABoxThatStillOpensIsNotTheNextPlayers) {
    enter();
    watchAd();
    closeAd();
    untilPaid(255000);
    press("ProfilePanel"); // below the page it stands still
    advance(1s);
    root->logOut();
    advance(1s);
    signIn("binh");
    until([&] { return shows("BtnGiftAds/reward"); }); // his own
    EXPECT_FALSE(shows("_compoNotify"));
}

TEST_F(GiftTest, WithoutAnAdTheMenuGoesOn) {
    enter();
    tapBox();
    EXPECT_TRUE(root->isLoading);
    phone.ads->onFail(device::Ads::rewarded, "none");
    phone.ads->onFail(device::Ads::rewarded, "none"); // it is asked for twice
    EXPECT_FALSE(root->isLoading);
    auto calls = portal.calls().size();
    advance(60s);
    until([&] { return portal.calls().size() > calls; });

    tapBox();
    advance(31s); // nothing at all comes
    EXPECT_FALSE(root->isLoading);
    phone.ads->onLoad(device::Ads::rewarded); // too late
    advance(1s);
    EXPECT_EQ(count("ads.show 3"), 0);
}

} // namespace
