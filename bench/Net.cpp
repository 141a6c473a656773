/*
 * Measures what the net layer adds to the bare parsing of JSON. The same made-up traffic is
 * prepared twice, as plain texts and as one run of framed bytes, and the time for receiving the
 * bytes is divided by that for parsing the texts. As both times come from the same machine and
 * content, no laps are needed.
 */
#include "Bench.h"
#include "base/Json.h"
#include "net/MessageFilter.h"
#include "net/VeskClient.h"

using net::Json;

namespace {

// What a table and a lobby send in a busy minute: many small moves, now and then a list of boards.
std::vector<net::Message> traffic() {
    std::vector<net::Message> all;
    Json boards = Json::array(), variables = Json::array();
    for (const char* name : {"bc", "to", "lg", "st", "rti", "rules", "arn", "mid"})
        variables.push_back({name, 2, 100});
    for (int id = 0; id < 200; ++id) {
        boards.push_back(
            {id, "board " + std::to_string(id), "A", true, false, false, 3, 4, variables, 2, 100, 7});
    }
    for (int i = 0; i < 1000; ++i) {
        all.push_back(
            {1, 0, {{"c", "pm"}, {"p", {{"cmd", 3}, {"pn", i % 4}, {"cl", {3, 17, 22}}, {"time", 20}}}}});
        // True for i = 0 and i = 500, so two lists of 200 boards go among the 1000 moves.
        if (i % 500 == 0) all.push_back({0, 15, {{"rl", boards}}});
    }
    return all;
}

// Cutting, parsing and dispatching frames, against parsing the same texts alone.
bench::Measure frames("net-frames", bench::atMost, 1.3, [] {
    base::Loop loop;
    net::VeskClient client;
    std::vector<std::string> texts;
    std::string bytes;
    for (auto& message : traffic()) {
        texts.push_back(base::stringify(message.content));
        // Only whole frames are joined, so the same bytes can be received again and again without
        // a piece left over between calls.
        bytes += net::MessageFilter::frame(message);
    }
    net::MessageFilter filter;
    filter.onMessage = [&](net::Message message) { client.receive(std::move(message)); };
    double parsing = 1e9, all = 1e9;
    // The two kinds of work take turns, so a slow spell of the machine is less likely to hit just
    // one of them; the best of each counts.
    for (int round = 0; round < 5; ++round) {
        parsing = std::min(parsing, bench::seconds([&] {
                               for (auto& text : texts) {
                                   auto parsed = base::parseJson(text);
                                   bench::keep(&parsed);
                               }
                           }));
        all = std::min(all, bench::seconds([&] { filter.receive(bytes); }));
    }
    return all / parsing;
});

} // namespace
