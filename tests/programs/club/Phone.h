#pragma once
#include "device/Device.h"
#include "device/mobile/Mobile.h"

namespace club {

// A phone for tests. While it lives, the program runs on it: everything that it asks of the phone is noted in
// `asked`, a line each, as "ads.load 3 unit". What the phone answers is set beforehand in the fields of its
// services; their events are raised by calling them: phone.ads->onClose(device::Ads::rewarded).
class Phone {
public:
    explicit Phone(device::Kind::System system = device::Kind::android);
    ~Phone();
    Phone(const Phone&) = delete;
    Phone& operator=(const Phone&) = delete;

    using Text = std::string;

    // From now on its services answer by themselves, like a phone whose owner agrees to everything: for
    // looking at the program.
    void answerAlone();

    struct AppServices : device::AppServices {
        explicit AppServices(Phone& phone) : phone(phone) {}
        void start(base::Call<bool> done) override;
        void startAnalytics() override;
        void logEvent(const Text& event, const std::map<Text, Text>& values) override;
        void startCrashReports() override;
        void logStep(const Text& name, const Text& value) override;
        void fetchConfig(std::chrono::seconds oldest, base::Call<bool> done) override;
        void activateConfig() override;
        void startMessaging() override;

        Phone& phone;
        bool isPresent = true;
        base::Call<bool> fetched; // call it to end the fetch
    };

    struct Ads : device::Ads {
        explicit Ads(Phone& phone) : phone(phone) {}
        void start(const Text& app) override;
        void load(Kind kind, const Text& unit) override;
        bool isReady(Kind kind) override;
        void show(Kind kind) override;
        void dispose(Kind kind) override;

        Phone& phone;
        std::set<Kind> ready;
    };

    struct Billing : device::Billing {
        explicit Billing(Phone& phone) : phone(phone) {}
        void start(const Text& key, const std::vector<Text>& products, base::Call<bool> done) override;
        void pay(const Text& product, const Text& transaction, base::Call<const Payment&> done) override;
        void consume(const Text& product) override;
        void clearCache() override;

        Phone& phone;
        bool isPresent = true;
        base::Call<const Payment&> paid; // call it to end the payment
        // What the player does when he is asked by himself. Who leaves has paid, and ends the program; who
        // owns the product already can't pay; who thinks does what he decides on later.
        enum Player { pays, cancels, leaves, owns, thinks } player = pays;
        void decide(Player how);

    private:
        void answer(const Text& product, const Text& transaction, base::Call<const Payment&> done);
        base::Call<> decided;
    };

    struct Notifications : device::Notifications {
        explicit Notifications(Phone& phone) : phone(phone) {}
        void start() override;
        void addChannel(const Text& id, const Text& name, const Text& description) override;
        int schedule(const device::Notification& notification) override;
        void cancel(int id) override;

        Phone& phone;
        std::map<int, device::Notification> scheduled;
    };

    struct PicturePicker : device::PicturePicker {
        explicit PicturePicker(Phone& phone) : phone(phone) {}
        bool isSupported() override { return isPresent; }
        Permission permission() override { return permitted; }
        void askPermission(base::Call<Permission> done) override;
        void openSettings() override;
        void choose(const Text& title, base::Call<const Text&> done) override;

        Phone& phone;
        bool isPresent = true;
        Permission permitted = granted;
        Permission answer = granted; // of the player, when asked
        Text chosen;                 // the file's path; empty: the player gives up
    };

    struct Facebook : device::Facebook {
        explicit Facebook(Phone& phone) : phone(phone) {}
        void start(const Text& app) override;
        void signIn(const std::vector<Text>& permissions, base::Call<const Text&> done) override;
        void signOut() override;
        void ask(const Text& path, const Text& method, const Text& form,
                 base::Call<const Text&> done) override;
        void inviteFriends(const Text& text, base::Call<> done) override;

        Phone& phone;
        Text token;  // empty: the player cancels
        Text answer; // to each question
    };

    struct GoogleSignIn : device::GoogleSignIn {
        explicit GoogleSignIn(Phone& phone) : phone(phone) {}
        void start(const Text& android, const Text& ios) override;
        bool hasPermission() override { return permitted; }
        void askPermission(base::Call<bool> done) override;
        void signIn() override;
        bool isSignedIn() override { return signedIn; }
        void signOut() override;

        Phone& phone;
        bool permitted = true, signedIn = false;
        Account account; // without an email the sign-in fails
    };

    // Its pages load when the test calls onLoad.
    struct WebView : device::WebView {
        explicit WebView(Phone& phone) : phone(phone) {}
        void place(const Area& area) override;
        void setVisible(bool visible) override;
        void load(const Text& address) override;
        Text address() override { return loaded; }
        Text picture() override { return shot; }

        Phone& phone;
        Text loaded;
        Text shot; // what it looks like, as a PNG
    };

    std::vector<Text> asked;
    std::shared_ptr<AppServices> app = std::make_shared<AppServices>(*this);
    std::shared_ptr<Ads> ads = std::make_shared<Ads>(*this);
    std::shared_ptr<Billing> billing = std::make_shared<Billing>(*this);
    std::shared_ptr<Notifications> notifications = std::make_shared<Notifications>(*this);
    std::shared_ptr<PicturePicker> pictures = std::make_shared<PicturePicker>(*this);
    std::shared_ptr<Facebook> facebook = std::make_shared<Facebook>(*this);
    std::shared_ptr<GoogleSignIn> google = std::make_shared<GoogleSignIn>(*this);
    std::vector<std::shared_ptr<WebView>> webViews; // each that was made
    std::optional<Text> simCountry = "vn", simOperator = "VIETTEL";
    Text deviceId = "phone";
    int alertAnswer = 0; // the place of the button that the player taps

private:
    bool isAlone = false;
    template <class... Parts> void note(const Text& what, const Parts&... parts) {
        Text line = what;
        ((line += " " + written(parts)), ...);
        asked.push_back(line);
    }
    static Text written(const Text& text) { return text; }
    static Text written(int number) { return std::to_string(number); }
    static Text written(const std::vector<Text>& list);

    device::Kind before = device::kind();
};

} // namespace club
