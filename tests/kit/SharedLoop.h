#pragma once
#include "base/Loop.h"
#include <set>

// The loop of a test that has both the program and its club in one process. It can put the program aside, as
// phones do it: meanwhile the club plays on.
class SharedLoop : public base::Loop {
public:
    // What begins while this lives is the club's, and so is all that comes of it.
    class Club {
    public:
        Club() : before(std::exchange(acts, true)) {}
        ~Club() { acts = before; }
        Club(const Club&) = delete;
        Club& operator=(const Club&) = delete;

    private:
        friend class SharedLoop;
        inline static bool acts = false;
        const bool before;
    };

    using Loop::after;
    Appointment after(base::Time delay, base::Call<> call) override {
        if (!Club::acts) return Loop::after(delay, std::move(call));
        Appointment made = Loop::after(delay, [call = std::move(call)] {
            Club club;
            call();
        });
        ofClub.erase(ofClub.begin(), ofClub.lower_bound({now()})); // they are over
        ofClub.insert(made);
        return made;
    }

    // Puts the program aside for that time.
    void standStill(base::Time time) {
        Loop::standStill(time, [this](auto& appointment) { return ofClub.contains(appointment); });
    }

private:
    std::set<Appointment> ofClub;
};
