#pragma once
#include "base/Text.h"
#include "club/Distance.h"
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace club {

// What a web server was asked. A form's fields are decoded.
struct Asked {
    struct AnyCase { // what stands before a club may write the names of headers in small letters
        bool operator()(const std::string& one, const std::string& other) const {
            return base::lowerAll(one) < base::lowerAll(other);
        }
    };
    std::string method, path;
    std::map<std::string, std::string, AnyCase> headers;
    std::map<std::string, std::string> form;
    std::string body;
};

struct Answer {
    std::string body = "";
    int status = 200;
    std::string type = "text/plain; charset=utf-8";
    bool broken = false; // the line is cut in the middle of the body
    std::map<std::string, std::string> headers = {};
};

// A web server on a free port of the loopback, on a thread of its own.
class WebServer {
public:
    WebServer();
    ~WebServer();

    int port() const;
    std::string address(const std::string& path = "") const; // "http://127.0.0.1:PORT" and the path

    // What a path answers from now on; without one it is 404. The function runs on the server's thread.
    void put(const std::string& path, Answer answer);
    void put(const std::string& path, std::function<Answer(const Asked&)> answer);

    std::vector<Asked> asked() const;

private:
    struct Listener;
    std::unique_ptr<Listener> listener;
    std::unique_ptr<Distance> distance;
    mutable std::mutex guard;
    std::map<std::string, std::function<Answer(const Asked&)>> answers;
    std::vector<Asked> log;
};

} // namespace club
