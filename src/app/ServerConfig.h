#pragma once
#include "shell/CheckQuocGia.h"
#include "shell/Features.h"
#include "shell/URLGamePath.h"
#include "shell/WebServiceControler.h"

namespace app {

using net::Json;
using namespace std::chrono_literals;

// What the servers tell the program: the API configuration says where the web API is, that one says what is
// open, and a file for each language holds the texts. For all of it there are built-in copies, and no answer
// is waited for longer than 10 s, however slowly it comes. One that gets lost is asked for again at once. A
// start asks for all three together, each where it was the last time; what has moved since is asked for anew.
class ServerConfig : public base::Tied {
public:
    ServerConfig(shell::WebserviceInfo& api, shell::URLGamePath& paths);

    // The first two steps, which the program also takes after each return from a table.
    void loadWebserviceConfig();
    base::Call<bool> onCompleteLoadWebConfig; // there is an answer; false when the server refuses
    base::Call<> onLoadWebConfigError;
    // Offline play has a configuration of its own.
    void setOffline();

    // The texts of the language that the program speaks. They always come, from wherever. Where the packaged
    // ones had to stand in for the club's own, those are still asked for.
    void loadGLConfig(bool isNoNetwork);
    void prepareGLConfig() { askTexts(api.text("GLConfigPath")); } // it will probably be wanted
    base::Call<> onLoadedGLConfig;
    bool takeLateTexts(); // false when none have come since

    int refusals = 0; // in a row: what is open isn't known then
    shell::Features features;
    Json configObj;
    std::string text(std::string_view key) const; // one of its texts

private:
    void askAgain();
    void askAhead();
    void keepPlaces();
    void onLoadConfigWS();
    void askConfig(const std::string& webApi, const std::string& request);
    void onConfig(const std::string& answer);
    void onConfigError();
    void takeConfig();
    void failConfig();
    void askTexts(const std::string& base);
    void onTexts(const device::HttpAnswer& answer);
    void takeTexts(std::optional<Json> texts);
    void useTexts(std::optional<Json> texts);
    void forgetTexts();
    bool isCountryGood();
    void onCountry(bool isGood);

    shell::WebserviceInfo& api;
    shell::URLGamePath& paths;
    // Where each question went, and its answer while nobody knows yet that it is the right one.
    std::string configPlace, textsPlace;
    std::optional<std::string> configAnswer;
    std::optional<Json> textsAnswer;
    std::optional<shell::WebServiceControler> config;
    device::Http::Handle texts;
    std::optional<shell::CheckQuocGia> country;
    base::Timer secondTry{5s, {}, 1}; // runs while there is one left
    // They run while an answer is waited for.
    base::Timer configTime{10s, this, &ServerConfig::failConfig, 1};
    base::Timer textsTime{10s, {this, [this] { takeTexts(std::nullopt); }}, 1};
    base::Timer textsRetry{1s, this, &ServerConfig::prepareGLConfig, 1}; // after lost ones
};

} // namespace app
