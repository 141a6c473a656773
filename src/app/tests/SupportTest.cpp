#include "Start.h"
#include "account/PickImageHelper.h"
#include "club/Phone.h"
#include "kit/Frames.h"
#include "stage/Photo.h"
#include <filesystem>
#include <future>
#include <nlohmann/json.hpp>

namespace {

// Help and the club's pages, on a phone whose pages load when the test says so.
class SupportTest : public StartTest {
protected:
    SupportTest() { phone.app->isPresent = false; }

    void tap(const char* name) {
        ASSERT_TRUE(shows(name)) << name;
        auto box = screen->find(name)->ownBounds();
        auto place = screen->find(name)->toStage({box.x + box.width / 2, box.y + box.height / 2});
        screen->pressPointer(place);
        screen->releasePointer(place);
        advance(1s);
    }
    void go(const std::string& address) {
        device::WebView::Navigation navigation{address};
        page().onNavigate(navigation);
        EXPECT_TRUE(navigation.isCancelled);
    }
    club::Phone::WebView& page() { return *phone.webViews.at(0); }
    long count(const std::string& what) { return std::ranges::count(phone.asked, what); }

    club::Phone phone;
};

TEST_F(SupportTest, WhoeverIsntSignedInFindsNumbersAndGuides) {
    shell::InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    until([&] { return shows("loginScreen/QuickPlayPanel"); });
    advance(1s);
    tap("btnLogin");
    tap("hotlineAndFeedbackIcon");
    EXPECT_FALSE(shows("changePassIcon"));
    tap("hotlineIcon");
    EXPECT_EQ(text("hotLineScreen/lbText"), "0900.000.123");
    tap("hotLineScreen/number");
    EXPECT_EQ(count("open tel:0900000123"), 1);
    EXPECT_FALSE(shows("hotLineScreen"));

    tap("hotlineAndFeedbackIcon");
    tap("guideIcon");
    until([&] { return shows("guideScreen/GameItemMC"); });
    EXPECT_FALSE(shows("popUpHotLineFeedBack"));
    EXPECT_EQ(page().loaded, portal.web.address("/guide/tienlen"));
    page().onLoad();
    EXPECT_EQ(phone.asked.back(), "web.show");
    advance(1s);
    EXPECT_LT(framesIn(10s), 60); // the form below rests
    screen->pressKey("Escape");
    advance(1s);
    EXPECT_FALSE(shows("guideScreen"));
}

TEST_F(SupportTest, AClubWithoutGuidesSaysSo) {
    portal.serveStrangers("guidegame", [](auto&) {
        return base::Json{{"status", 1}, {"data", base::Json::array()}};
    });
    enter();
    tap("btn_setting2");
    tap("guideIcon");
    until([&] { return shows("guideScreen/note/text"); });
    EXPECT_EQ(text("guideScreen/note/text"), "Chưa có hướng dẫn nào");
}

TEST_F(SupportTest, ALetterToTheClubStaysUntilItIsTaken) {
    enter();
    tap("btn_setting2");
    tap("feedbackIcon");
    auto write = [&](const char* title, const char* content) {
        screen->find<stage::TextInput>("txbTitle")->setText(title);
        screen->find<stage::TextInput>("txbContent")->setText(content);
        press("feedBackScreen/btnSend");
        until([&] { return shows("_compoNotify"); });
        std::string told = text("txt_Notify");
        advance(500ms);
        screen->pressKey("Escape");
        advance(1s);
        return told;
    };
    EXPECT_EQ(write("", "Bàn chơi rất đẹp"), "Chưa nhập tiêu đề");
    EXPECT_EQ(write("Góp ý", ""), "Chưa nhập nội dung");
    EXPECT_EQ(write("Góp ý", "mười ký tự"), "Nội dung phải hơn 10 ký tự");
    EXPECT_TRUE(portal.lettersNow().empty());
    EXPECT_EQ(write("Góp ý", "Xem https://club.example"), "Thư không được có đường dẫn");
    EXPECT_TRUE(shows("feedBackScreen"));
    EXPECT_EQ(screen->find<stage::TextInput>("txbContent")->text(), "Xem https://club.example");
    write("Góp ý", "Bàn chơi & ghế đẹp");
    ASSERT_EQ(portal.lettersNow().size(), 1u);
    EXPECT_EQ(portal.lettersNow()[0].text, "Góp ý: Bàn chơi & ghế đẹp");
    EXPECT_FALSE(shows("feedBackScreen"));
}

TEST_F(SupportTest, TheNextPlayerDoesntReadWhatTheOneBeforeWrote) {
    enter();
    auto open = [this] {
        tap("btn_setting2");
        tap("feedbackIcon");
        return screen->find<stage::TextInput>("txbContent");
    };
    open()->setText("Bàn chơi rất đẹp");
    screen->pressKey("Escape");
    advance(1s);
    EXPECT_EQ(open()->text(), "Bàn chơi rất đẹp"); // he may go on
    root->logOut();
    advance(1s);
    signIn("binh");
    EXPECT_EQ(open()->text(), "");
}

TEST_F(SupportTest, TheEventPageGreetsThePlayerAndStartsAGame) {
    portal.greets = true;
    enter();
    until([&] { return shows("_popupEvent"); });
    advance(1s);
    EXPECT_EQ(page().loaded, portal.web.address("/event"));
    page().onLoad();
    go("triggercode:goToStore,market%3A%2F%2Fdetails,https%3A%2F%2Fclub.example%2Fapp");
    EXPECT_EQ(phone.asked.back(), "open market://details");
    // It neither writes messages nor dials.
    auto asked = phone.asked.size();
    for (auto address : {"sms:8798?body=XU", "tel:1900", "SMS%3A8798", "mailto:a@club.example"})
        go(std::string("triggercode:goToStore,") + address + "," + address);
    EXPECT_EQ(phone.asked.size(), asked);
    EXPECT_TRUE(shows("_popupEvent"));
    go("triggercode:loadGame,40,more");
    until([&] { return shows("gameLoader/lobbyScreen"); });
    advance(1s);
    EXPECT_FALSE(shows("_popupEvent"));
}

TEST_F(SupportTest, WhatCostsMoneyOpensWithTheCountry) {
    portal.checkCountry("VN");
    enter();
    auto isOpen = [&] { return !root->features().ArrayGameKhac.empty(); };
    until(isOpen); // as soon as it is known where he is
    root->loadGame(40);
    until([&] { return shows("gameLoader/lobbyScreen"); });
    advance(1s);
    auto configurations = std::ranges::count(portal.calls(), "config");
    screen->pressKey("Escape");
    advance(1s);
    until([&] { return std::ranges::count(portal.calls(), "config") > configurations; });
    settle();
    EXPECT_TRUE(isOpen());
}

// A device without a card counts as one with a card from there.
TEST_F(SupportTest, WhereTheCardIsEnoughNobodyWaitsForTheCountrysPage) {
    portal.web.put("/global/config/apiconfig_online.txt",
                   {R"({"APIWebServicePath": ")" + portal.web.address("/mobile/api") +
                    R"(", "APIServiceTemplate": {"CONFIG": "config"}, "IsOpenNapGold": true,
                        "IsActiveCheckLocation": true, "LinkCheckLocation": ")" +
                    portal.web.address("/gone") + R"("})"});
    startAtPortal();
    until([&] { return root->features().isOpenNapGold; });
}

TEST_F(SupportTest, APageWhoseAddressComesTooLateStaysAway) {
    std::promise<void> givenUp;
    portal.serve("getlinkbytype", [this, hasGivenUp = givenUp.get_future().share()](auto& call) {
        if (call["type"] != "Lucky") return club::Portal::refusal("");
        hasGivenUp.wait();
        return club::Portal::row({{"type", "Lucky"}, {"url", portal.web.address("/lucky")}});
    });
    enter();
    root->loadGame(1000);
    EXPECT_TRUE(root->isLoading);
    advance(31s);
    EXPECT_TRUE(shows("_compoNotify"));
    givenUp.set_value();
    settle();
    advance(1s);
    EXPECT_FALSE(shows("gameWebScreen"));
}

TEST_F(SupportTest, WhoeverLeavesAnArticleWhileItLoadsChoosesTheNextOne) {
    enter();
    tap("BtnEventMenu");
    until([&] { return shows("compoThongBao/btnDetailMessage"); });
    press("compoThongBao/btnDetailMessage");
    auto inbox = screen->find<ui::Popup>("compoThongBao");
    EXPECT_TRUE(inbox->isLoading);
    back();
    EXPECT_TRUE(shows("compoThongBao/btnDetailMessage"));
    EXPECT_FALSE(inbox->isLoading);
}

TEST_F(SupportTest, APageAsksForAPicture) {
    enter();
    phone.pictures->chosen = "tests/programs/club/pictures/first-coins.jpg";
    root->openLink("DoiQua");
    until([&] { return shows("CompoChangeGift"); });
    advance(1s);
    page().onLoad();
    go("triggercode:UploadImage,3,x");
    advance(50ms);
    EXPECT_EQ(phone.asked.back(), "web.hide"); // its picture stands below the question
    tap("btnBrowseImage");
    auto told = testing::Contains(testing::StartsWith("web.load javascript:UploadImage(0,\"http"));
    until([&] { return testing::Value(phone.asked, told); }); // and may show again by then

    go("triggercode:UploadImage,3,x");
    press("CompoChangeGift/btnCloseX");
    advance(1s);
    root->openLink("DoiQua");
    until([&] { return shows("CompoChangeGift"); });
    EXPECT_FALSE(shows("btnBrowseImage"));
}

TEST_F(SupportTest, APageIsCalledLikeTheIconThatOpensIt) {
    enter();
    for (auto [key, title] : {std::pair{"DoiQua", "Đổi thưởng"}, {"GoldFree", "Xu miễn phí"}}) {
        root->openLink(key);
        until([&] { return shows("CompoChangeGift"); });
        advance(1s);
        std::string titles;
        for (auto& each : screen->find<ui::Popup>("CompoChangeGift")->header->children())
            if (auto text = dynamic_cast<stage::Text*>(each.get())) titles += text->text();
        EXPECT_EQ(titles, title);
        back();
    }
}

TEST_F(SupportTest, APhotoBecomesThePlayersPicture) {
    enter();
    root->showMyProfile();
    advance(1s);
    auto page = screen->find<ui::Popup>("compoMyProfile");
    until([&] { return !page->isLoading; });
    std::string file = home + "/IMG_1.JPG";
    std::filesystem::copy_file("tests/programs/club/pictures/first-coins.jpg", file);
    phone.pictures->chosen = file;
    tap("compoMyProfile/avatarPanel");
    auto& path = root->account().loginInfo->avatarPath;
    until([&] { return path.starts_with("avatars/A_"); });
    EXPECT_EQ(shell::InfoStoredOnClientManager::getInfoLoginByEmailAndPass()->avatarPath, path);

    phone.pictures->chosen = "tests/roads/walk";
    tap("compoMyProfile/avatarPanel");
    until([&] { return shows("_compoNotify"); });
    EXPECT_TRUE(text("txt_Notify").starts_with("Hình chọn làm avatar"));
}

TEST_F(SupportTest, ANewPictureShowsAlsoAtTheAddressOfTheOldOne) {
    portal.serve("upavatar", [&](const club::Portal::Call&) {
        return club::Portal::row({{"avatarpath", "avatars/1001.jpg"}});
    });
    const std::string photo = "tests/programs/club/pictures/first-coins.jpg";
    portal.web.put("/images/avatars/1001.jpg", {device::readFile(photo).value(), 200, "image/jpeg"});
    enter();
    root->showMyProfile();
    advance(1s);
    until([&] { return !screen->find<ui::Popup>("compoMyProfile")->isLoading; });
    auto fetched = [&] {
        return std::ranges::count(portal.web.asked(), "/images/avatars/1001.jpg", &club::Asked::path);
    };
    phone.pictures->chosen = photo;
    for (int times : {1, 2, 3}) {
        tap("compoMyProfile/avatarPanel");
        until([&] { return fetched() == times; });
        settle();
    }
}

TEST(PictureTest, IsMadeSmallAndStandsUpright) {
    auto noise = [](int width, int height) {
        stage::Pixels picture(width, height);
        for (std::size_t i = 0; i < picture.data.size(); ++i)
            picture.data[i] = static_cast<std::uint8_t>(i % 4 == 3 ? 255 : (i * 2654435761u) >> 24);
        return picture;
    };
    auto sizeOf = [](const std::string& file) {
        auto pixels = stage::Pixels::decode(file.data(), file.size());
        return std::to_string(pixels.width) + "x" + std::to_string(pixels.height);
    };
    constexpr int limit = 307200;
    std::string large = stage::photo::jpeg(noise(2000, 1500), 95),
                small = stage::photo::jpeg(noise(100, 60), 95),
                wide = stage::photo::jpeg(noise(4800, 300), 95); // wider than any picture of the program
    EXPECT_EQ(sizeOf(account::shrunk(large, limit)), "186x140");
    EXPECT_EQ(sizeOf(account::shrunk(wide, limit)), "2240x140");
    EXPECT_EQ(sizeOf(account::shrunk(small, limit)), "100x60");
    EXPECT_EQ(account::shrunk(large, 1000), "");
    EXPECT_EQ(account::shrunk("GIF89a" + small, limit), "");
    // The note that the camera was held upright.
    std::string note("\xFF\xE1\0\x22"
                     "Exif\0\0"
                     "MM\0*\0\0\0\x08"
                     "\0\x01"
                     "\x01\x12\0\x03\0\0\0\x01\0\x06\0\0"
                     "\0\0\0\0",
                     36);
    EXPECT_EQ(sizeOf(account::shrunk(small.substr(0, 2) + note + small.substr(2), limit)), "60x100");
}

} // namespace
