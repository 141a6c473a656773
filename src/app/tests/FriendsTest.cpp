#include "Start.h"
#include "club/Phone.h"
#include "menu/MenuGame.h"
#include "menu/social/ItemMessageDetaiNew.h"
#include "stage/TextInput.h"
#include <nlohmann/json.hpp>

namespace {

// An signed in, with his friends and letters.
class FriendsTest : public StartTest {
protected:
    void openFriends() {
        press("BtnFriends");
        advance(1s); // it has slid in
        until([&] { return shows("listFriends") && cards("listFriends") > 0; });
    }
    int cards(const std::string& list) {
        auto found = screen->find<stage::Sprite>(list + "/cards/cards");
        return found ? found->count() : -1;
    }
    stage::Sprite* card(const std::string& list, int place) {
        return dynamic_cast<stage::Sprite*>(
            screen->find<stage::Sprite>(list + "/cards/cards")->children()[place].get());
    }
    // With a finger, which a button that rests doesn't feel.
    void click(stage::Node* node) {
        auto box = node->ownBounds();
        auto place = node->toStage({box.x + box.width / 2, box.y + box.height / 2});
        screen->pressPointer(place);
        screen->releasePointer(place);
    }
    bool isFriend(base::Id other) { return portal.accountsNow()[0].friends.contains(other); }
};

TEST_F(FriendsTest, ARequestIsAcceptedOrDeclinedAndLeavesAtOnce) {
    enter();
    openFriends();
    EXPECT_EQ(cards("listFriends"), static_cast<int>(portal.accountsNow()[0].friends.size()));
    press("IconListRequest");
    until([&] { return shows("compoMessageMakeFriend"); });
    ASSERT_EQ(cards("compoMessageMakeFriend"), 3);
    advance(1s);
    auto first = card("compoMessageMakeFriend", 0);
    click(first->find("btnAgree"));
    click(first->find("btnCancel")); // rests meanwhile, with its card
    until([&] { return cards("compoMessageMakeFriend") == 2; });
    EXPECT_TRUE(isFriend(2006));
    until([&] { return shows("_compoNotify"); });
    back(); // from what the club says of it
    EXPECT_TRUE(shows("compoMessageMakeFriend"));
    EXPECT_FALSE(shows("_compoNotify"));
    click(card("compoMessageMakeFriend", 0)->find("btnCancel"));
    until([&] { return cards("compoMessageMakeFriend") == 1; });
    EXPECT_FALSE(isFriend(2011));
    until([&] { return shows("_compoNotify"); });
    back();

    // One that gets lost can be answered again.
    portal.web.put("/mobile/api", {.status = 500});
    click(card("compoMessageMakeFriend", 0)->find("btnAgree"));
    until([&] { return card("compoMessageMakeFriend", 0)->touchable && shows("_compoNotify"); });
    EXPECT_EQ(cards("compoMessageMakeFriend"), 1);
}

// The club has taken it, or somebody has answered on another device.
TEST_F(FriendsTest, ARequestThatIsNoLongerOpenLeaves) {
    enter();
    openFriends();
    press("IconListRequest");
    until([&] { return cards("compoMessageMakeFriend") == 3; });
    advance(1s);
    portal.lose("answeraddfriendmessage");
    click(card("compoMessageMakeFriend", 0)->find("btnAgree"));
    until([&] { return cards("compoMessageMakeFriend") == 2; });
    EXPECT_TRUE(isFriend(2006));
    EXPECT_FALSE(shows("_compoNotify"));
    {
        auto held = portal.hold();
        portal.accounts[0].requests.clear();
    }
    click(card("compoMessageMakeFriend", 0)->find("btnAgree"));
    until([&] { return cards("compoMessageMakeFriend") == 1; });
    EXPECT_EQ(text("txt_Notify"), "Lời mời không còn nữa");
}

TEST_F(FriendsTest, ALetterThatWasRefusedCanBeChosenAgain) {
    enter();
    openFriends();
    press("IconSearchFriends");
    press("searchFriends/M");
    until([&] { return cards("searchFriends") > 0; });
    portal.refuse("searchFriend");
    press("searchFriends/B");
    until([&] { return shows("_compoNotify"); });
    EXPECT_EQ(cards("searchFriends"), 0);
    back();
    press("searchFriends/B");
    until([&] { return cards("searchFriends") > 0; });
}

TEST_F(FriendsTest, FriendsAreKnownWhereOnlyTheTokenOfASocialSignInCame) {
    portal.serveStrangers("renewtoken", [this](const club::Portal::Call& call) {
        return club::Portal::row({{"token", portal.signedIn(*call.account)["token"]}});
    });
    storeSignIn("matkhau");
    auto info = *shell::InfoStoredOnClientManager::getInfoLoginByEmailAndPass();
    info.isLoginWithOpenID = true;
    info.openIDDomain = shell::OpenIDDomain::GoogleDomain;
    shell::InfoStoredOnClientManager::saveInfoLoginByEmailAndPass(info);
    portal.lose("getListFriend");
    startAtPortal();
    until([&] {
        advance(100ms);
        return session::Global::getInstance().isFriend(2004);
    });
}

TEST_F(FriendsTest, WhatIsChosenWhileAPageSlidesInStaysChosen) {
    enter();
    auto leaders = [&] {
        screen->find<menu::MenuGame>("menuGame")->showMenuFunction(static_cast<int>(shell::Action::XEP_HANG));
    };
    for (auto& [open, choice, shown] : {std::tuple{std::function<void()>([&] { press("BtnFriends"); }),
                                                   "IconSearchFriends", "searchFriends/A"},
                                        {[&] { press("BtnEventMenu"); }, "tinnhan", "panel/lbUserName"},
                                        {leaders, "btnCaoThu", "tabCaoThu/lbUser"}}) {
        open();
        advance(100ms);
        press(choice);
        settle();
        advance(1s);
        settle();
        EXPECT_TRUE(shows(shown)) << choice;
        root->pages().putAway();
    }
}

TEST_F(FriendsTest, SigningOutLeavesNothingOfThePlayer) {
    enter();
    openFriends();
    press("IconSearchFriends");
    press("searchFriends/B"); // its answer comes too late
    root->pages().putAway();
    advance(2s);
    EXPECT_FALSE(shows("screenFriends"));
    EXPECT_EQ(cards("listFriends"), 0);
    EXPECT_EQ(cards("searchFriends"), 0);
}

TEST_F(FriendsTest, OneAsksAnotherByHisNumberAndIntoHisGuild) {
    enter();
    openFriends();
    press("IconQuickMakeFriend");
    auto number = screen->find<stage::TextInput>("compoQuickMakeFriend/txtInput");
    number->setText("1003");
    number->focus();
    for (int i = 0; i < 2; ++i) screen->pressKey("Return"); // out of impatience
    until([&] { return portal.accountsNow()[2].requests.contains(1001); });
    until([&] { return shows("_compoNotify"); });
    settle();
    EXPECT_EQ(std::ranges::count(portal.calls(), "AddUserToFriendlist"), 1);
    back();
    back();
    EXPECT_FALSE(shows("compoQuickMakeFriend"));

    root->account().loginInfo->associationId = 7;
    root->account().loginInfo->associationName = "Sen Vàng";
    click(card("listFriends", 0));
    until([&] { return shows("popupUserInfo/btnInviteAss"); });
    advance(1s);
    press("popupUserInfo/btnInviteAss");
    until([&] { return !portal.lettersNow().empty(); });
    EXPECT_EQ(portal.lettersNow()[0].to, "2004"); // Dũng, the first by name
    EXPECT_NE(portal.lettersNow()[0].text.find("Sen Vàng"), std::string::npos);
}

// The text has a mark that would end it.
TEST_F(FriendsTest, APhoneInvitesByMailMessageAndNetwork) {
    club::Phone phone;
    phone.app->isPresent = false;
    phone.facebook->token = "token";
    enter();
    openFriends();
    root->account().loginInfo->email = "an&binh";
    press("IconInviteFriends");
    until([&] { return shows("inviteFriends/btnMoiBanQuaSMS"); });
    until([&] { return !text("inviteFriends/lbFriends").empty(); });
    EXPECT_EQ(text("inviteFriends/lbFriends"), "Bạn bè của bạn: chọn một người để xem thông tin");
    press("btnMoiBanQuaEmail");
    std::string mail = phone.asked.back();
    EXPECT_EQ(mail.rfind("open mailto:?subject=", 0), 0u) << mail;
    EXPECT_NE(mail.find("an%26binh"), std::string::npos) << mail;
    EXPECT_EQ(std::ranges::count(mail, '&'), 1) << mail;
    press("btnMoiBanQuaSMS");
    EXPECT_EQ(phone.asked.back().rfind("open sms:?body=", 0), 0u) << phone.asked.back();
    press("btnMoiBanQuaFacebook");
    until([&] { return phone.asked.back().find("facebook.invite") == 0; });
    back(); // back to the friends, then away
    EXPECT_TRUE(shows("listFriends"));
    back();
    advance(1s);
    EXPECT_FALSE(shows("screenFriends"));
}

TEST_F(FriendsTest, AMessageIsReadAndItsBadgeGoes) {
    enter();
    until([&] { return shows("mailbox/unread"); });
    press("mailbox");
    advance(1s);
    until([&] {
        auto rows = screen->find<stage::Sprite>("compoThongBao/list/cards");
        return rows && rows->count() == 3;
    });
    EXPECT_FALSE(shows("mailbox/unread"));
}

TEST_F(FriendsTest, ALetterOfWhichOnlyTheTextComesStillSaysWhoWroteIt) {
    const std::string id = "64f0c2a1";
    portal.serve("messages", [id](auto&) {
        return club::Portal::row(
            {{"id", id}, {"n", "Khôi"}, {"t", "Chào\r\nbạn"}, {"cdate", "05032024210730"}, {"isread", 0}});
    });
    portal.serve("message", [id](const club::Portal::Call& call) {
        return call["messid"] == id ? club::Portal::row({{"id", id}, {"t", "Tối nay nhé"}})
                                    : club::Portal::refusal("Không có tin nhắn này");
    });
    enter();
    press("mailbox");
    advance(1s);
    until([&] { return shows("compoThongBao/btnDetailMessage"); });
    click(screen->find("compoThongBao/btnDetailMessage"));
    until([&] { return shows("backInfo_btn"); });
    EXPECT_EQ(text("detail/lbTitle"), "Chào bạn");
    EXPECT_EQ(text("detail/lbUserName"), "Khôi");
    EXPECT_EQ(text("detail/lbTime"), "05/03/2024 21:07:30");
}

// A club may still list him, with nothing to say of him.
TEST_F(FriendsTest, WhoseAccountIsGoneHidesNoOtherFriend) {
    portal.serve("getListFriend", [](auto&) {
        net::Json answer = club::Portal::row(nullptr);
        answer["data"].push_back({{"uid", 999}, {"nickname", nullptr}, {"avatar", nullptr}});
        answer["data"].push_back({{"uid", 2004}, {"nickname", "Dũng"}, {"status", "online"}});
        return answer;
    });
    enter();
    openFriends();
    EXPECT_TRUE(shows("listFriends/Dũng"));
    EXPECT_EQ(cards("listFriends"), 2);
}

TEST_F(FriendsTest, AClubThatRefusesEmptyListsHasNothingToTell) {
    for (auto api : {"getListFriend", "getlistaddfriendmessage", "messages"})
        portal.serve(api, [](auto&) { return club::Portal::refusal(""); });
    for (auto& account : portal.accounts) account.friends = {999}; // whose account is gone
    enter();
    press("BtnFriends");
    advance(1s);
    until([&] { return shows("listFriends/introduceMakeFriends"); });
    press("IconListRequest");
    until([&] { return shows("_compoNotify"); });
    EXPECT_EQ(text("txt_Notify"), root->text("msgEmptyFriend"));
    back();
    back();
    press("mailbox");
    advance(1s);
    until([&] { return shows("compoThongBao/note"); });
    EXPECT_EQ(text("compoThongBao/note/text"), "Bạn chưa có tin nhắn nào");
    EXPECT_FALSE(shows("compoThongBao/btnTryAgain"));
}

TEST(WrittenAtTest, TellsTheAgeForHalfADayAndThenTheDate) {
    std::tm noon{
        .tm_sec = 30, .tm_min = 7, .tm_hour = 21, .tm_mday = 5, .tm_mon = 2, .tm_year = 124, .tm_isdst = -1};
    std::time_t written = std::mktime(&noon);
    struct {
        int later;
        const char* text;
    } cases[] = {{25 * 60, "25 min"},
                 {59 * 60 + 45, "60 min"},
                 {100 * 60, "1 h 40 min"},
                 {12 * 3600 - 60, "11 h 59 min"},
                 {12 * 3600, "05/03/2024 21:07:30"},
                 {-13 * 3600, "05/03/2024 21:07:30"}};
    for (auto& each : cases)
        EXPECT_EQ(menu::WrittenAt::age("05032024210730", written + each.later, "{0} h {1} min", "{0} min"),
                  each.text);
    EXPECT_EQ(menu::WrittenAt::age("yesterday", written, "", ""), "");
}

} // namespace
