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
// is waited for longer than 10 s, however slowly it comes.
class ServerConfig : public base::Tied {
public:
    ServerConfig(shell::WebserviceInfo& api, shell::URLGamePath& paths);

    // The first two steps. They are gone again after each sign-in and each return from a table.
    void loadWebserviceConfig();
    base::Call<bool> onCompleteLoadWebConfig; // there is an answer; false when the server refuses
    base::Call<> onLoadWebConfigError;
    base::Call<> onCountry; // where the player is: the next configuration opens what is open there
    // Offline play has a configuration of its own.
    void setOffline();

    // The texts of the language that the program speaks. They always come, from wherever.
    void loadGLConfig(bool isNoNetwork);
    base::Call<> onLoadedGLConfig;

    shell::Features features;
    Json configObj;
    std::string text(std::string_view key) const; // one of its texts

private:
    void onLoadConfigWS();
    void takeConfig(const std::string& answer);
    void failConfig();
    void takeTexts(std::optional<Json> texts);
    bool isCountryGood();

    shell::WebserviceInfo& api;
    shell::URLGamePath& paths;
    std::optional<shell::WebServiceControler> config;
    device::Http::Handle texts;
    std::optional<shell::CheckQuocGia> country;
    base::Timer configTime{10s, this, &ServerConfig::failConfig, 1};
    base::Timer textsTime{10s, {this, [this] { takeTexts(std::nullopt); }}, 1};
};

} // namespace app
