#pragma once
#include "base/Text.h"
#include "device/Http.h"

// The line of a phone on its way through the town. It carries everything, unless it is told what goes wrong.
class UnsteadyLine : public device::Http {
public:
    enum Fault {
        lost,   // the answer never comes
        late,   // it comes 20 s later
        hotspot // whose login page comes in its place
    };
    // With the next answers to that: the name of an API, or the path of a file.
    void disturb(const std::string& what, Fault fault, int times = 1) { faults[what] = {fault, times}; }

    std::vector<std::string> asked; // so far

    Handle send(device::HttpRequest request, base::Call<const device::HttpAnswer&> done,
                base::Call<std::size_t, std::size_t> progress = {}) override {
        asked.push_back(nameOf(request));
        auto found = faults.find(asked.back());
        if (found == faults.end() || found->second.second-- <= 0)
            return Http::send(std::move(request), std::move(done), std::move(progress));
        auto call = std::make_shared<std::weak_ptr<Call>>(); // whoever lets go of it hears nothing any more
        auto take = [done, call, fault = found->second.first](const device::HttpAnswer& answer) {
            if (fault == lost) return done({.error = "lost"});
            if (fault == hotspot)
                return done({.status = 200, .body = "<html><title>Free Wi-Fi</title></html>"});
            base::Loop::current().after(std::chrono::seconds(20), [done, call, answer] {
                if (!call->expired()) done(answer);
            });
        };
        auto handle = Http::send(std::move(request), take, std::move(progress));
        *call = handle;
        return handle;
    }

private:
    static std::string nameOf(const device::HttpRequest& request) {
        auto pieces = base::split(request.form.value_or(""), "apiName=");
        if (pieces.size() > 1) return pieces[1].substr(0, pieces[1].find('&'));
        std::string address = request.address.substr(0, request.address.find('?'));
        return address.substr(std::min(address.find('/', address.find("//") + 2), address.size()));
    }

    std::map<std::string, std::pair<Fault, int>> faults;
};
