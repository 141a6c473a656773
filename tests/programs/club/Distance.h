#pragma once
#include <chrono>
#include <memory>

namespace club {

// How far away every server is that is made from now on: what it is asked and answers takes so long on the
// wall's clock, and a new line costs as much again. Without it they are on this machine.
inline std::chrono::milliseconds roundTrip{0};

// The way to a server on this machine that is to seem far away.
class Distance {
public:
    explicit Distance(int server); // its port
    ~Distance();
    int port() const; // where to call in its place

    // None without a round trip.
    static std::unique_ptr<Distance> to(int server) {
        return roundTrip.count() > 0 ? std::make_unique<Distance>(server) : nullptr;
    }

private:
    struct Road;
    std::unique_ptr<Road> road;
};

} // namespace club
