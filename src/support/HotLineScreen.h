#pragma once
#include "account/AccountHost.h"
#include "ui/ZVSprite.h"

namespace support {

using stage::Ref;

// Whom a player can turn to: the club's telephone numbers, and a link to its chat. A tap on one calls it.
class HotLineScreen : public ui::ZVSprite {
public:
    explicit HotLineScreen(account::AccountHost& host) : host(host) { visible = false; }

    bool isNeeded() const; // the club has told a number or a chat
    void show();           // those that it told last
    void hide() { visible = false; }
    base::Call<> onCall;

    static constexpr float wide = 310;
    float high = 0;

private:
    void addRow(int icon, const std::string& text, base::Call<> act);
    void call(const std::string& number);

    account::AccountHost& host;
};

} // namespace support
