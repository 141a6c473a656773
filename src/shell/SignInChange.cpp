#include "shell/SignInChange.h"
#include "device/Files.h"
#include "shell/Account.h"
#include "shell/Answer.h"
#include "shell/RC4.h"
#include <nlohmann/json.hpp>

namespace shell {

using Stored = InfoStoredOnClientManager;

namespace {

constexpr auto key = "list";

Json toJson(const Stored::Known& known) { return {{"name", known.name}, {"password", known.password}}; }
Stored::Known toKnown(const Json& stored) {
    return {base::text(stored, "name"), base::text(stored, "password")};
}

} // namespace

// --- Asking for one.

void SignInChange::ask(const Known& wanted, const ApiRequest& request, base::Call<const Json&> onEnd) {
    if (account.checkIsUserLocal()) return; // he asks the club nothing
    if (asked) return;                      // whoever waits hears of the end of that one
    if (isOpen()) return findOut(std::move(onEnd));
    asked = {Stored::getKnown(), wanted, account.loginInfo->userId};
    auto changes = read();
    changes.push_back(*asked);
    write(changes);
    // The program may end as soon as the club has heard of it.
    device::afterWriting({this, [=, this] {
                              if (!asked) return;
                              WebServiceControler(configuration.wsPath())
                                  .callWebService(request,
                                                  {this,
                                                   [=, this](const std::string& answer) {
                                                       onAnswer(base::parseJson(answer).value_or(Json()),
                                                                onEnd);
                                                   }},
                                                  {this, [=, this] { onAnswer({}, onEnd); }});
                          }});
}

void SignInChange::onAnswer(const Json& answer, const base::Call<const Json&>& onEnd) {
    if (!asked) return onEnd({}); // a sign-in has told it meanwhile
    const Change change = *std::exchange(asked, std::nullopt);
    auto result = verdictOf(answer);
    if (!result) return findOut(onEnd);
    if (result == 1) {
        take(change);
        account.takeIssuedPass(base::text(base::member(answer, "Data"), "password"));
        account.takeIssuedPass(base::text(base::element(base::member(answer, "data"), 0), "pass"));
    } else {
        auto changes = read();
        std::erase_if(changes, [&](auto& each) { return each.isOpen && each.from == change.from; });
        write(changes);
    }
    onEnd(answer);
}

// --- Finding out what has become of it.

void SignInChange::findOut(base::Call<const Json&> onEnd) {
    again.restart();
    WebApi::current().reNewToken(configuration.wsPath(), {this, [this, onEnd] {
                                                              if (isOpen()) onNews(open);
                                                              onEnd({});
                                                          }});
}

void SignInChange::tryAgain() {
    isOpen() ? WebApi::current().reNewToken(configuration.wsPath()) : again.stop();
}

bool SignInChange::isOpen() const {
    const Known known = Stored::getKnown();
    return std::ranges::any_of(read(), [&](auto& each) { return each.isOpen && each.from == known; });
}

// While the club is being asked, the old ones are likelier.
std::vector<SignInChange::Known> SignInChange::ways(const Known& known) const {
    std::vector<Known> ways{known};
    for (auto& each : read()) {
        if (each.from != known || std::ranges::find(ways, each.to) != ways.end()) continue;
        ways.insert(each.isOpen && !asked ? ways.begin() : ways.end(), each.to);
    }
    if (ways.size() > 1)
        ways.push_back(ways.front()); // the club may have refused it only because it was busy
    return ways;
}

bool SignInChange::isRefused(const Known& known, const Known& way, const Json& answer) const {
    auto status = verdictOf(answer);
    if (status != 1) return status.has_value();
    auto user = base::readInteger(base::member(base::element(base::member(answer, "data"), 0), "uid"));
    return user && std::ranges::any_of(read(), [&](auto& each) {
               return each.from == known && each.to == way && each.userId != user;
           });
}

void SignInChange::settle(const Known& way) {
    auto changes = read();
    auto wanted = std::ranges::find_if(
        changes, [&](auto& each) { return each.to == way && each.userId == account.loginInfo->userId; });
    if (wanted != changes.end()) {
        take(*wanted);
        onNews(holds);
        return;
    }
    bool isUndone = false;
    for (auto& each : changes) {
        if (!asked && each.from == way) isUndone |= std::exchange(each.isOpen, false);
    }
    write(changes);
    if (isUndone) onNews(undone);
}

// --- What the device knows.

// An account that was made for playing at once is signed in with what stands on the device alone, until it
// has a name of the player's own.
void SignInChange::take(const Change& change) {
    const auto& [from, to, userId, _] = change;
    if (auto& info = account.loginInfo) {
        info->nickName = to.name;
        info->rawPass = to.password;
        info->isUpdateProfile |= to.name != from.name;
    }
    Stored::saveNickNameAndPass(to.name, to.password);
    if (Stored::getInstantAccount() == from)
        to.name == from.name ? Stored::saveInstantAccount(to) : Stored::forgetInstantAccount();
    forget();
}

void SignInChange::forget() {
    asked.reset();
    again.stop();
    write(read());
}

std::vector<SignInChange::Change> SignInChange::read() const {
    std::vector<Change> changes;
    auto stored = base::parseJson(decipher(base::text(store.get(key)))).value_or(Json::array());
    for (auto& each : stored) {
        changes.push_back({toKnown(base::member(each, "from")), toKnown(base::member(each, "to")),
                           base::integer(each, "userId"), base::flag(each, "isOpen")});
    }
    return changes;
}

// Only of those whom the device can still sign in.
void SignInChange::write(const std::vector<Change>& changes) {
    Json list = Json::array();
    for (auto& [from, to, userId, isOpen] : changes) {
        if (from != Stored::getKnown() && from != Stored::getInstantAccount()) continue;
        list.push_back({{"from", toJson(from)}, {"to", toJson(to)}, {"userId", userId}, {"isOpen", isOpen}});
    }
    Json stored = list.empty() ? Json() : Json(encipher(base::stringify(list)));
    if (stored != store.get(key)) store.set(key, stored); // another window may have noted its own
}

} // namespace shell
