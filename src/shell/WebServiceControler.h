#pragma once
#include "base/Call.h"
#include <memory>
#include <string>
#include <vector>

namespace shell {

// A request of the web API: the template of the configuration, and what goes into its {0}, {1} … Each value
// goes in whole, whatever signs it holds.
struct ApiRequest {
    std::string pattern; // "friend&uid={0}"
    std::vector<std::string> values = {};
};

// Sends one signed request to the web API and hands its answer back. A token that has run out is renewed on
// the way, and the request made again. The call goes on when this object dies; destroy() ends it.
class WebServiceControler {
public:
    using Complete = base::Call<const std::string&>;                  // the answer, as it came
    using Error = base::Call<const std::string&, const std::string&>; // the address, and what went wrong

    explicit WebServiceControler(std::string wsFullPath) : wsFullPath(std::move(wsFullPath)) {}

    void callWebService(const ApiRequest& request, Complete onComplete, Error onError = {});
    // Has a purchase validated. The template has been filled already: a token that holds "=" travels in the
    // header alone.
    void callWebServiceIAP(const std::string& filled, Complete onComplete, Error onError,
                           const std::string& purchaseToken);
    bool isUnderWay() const; // its answer is still to come
    // No answer comes any more.
    void destroy();

    bool isAppendUID = true; // adds the player's id to a request that has none

private:
    void start(struct WebCall made);

    std::string wsFullPath;
    std::weak_ptr<WebCall> call;
};

} // namespace shell
