#include "device/Files.h"
#include "club/WebServer.h"
#include "device/ConnectionWatch.h"
#include "device/Downloads.h"
#include "device/Store.h"
#include "kit/Kit.h"
#include <arpa/inet.h>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <future>
#include <ifaddrs.h>
#include <linux/capability.h>
#include <net/if.h>
#include <sys/file.h>
#include <sys/syscall.h>

using namespace device;
using testing::ElementsAre;

namespace {

class FilesTest : public LoopTest {
protected:
    std::string home = testing::TempDir() + "club-files";
    FilesTest() {
        device::waitForDisk(); // from the test before
        std::filesystem::remove_all(home);
        setHome(home);
        Store::reopen();
    }
    ~FilesTest() override {
        device::waitForDisk();
        std::filesystem::remove_all(home); // what root leaves nobody else can remove
        setHome("");
    }
    bool write(const std::string& path, const std::string& bytes) {
        std::optional<bool> isWritten;
        writeFile(path, bytes, [&](bool is) { isWritten = is; });
        until([&] { return isWritten.has_value(); });
        return isWritten == true;
    }
};

TEST_F(FilesTest, StoresOutliveTheProgramAndBelongToTheirOwner) {
    Store store("lang");
    store.set("language", "vi");
    store.set(Json{{"list", {1, 2}}, {"gone", 5}});
    store.set("gone", nullptr);
    Store::reopen();
    Store again("lang");
    EXPECT_EQ(again.get("language"), "vi");
    EXPECT_EQ(again.get("list"), Json({1, 2}));
    EXPECT_TRUE(again.get("gone").is_null());
    auto rights = std::filesystem::status(dataFolder() + "/lang.json").permissions();
    EXPECT_EQ(rights & std::filesystem::perms::all, std::filesystem::perms(0600));

    std::ofstream(dataFolder() + "/lang.json") << "{broken";
    Store::reopen();
    EXPECT_TRUE(Store("lang").get("language").is_null());
}

TEST_F(FilesTest, AWindowLeavesWhatAnotherHasChanged) {
    Store login("login");
    login.set(Json{{"pass", "secret"}, {"coin", 1}});
    write(dataFolder() + "/login.json", "{}"); // the other one signs out
    login.set("coin", 2);
    login.setBeside("pass", Json{{"token", "t"}});
    EXPECT_EQ(login.get("token"), "t");
    Store::reopen();
    EXPECT_TRUE(Store("login").get("pass").is_null());
    EXPECT_EQ(Store("login").get("coin"), 2);
    EXPECT_TRUE(Store("login").get("token").is_null());
}

TEST_F(FilesTest, WhatAKilledProgramLeftGoesButNotWhatIsBeingWritten) {
    std::string left = cacheFolder() + "/vi/a.png.unfinished-aaaaaa", written = dataFolder() + "/a.json",
                aside = written + ".unfinished-bbbbbb";
    write(cacheFolder() + "/vi/b.png", "whole");
    write(written, "old");
    std::ofstream(left) << "half";
    int other = open(dataFolder().c_str(), O_RDONLY);
    flock(other, LOCK_EX);
    std::ofstream(aside) << "new";
    removeUnfinished();
    std::filesystem::rename(aside, written);
    close(other);
    waitForDisk();
    EXPECT_FALSE(fileExists(left));
    EXPECT_EQ(readFile(cacheFolder() + "/vi/b.png"), "whole");
    EXPECT_EQ(readFile(written), "new");
}

TEST_F(FilesTest, WhatIsWrittenLastCounts) {
    for (int i = 0; i < 20; ++i) writeFile(home + "/a", std::to_string(i));
    waitForDisk();
    EXPECT_EQ(readFile(home + "/a"), "19");
}

TEST_F(FilesTest, RefusesWhatIsTooLong) {
    EXPECT_TRUE(write(home + "/a/b", "12345"));
    EXPECT_EQ(readFile(home + "/a/b"), "12345");
    EXPECT_EQ(readFile(home + "/a/b", 4), std::nullopt);
    EXPECT_FALSE(write("/proc/nothing", "x"));

    // What can't be put in place leaves nothing behind.
    EXPECT_FALSE(write(home + "/a", "x"));
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(home), {}), 1);
}

TEST_F(FilesTest, AFolderThatAnotherUserHasClosedIsPassedOver) {
    for (auto name : {"/a/1", "/closed/2", "/z/3"}) ASSERT_TRUE(write(home + name, ""));
    std::filesystem::permissions(home + "/closed", std::filesystem::perms::none);
    // Root may read all, unless he gives that up.
    __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct rights[2], fewer[2];
    syscall(SYS_capget, &header, rights);
    std::ranges::copy(rights, fewer);
    fewer[0].effective &= ~(1u << CAP_DAC_OVERRIDE | 1u << CAP_DAC_READ_SEARCH);
    syscall(SYS_capset, &header, fewer);
    EXPECT_THAT(filesBelow(home), testing::UnorderedElementsAre(home + "/a/1", home + "/z/3"));
    syscall(SYS_capset, &header, rights);
    std::filesystem::permissions(home + "/closed", std::filesystem::perms::owner_all);
}

class DownloadsTest : public LoopTest {
protected:
    club::WebServer server;
    Http http;
    Downloads downloads;
    std::vector<std::string> heard;
};

TEST_F(DownloadsTest, ReportsEachFileEachFailureAndTheEnd) {
    server.put("/a", club::Answer{"A"});
    server.put("/c", club::Answer{"C"});
    double progress = 0;
    downloads.onItem = [&](const Downloads::Item& item) {
        heard.push_back(item.bytes + item.values.at("group"));
    };
    downloads.onProgress = [&](double share) { progress = share; };
    downloads.onEnd = [&] { heard.push_back("end"); };
    downloads.onError = [&](const Downloads::Item& item, const HttpAnswer& answer) {
        heard.push_back(item.name + std::to_string(answer.status));
        server.put("/b", club::Answer{"B"});
        Downloads::Item again = item;
        downloads.remove(item.name);
        downloads.append(again);
    };
    for (std::string name : {"a", "b", "c"}) {
        downloads.append({.name = name, .address = server.address("/" + name), .values = {{"group", "1"}}});
    }
    downloads.start();
    until([&] { return heard.size() == 2; });
    until([&] { return !loop.isPending(); }); // what was under way has come, and waits
    EXPECT_THAT(heard, ElementsAre("A1", "b404"));
    downloads.resume();
    until([&] { return heard.size() == 5; });
    EXPECT_THAT(heard, ElementsAre("A1", "b404", "C1", "B1", "end"));
    EXPECT_EQ(progress, 1);
}

TEST_F(DownloadsTest, FetchesSixSideBySideAndTellsOfThemInOrder) {
    std::promise<void> first;
    server.put("/0", [isThere = first.get_future().share()](const club::Asked&) {
        isThere.wait();
        return club::Answer{"0"};
    });
    downloads.onItem = [&](const Downloads::Item& item) { heard.push_back(item.bytes); };
    for (std::string name : {"0", "1", "2", "3", "4", "5", "6"}) {
        if (name != "0") server.put("/" + name, club::Answer{name});
        downloads.append({.name = name, .address = server.address("/" + name)});
    }
    double share = 0;
    downloads.onProgress = [&](double now) { share = now; };
    downloads.start();
    until([&] { return share > 4.9 / 7 && server.asked().size() >= 6; });
    EXPECT_EQ(server.asked().size(), 6u);
    EXPECT_TRUE(heard.empty());
    first.set_value();
    until([&] { return heard.size() == 7; });
    EXPECT_THAT(heard, ElementsAre("0", "1", "2", "3", "4", "5", "6"));
}

TEST_F(DownloadsTest, MayBeThrownAwayByWhatItTells) {
    server.put("/a", club::Answer{std::string(100000, 'a')});
    std::unique_ptr<Downloads> own;
    auto start = [&] {
        own->append({.name = "a", .address = server.address("/a")});
        own->start();
        until([&] { return !own; });
    };
    own = std::make_unique<Downloads>();
    own->onProgress = [&] { own = nullptr; };
    start();
    own = std::make_unique<Downloads>();
    own->onItem = [&] { own = nullptr; };
    start();
    EXPECT_FALSE(loop.isPending());
}

TEST_F(LoopTest, TellsWhenTheNetworkGoesAndComesBack) {
    std::vector<bool> heard;
    setConnected(true);
    ConnectionWatch watch([&](bool connected) { heard.push_back(connected); });
    for (bool connected : {true, false, false, true}) {
        setConnected(connected);
        advance(5s);
    }
    setConnected({});
    EXPECT_THAT(heard, ElementsAre(false, true));
}

TEST(DeviceTest, OnlyAnAddressBeyondTheNeighboursIsANetwork) {
    constexpr unsigned up = IFF_UP | IFF_RUNNING;
    struct {
        unsigned flags;
        const char* address;
        bool isNetwork;
    } cases[] = {{up, "192.168.1.7", true},        {up, "2001:db8::7", true},
                 {IFF_UP, "192.168.1.7", false},   {up, "169.254.3.4", false},
                 {up, "fe80::1", false},           {up | IFF_LOOPBACK, "127.0.0.1", false},
                 {up | IFF_LOOPBACK, "::1", false}};
    for (auto& [flags, text, isNetwork] : cases) {
        sockaddr_storage place{};
        auto& four = reinterpret_cast<sockaddr_in&>(place);
        auto& six = reinterpret_cast<sockaddr_in6&>(place);
        place.ss_family = std::strchr(text, ':') ? AF_INET6 : AF_INET;
        bool isSix = place.ss_family == AF_INET6;
        ASSERT_EQ(
            inet_pton(place.ss_family, text, isSix ? static_cast<void*>(&six.sin6_addr) : &four.sin_addr), 1);
        ifaddrs card{}, silent{};
        card.ifa_flags = silent.ifa_flags = flags;
        card.ifa_addr = reinterpret_cast<sockaddr*>(&place);
        silent.ifa_next = &card; // a card may have no address at all
        EXPECT_EQ(leadsOut(&silent), isNetwork) << text;
    }
    EXPECT_FALSE(leadsOut(nullptr));
}

TEST(DeviceTest, NamesLanguagesAndOpensOnlyKnownAddresses) {
    struct {
        const char* lang;
        std::vector<std::string> wanted;
    } cases[] = {
        {"en_US.UTF-8", {"en-US"}}, {"C", {"vi-VN"}}, {"POSIX", {"vi-VN"}}, {"", {"vi-VN"}}, {"km", {"km"}}};
    unsetenv("LC_ALL");
    unsetenv("LANGUAGE");
    for (auto& each : cases) {
        setenv("LANG", each.lang, 1);
        EXPECT_EQ(languages(), each.wanted) << each.lang;
    }
    std::vector<std::string> opened;
    setOpener([&](const std::string& address) { opened.push_back(address); }, {"sms", "market"});
    for (auto address : {"https://club.example/?a=b;c", "tel:1900", "file:///etc/passwd", "fb://page/1",
                         "no address", "sms:1900", "market://details", " Www.club.example/1\n"}) {
        openAddress(address, {"fb", "market"});
    }
    setOpener({});
    EXPECT_THAT(opened, ElementsAre("https://club.example/?a=b;c", "tel:1900", "fb://page/1",
                                    "http://Www.club.example/1"));
}

} // namespace
