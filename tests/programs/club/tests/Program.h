#pragma once
#include "base/Loop.h"
#include "club/Hall.h"

// A program at the club, without a screen. It keeps what it hears, and agrees to every match.
class Program {
public:
    using Json = club::Json;

    Program(club::Hall& hall, base::Id user) : user(user), server(hall.key()) { signIn(); }
    ~Program() { hangUp(); }

    void signIn() {
        call();
        const char* password = "geheim";
        Json data{{"uid", user},  {"em", ""},   {"pass", password}, {"gid", 40},   {"ri", Json::object()},
                  {"icmb", true}, {"mdif", ""}, {"uvdt", ""},       {"lang", "vi"}};
        system(1, {{"un", std::to_string(user)}, {"pw", password}, {"zn", "ZVoro"}, {"ld", data}});
        system(49, Json::object());
    }
    // After the line was cut.
    void resume() {
        call();
        system(49, {{"rt", session}});
    }
    void hangUp() {
        line->onMessage = nullptr;
        line->cut();
    }
    void system(int command, Json body) { line->send({0, command, std::move(body)}); }
    void ask(const std::string& code, Json body = Json::object()) {
        line->send({1, 0, {{"c", code}, {"p", std::move(body)}}});
    }

    // The last message of a kind, since they were forgotten; null when none came. System messages go by their
    // number.
    const Json& last(const std::string& code) const {
        static const Json none;
        auto found = heard.find(code);
        return found == heard.end() ? none : found->second;
    }
    const Json& last(const std::string& code, const char* key) const { return base::member(last(code), key); }
    void forget() { heard.clear(); }

    bool answers = true; // when a match is announced
    const base::Id user;
    std::string server; // where it calls
    std::map<std::string, Json> heard;
    std::function<void(const Json&)> onPlay; // a "pm"

private:
    void call() {
        line = club::call(server);
        line->onMessage = [this](const club::Message& message) { take(message); };
    }
    void take(const club::Message& message) {
        if (message.controllerId == 0) {
            heard[std::to_string(message.requestId)] = message.content;
            if (message.requestId == 49) session = base::text(message.content, "st");
            for (auto& each : base::listOf(message.content, "ul")) {
                if (each.is_object()) heard[base::text(each, "a")] = each;
            }
            return;
        }
        std::string code = base::text(message.content, "c");
        const Json& body = heard[code] = message.content["p"];
        if (code == "resg" && answers) ask("resg", {{"casm", true}});
        if (code == "pm" && onPlay) onPlay(body);
    }

    std::shared_ptr<club::Line> line;
    std::string session;
};
