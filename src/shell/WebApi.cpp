#include "shell/WebApi.h"
#include "base/Json.h"
#include "base/Md5.h"
#include "base/Text.h"
#include "shell/Answer.h"
#include "shell/LanguageManager.h"
#include "ui/Format.h"
#include <nlohmann/json.hpp>

namespace shell {

namespace {

WebApi* theApi = nullptr;

using Fields = std::vector<std::pair<std::string, std::string>>;

// These go out before anybody is known: without an id, and signed without a token.
bool isAnonymous(const std::string& pattern) {
    static const char* const listParamNoNeedToken[]{"register&", "config", "quickregister&", "register_v3"};
    return std::ranges::any_of(listParamNoNeedToken, [&](auto begin) { return pattern.starts_with(begin); });
}

// The pieces of a template as fields; its first piece names the API.
Fields fieldsOf(const ApiRequest& request, bool isFilled) {
    Fields fields;
    std::string name = "apiName=";
    for (auto& piece : base::split(request.pattern, "&")) {
        auto parts = base::split(name + piece, "=");
        name.clear();
        if (parts.size() != 2) continue;
        if (!isFilled) parts[1] = ui::StringUtils::formatString(parts[1], request.values);
        fields.emplace_back(parts[0], parts[1]);
    }
    return fields;
}

} // namespace

WebApi::WebApi(ApiUser& user) : user(user) { theApi = this; }
WebApi::~WebApi() {
    for (auto& call : sent) call->http.reset(); // each holds the other
    theApi = nullptr;
}
WebApi& WebApi::current() {
    assert(theApi);
    return *theApi;
}

void WebApi::add(const Call& call) {
    if (user.checkIsUserLocal()) return;
    call->number = ++made;
    isRenew ? wait(call) : send(call);
}

void WebApi::cancel(const Call& call) {
    if (call->over) return;
    call->http.reset();
    end(call);
}

void WebApi::forgetPlayer() {
    isRenew = true; // meanwhile nothing goes out
    renewal.reset();
    onRenewed.clear();
    std::vector<Call> calls(sent);
    calls.insert(calls.end(), waiting.begin(), waiting.end());
    for (auto& call : calls) {
        if (!isAnonymous(call->request.pattern)) cancel(call);
    }
    device::Http::current().forgetCookies(); // by them the club may know him
    isRenew = false;
    next();
}

std::string WebApi::form(const ApiRequest& request, bool isFilled, bool isAppendUID, bool isSigned) const {
    auto device = user.getDeviceInfo();
    Fields fields = fieldsOf(request, isFilled);
    std::string uid = user.getUserLoginID();
    if (isAppendUID && !uid.empty() && request.pattern.find("uid=") == std::string::npos) {
        fields.insert(fields.begin() + !fields.empty(), {"uid", uid});
    }
    fields.emplace_back("version", device.version);
    fields.emplace_back("did", device.did);
    std::string values;
    for (auto& [name, value] : fields) values += value;
    fields.emplace_back("sign", base::md5(values + (isSigned ? device.token : "")));
    fields.emplace_back("lang", user.languageID());
    fields.emplace_back("platformId", std::to_string(device.platform));
    fields.emplace_back("bundleId", device.packagename);
    std::string text;
    for (auto& [name, value] : fields) {
        text += (text.empty() ? "" : "&") + device::urlEncode(name) + "=" + device::urlEncode(value);
    }
    return text;
}

device::HttpRequest WebApi::post(const std::string& endpoint, const std::string& form) const {
    return {.address = endpoint, .headers = {{"DeviceInfo", user.getDeviceInfo().DeviceInfo}}, .form = form};
}

void WebApi::send(const Call& call) {
    bool anonymous = isAnonymous(call->request.pattern);
    auto request = post(call->endpoint,
                        form(call->request, call->isFilled, call->isAppendUID && !anonymous, !anonymous));
    call->signedWith = user.getDeviceInfo().token;
    if (!call->purchaseToken.empty()) request.headers.emplace_back("TokenIAP", call->purchaseToken);
    sent.push_back(call);
    call->http = device::Http::current().send(
        std::move(request), {this, [this, call](const device::HttpAnswer& answer) { take(call, answer); }});
}

void WebApi::take(const Call& call, const device::HttpAnswer& answer) {
    auto request = std::move(call->http); // ends with this
    if (!answer.isGood()) {
        return fail(call, answer.error.empty() ? "HTTP " + std::to_string(answer.status) : answer.error);
    }
    auto parsed = base::parseJson(answer.body);
    if (!parsed || parsed->is_null()) return fail(call, TextContentConstants::CANNOT_LOAD_WS);
    int status = base::integer(*parsed, "status");
    std::string token = user.getDeviceInfo().token;
    // Another call may have had it renewed since this one went out.
    bool hasNewer = !token.empty() && call->signedWith != token;
    // What a club that knows only the newest token says of an older one is what it says of a wrong signature.
    bool mayBeOld = token.empty() || hasNewer || !call->renewed;
    bool isExpired = status == 1002 || status == 1004 || (status == 1003 && mayBeOld);
    if (!isExpired) {
        end(call);
        return call->onComplete(answer.body);
    }
    if (!hasNewer && std::exchange(call->renewed, true))
        return fail(call, TextContentConstants::CANNOT_LOAD_WS);
    std::erase(sent, call);
    if (turn == call) turn.reset();
    wait(call);
    hasNewer ? next() : reNewToken(call->endpoint);
}

void WebApi::fail(const Call& call, const std::string& error) {
    end(call);
    call->onError(call->endpoint, error);
}

// It has its answer, or gets none.
void WebApi::end(const Call& call) {
    call->over = true;
    std::erase(sent, call);
    std::erase(waiting, call);
    if (turn != call) return;
    turn.reset();
    next();
}

void WebApi::wait(const Call& call) {
    waiting.insert(std::ranges::upper_bound(waiting, call->number, {}, &WebCall::number), call);
}

void WebApi::next() {
    if (isRenew || turn || waiting.empty()) return;
    turn = waiting.front();
    waiting.pop_front();
    send(turn);
}

void WebApi::reNewToken(const std::string& endpoint, base::Call<> onEnd) {
    onRenewed.push_back(std::move(onEnd));
    if (std::exchange(isRenew, true)) return;
    auto request = user.checkIsUserLocal() ? std::nullopt : user.getInfoReToken();
    request ? renewBy(*request, endpoint) : onReNewTokenComplete({}, endpoint);
}

void WebApi::renewBy(const ApiRequest& request, const std::string& endpoint) {
    auto signIn = post(endpoint, form(request, false, false, false));
    signIn.timeout = std::chrono::seconds(30); // everything else waits for it
    renewal = device::Http::current().send(std::move(signIn),
                                           {this, [this, endpoint](const device::HttpAnswer& answer) {
                                                onReNewTokenComplete(answer, endpoint);
                                            }});
}

void WebApi::onReNewTokenComplete(const device::HttpAnswer& answer, const std::string& endpoint) {
    isRenew = false;
    auto request = std::move(renewal); // ends with this
    auto parsed = answer.isGood() ? base::parseJson(answer.body) : std::nullopt;
    std::string token = parsed && base::integer(*parsed, "status") == 1
                            ? base::text(base::element(base::member(*parsed, "data"), 0), "token")
                            : "";
    bool isRefused = parsed && verdictOf(*parsed).value_or(1) != 1;
    if (!token.empty() || isRefused) {
        if (auto next = user.takeRenewal(token, *parsed)) {
            isRenew = true;
            return renewBy(*next, endpoint);
        }
    }
    // Those who ran into the old token have had their chance. He may be signed out, and nobody waits any
    // more.
    if (token.empty()) {
        for (auto& call : std::vector<Call>(waiting.begin(), waiting.end())) {
            if (call->renewed && !call->over) fail(call, TextContentConstants::CANNOT_LOAD_WS);
        }
    }
    for (auto& call : std::exchange(onRenewed, {})) call();
    next();
}

// --- The object of each caller.

void WebServiceControler::callWebService(const ApiRequest& request, Complete onComplete, Error onError) {
    WebCall made;
    made.request = request;
    made.onComplete = std::move(onComplete);
    made.onError = std::move(onError);
    start(std::move(made));
}

void WebServiceControler::callWebServiceIAP(const std::string& filled, Complete onComplete, Error onError,
                                            const std::string& purchaseToken) {
    WebCall made;
    made.request = {filled};
    made.isFilled = true;
    made.purchaseToken = purchaseToken;
    made.onComplete = std::move(onComplete);
    made.onError = std::move(onError);
    start(std::move(made));
}

void WebServiceControler::start(WebCall made) {
    made.endpoint = wsFullPath;
    made.isAppendUID = isAppendUID;
    auto shared = std::make_shared<WebCall>(std::move(made));
    call = shared;
    WebApi::current().add(shared);
}

bool WebServiceControler::isUnderWay() const {
    auto made = call.lock();
    return made && !made->over;
}

void WebServiceControler::destroy() {
    if (auto made = call.lock()) WebApi::current().cancel(made);
}

} // namespace shell
