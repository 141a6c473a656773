#pragma once
#include "base/Call.h"
#include <string>

namespace device {

// Lets the player choose one of the pictures on a phone. A desktop can't.
class PicturePicker {
public:
    enum Permission { undecided, granted, denied };

    virtual ~PicturePicker() = default;

    virtual bool isSupported() { return false; }
    virtual Permission permission() { return denied; }
    virtual void askPermission(base::Call<Permission> done) { done(denied); }
    virtual void openSettings() {} // where the player can still grant it
    // With the path of the file; not when the player gives up.
    virtual void choose(const std::string& /*title*/, base::Call<const std::string&> /*done*/) {}
};

} // namespace device
