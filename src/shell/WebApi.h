#pragma once
#include "base/Json.h"
#include "device/Http.h"
#include "shell/WebServiceControler.h"
#include <deque>

namespace shell {

// What the requests need to know of the signed-in player and the device.
class ApiUser {
public:
    virtual ~ApiUser() = default;
    struct Device {
        std::string DeviceInfo, version, did, token, packagename;
        int platform = 0; // 0 desktop, 2 Android, 3 iOS
    };
    virtual Device getDeviceInfo() const = 0;
    virtual std::string languageID() const = 0;
    virtual std::string getUserLoginID() const = 0; // empty when nobody is signed in
    virtual bool checkIsUserLocal() const = 0;      // the account for playing offline asks nothing
    // The request that renews the token; nothing when it can't be renewed.
    virtual std::optional<ApiRequest> getInfoReToken() = 0;
    // Its answer, with the new token unless it is a refusal. There may be another request to try then.
    virtual std::optional<ApiRequest> takeRenewal(const std::string& token, const base::Json& answer) = 0;
};

// One request on its way.
struct WebCall {
    std::string endpoint, purchaseToken, signedWith;
    ApiRequest request;
    bool isFilled = false, isAppendUID = true;
    WebServiceControler::Complete onComplete;
    WebServiceControler::Error onError;
    int number = 0;       // in the order in which they were made
    bool renewed = false; // has had its one renewal
    bool over = false;
    device::Http::Handle http;
};

// The traffic with the web API. While a token is renewed, requests wait; then they go out in the order in
// which they were made, each when the one before has ended.
class WebApi : public base::Tied {
public:
    explicit WebApi(ApiUser& user);
    ~WebApi();
    static WebApi& current();

    using Call = std::shared_ptr<WebCall>;
    void add(const Call& call);
    void cancel(const Call& call);
    // The player has signed out: what was asked for him ends without an answer, and no token is renewed.
    void forgetPlayer();
    // Has the player signed in with what the device knows of him, unless that is under way. `onEnd`: it has
    // ended, well or not.
    void reNewToken(const std::string& endpoint, base::Call<> onEnd = {});

private:
    void send(const Call& call);
    void take(const Call& call, const device::HttpAnswer& answer);
    void fail(const Call& call, const std::string& error);
    void end(const Call& call);
    void wait(const Call& call);
    void next();
    void renewBy(const ApiRequest& request, const std::string& endpoint);
    void onReNewTokenComplete(const device::HttpAnswer& answer, const std::string& endpoint);
    device::HttpRequest post(const std::string& endpoint, const std::string& form) const;
    std::string form(const ApiRequest& request, bool isFilled, bool isAppendUID, bool isSigned) const;

    ApiUser& user;
    std::vector<Call> sent;
    std::deque<Call> waiting;
    Call turn; // the one of those who waited that is out now
    int made = 0;
    device::Http::Handle renewal;
    bool isRenew = false;
    std::vector<base::Call<>> onRenewed;
};

} // namespace shell
