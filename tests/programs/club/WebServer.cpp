#include "club/WebServer.h"
#include "club/Foreign.h"
#include <httplib.h>
#include <thread>

namespace club {

struct WebServer::Listener {
    httplib::Server server;
    int port = 0;
    std::thread thread;
};

WebServer::WebServer() : listener(std::make_unique<Listener>()) {
    auto& server = listener->server;
    server.set_keep_alive_max_count(1); // or its end waits for whoever keeps a line open
    auto handle = [this](const httplib::Request& request, httplib::Response& response) {
        // The guard before a foreign club takes whoever doesn't say what he is for an attack.
        if (isForeign && request.get_header_value("User-Agent").empty()) {
            response.status = 403;
            return response.set_content("<html><h1>403 Forbidden</h1></html>", "text/html");
        }
        Asked asked{request.method, request.path, {}, {}, request.body};
        for (auto& [name, value] : request.headers) asked.headers[name] = value;
        for (auto& [name, value] : request.params) asked.form[name] = value;
        std::function<Answer(const Asked&)> found;
        {
            std::lock_guard lock(guard);
            log.push_back(asked);
            auto entry = answers.find(request.path);
            if (entry != answers.end()) found = entry->second;
        }
        Answer answer = found ? found(asked) : Answer{"not here", 404};
        response.status = answer.status;
        for (auto& [name, value] : answer.headers) response.set_header(name, value);
        if (answer.broken) {
            auto half = answer.body.substr(0, answer.body.size() / 2);
            response.set_content_provider(answer.body.size(), answer.type.c_str(),
                                          [half](std::size_t offset, std::size_t, httplib::DataSink& sink) {
                                              if (offset > 0 || half.empty()) return false;
                                              sink.write(half.data(), half.size());
                                              return true;
                                          });
        } else {
            response.set_content(answer.body, answer.type.c_str());
        }
    };
    server.Get(".*", handle);
    // A form as large as a picture is more than the library reads by itself.
    server.Post(".*", [handle](const httplib::Request& request, httplib::Response& response,
                               const httplib::ContentReader& read) {
        httplib::Request whole = request;
        read([&](const char* data, std::size_t count) {
            whole.body.append(data, count);
            return true;
        });
        httplib::detail::parse_query_text(whole.body, whole.params);
        handle(whole, response);
    });
    listener->port = server.bind_to_any_port("127.0.0.1");
    listener->thread = std::thread([&server] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
    distance = Distance::to(listener->port);
}

WebServer::~WebServer() {
    listener->server.stop();
    listener->thread.join();
}

int WebServer::port() const { return distance ? distance->port() : listener->port; }
std::string WebServer::address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(port()) + path;
}

void WebServer::put(const std::string& path, Answer answer) {
    put(path, [answer = std::move(answer)](const Asked&) { return answer; });
}
void WebServer::put(const std::string& path, std::function<Answer(const Asked&)> answer) {
    std::lock_guard lock(guard);
    answers[path] = std::move(answer);
}

std::vector<Asked> WebServer::asked() const {
    std::lock_guard lock(guard);
    return log;
}

} // namespace club
