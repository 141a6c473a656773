/*
 * Keeps one good message of each kind, takes a copy of one at random, damages its body up to three
 * times and turns it into a frame, whose text is broken once in ten times. All choices come from
 * the caller's generator, which must outlive the Spoiler.
 */
#include "storm/Spoiler.h"
#include "base/Json.h"
#include "club/Accent.h"
#include "net/MessageFilter.h"
#include <nlohmann/json.hpp>

namespace storm {

namespace {

// The controller decides, not the presence of "p": system commands 17 and 18 have a "p" of their
// own, which is a plain number. For extensions the code in "c" stays whole, so that the damage
// still comes under a known code.
Json& bodyOf(Message& message) { return message.controllerId == 1 ? message.content["p"] : message.content; }

Json nested(int levels) {
    Json value = 1;
    for (int i = 0; i < levels; ++i) value = Json::array({std::move(value)});
    return value;
}

std::string repeated(const std::string& text, int times) {
    std::string all;
    for (int i = 0; i < times; ++i) all += text;
    return all;
}

} // namespace

Spoiler::Spoiler(base::Random& random) : random(random) {
    // This also makes sure that `known` is never empty, which the random picks below need.
    for (auto& each : samples()) learn(each);
}

void Spoiler::learn(const Message& message) { known.insert_or_assign(club::kindOf(message), message); }

std::string Spoiler::spoilt() {
    Message message = std::next(known.begin(), random.below(static_cast<int>(known.size())))->second;
    // A good one at the wrong time is as hard to take.
    for (int times = random.below(4); times > 0; --times) spoil(bodyOf(message));
    std::string frame = net::MessageFilter::frame(message);
    return random.below(10) ? frame : brokenText(std::move(frame));
}

void Spoiler::spoil(Json& value) {
    // Goes down one random path. A filled container is replaced whole once in eight times;
    // otherwise one child is removed or spoilt in turn. A plain value or an empty container ends
    // the descent.
    if (!value.is_structured() || value.empty() || random.below(8) == 0) {
        value = nonsense();
        return;
    }
    auto place = std::next(value.begin(), random.below(static_cast<int>(value.size())));
    if (random.below(6) == 0) {
        // In an array the later elements move up, so lists read by position get values of the
        // wrong type.
        value.erase(place);
    } else {
        spoil(*place);
    }
}

Json Spoiler::nonsense() {
    static const Json values{nullptr,
                             true,
                             false,
                             0,
                             1,
                             -1,
                             2,
                             5,
                             1001,
                             2002,
                             0.5,
                             -1e300,
                             1e300,
                             2147483648,
                             -2147483649,
                             9007199254740993,
                             1e19,
                             "",
                             "0",
                             "-1",
                             "x",
                             "NaN",
                             "1e999",
                             "<b><<font size='900'>&#0;&",
                             "1,2,,3",
                             "a$b",
                             "../../x",
                             "%uD83D%u",
                             "{0}{1}{9}",
                             "[\"]",
                             "\n\t\r",
                             "🂡👩‍👩‍👧",
                             Json::array(),
                             Json::object(),
                             Json::array({nullptr}),
                             {{"uid", 1001}},
                             nested(90)};
    // Of 1000 draws, 2 give the huge text, 28 a long one, 20 a list of one repeated number, 150 a
    // small number, 50 another message's body and 750 a value from the list.
    int kind = random.below(1000);
    if (kind < 2) return std::string(3000000, 'W');
    if (kind < 30) return repeated("ế <b>", random.below(5000));
    if (kind < 50)
        return Json(std::vector<int>(static_cast<std::size_t>(random.below(300)), random.below(60)));
    if (kind < 200) return random.between(-3, 60);
    if (kind < 250) { // what belongs elsewhere
        Message other = std::next(known.begin(), random.below(static_cast<int>(known.size())))->second;
        return bodyOf(other);
    }
    return values[static_cast<std::size_t>(random.below(static_cast<int>(values.size())))];
}

std::string Spoiler::brokenText(std::string frame) {
    constexpr int head = 6; // length and ids
    for (int times = random.between(1, 3); times > 0; --times) {
        // The head stays whole, so the length still fits. A frame of 40 bytes is hit at 6 to 39;
        // one without text after the head would leave no place to choose.
        int place = head + random.below(static_cast<int>(frame.size()) - head);
        frame[static_cast<std::size_t>(place)] = static_cast<char>(random.below(256));
    }
    return frame;
}

} // namespace storm
