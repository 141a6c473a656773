#pragma once
#include "account/AccountHost.h"

namespace account {

// Lets the player choose one of the pictures on his phone, and makes it small enough to be sent to the club.
// It tells him when that can't be done; then nobody else hears of it.
class PickImageHelper : public base::Tied {
public:
    explicit PickImageHelper(AccountHost& host) : host(host) {}

    struct Picture {
        std::string byteString, name; // a JPEG file, as the web API takes it: "255,216,"
    };
    // Many servers take no form above 1 MB, where a byte needs three to four.
    static constexpr int largest = 290000;
    // One at a time: a newer request takes the place of one that is under way.
    void browseCamera(base::Call<const Picture&> done, int maxFileSize = largest);
    void showCamera(); // which no phone offers yet

private:
    void choose();
    void read(const std::string& path);

    AccountHost& host;
    base::Call<const Picture&> callBack;
    int maxFileSize = 0;
};

// A picture of at most that many bytes as a JPEG: whole if it fits, else small enough for a player's picture.
// Empty when it is no JPEG or PNG, or can't be made small enough.
std::string shrunk(const std::string& file, int maxFileSize);

} // namespace account
