/*
 * Checks requests by example. The samples are parsed as the program starts, and each public
 * function picks the one for its request and hands both to judge. judge compares them through
 * isLike and prints the sample to stderr when they differ. Only the form counts, not the values in
 * the samples.
 */
#include "club/Requests.h"
#include "base/Json.h"
#include <iostream>

namespace club {

namespace {

// An example of each.
const Json signIn = Json::parse(R"({"un": "", "pw": "", "zn": "", "ld": {
    "uid": 0, "em": "", "pass": "", "gid": 0, "ri": {}, "icmb": true, "mdif": "", "uvdt": "", "lang": ""}})");

// A member added here is required from then on in each request with that code.
const Json requests = Json::parse(R"({
    "cr": {"to": 0, "bc": 0, "rules": "", "cmp": 0, "isolo": true},
    "jr": {"rid": 0, "pos": 0},
    "pwb": {"scm": "", "pass": ""},
    "iv": {"uid": 0, "pos": 0, "bc": 0, "to": 0, "rules": "", "emn": "", "ln": 0, "cmp": 0, "isolo": true},
    "cfi": {"uid": 0, "pos": 0, "bc": 0, "to": 0, "cft": true, "rules": "", "isolo": true},
    "rsg": {"bc": 0, "to": 0, "rules": "", "isolo": true},
    "resg": {"casm": true},
    "asfnm": {"bc": 0, "to": 0, "rules": "", "isolo": true},
    "kam": {"scm": 0},
    "ch": {"uid": "", "nn": "", "mess": ""},
    "buzz": {"uid": "", "nn": "", "mess": ""},
    "ple": {"emn": "", "uid": 0},
    "af": {"rec": 0},
    "caf": {"uid": 0, "agr": "", "rec": 0},
    "lb": {"lb": 0},
    "csb": {"rid": 0, "bst": ""},
    "utp": {"mutc": 0}
})");

// By game and command.
const Json moves = Json::parse(R"({
    "34": {"1": {"pn": 0, "c": [], "st": ""}, "2": {"pn": 0, "st": ""}, "3": {"c": [], "pn": 0, "st": ""},
           "8": {"pn": 0, "c": "", "sc": 0}},
    "40": {"2": {"c": [], "pn": 0, "st": ""}, "3": {"pn": 0, "st": ""}, "999": {"pn": 0}},
    "41": {"2": {"c": 0}, "3": {"lc": [], "c": 0, "pn": 0, "prp": 0, "st": ""}, "4": {"lc": []},
           "5": {"st": "", "id": 0, "lc": []}, "6": {"crt": 0}, "7": {"pl": []},
           "14": {"pn": 0, "lc": [], "lpns": [], "sc": [], "st": "", "lpa": []}, "94": {"st": ""}},
    "42": {"3": {"rac": 0, "st": "", "mt": 0}, "9": {"pn": 0, "rac": 0}, "10": {"pn": 0, "rac": 0, "st": ""},
           "28": {"uid": 0, "dtc": 0}},
    "48": {"0": {"cid": 0, "bco": 0, "MID": 0}},
    "200": {"4": {"pn": 0, "rac": 0, "st": ""}, "5": {"pn": 0}, "6": {"pn": 0}, "8": {"pn": 0},
            "9": {"pn": 0, "cc": 0}, "10": {"pn": 0, "rac": 0, "st": ""}, "28": {"uid": 0, "dtc": 0}},
    "201": {"2": {"c": [], "pn": 0, "st": ""}, "3": {"pn": 0, "st": ""}, "11": {"is": true}},
    "209": {"0": {"cid": 0, "bco": 0}, "18": {"cid": 0, "bco": 0}}
})");

// Each member of the example must be in the request in the same form, at any depth, while further
// members are let through. For {"rid": 0, "pos": 0}, {"rid": 7, "pos": 2, "x": 1} fits and {"rid":
// "7", "pos": 2} doesn't. What an array holds isn't looked at.
bool isLike(const Json& found, const Json& example) {
    // Numbers come first because Json has several number types: 0 and 0.5 differ in type(), but
    // both will do.
    if (example.is_number()) return found.is_number();
    if (found.type() != example.type()) return false;
    return !example.is_object() || std::ranges::all_of(example.items(), [&](auto& each) {
        return isLike(base::member(found, each.key()), each.value());
    });
}

bool judge(const Json& found, const Json& example) {
    // A null example fits everything and prints nothing.
    bool fits = example.is_null() || isLike(found, example);
    if (!fits) std::cerr << "a request isn't like " << example.dump() << "\n";
    return fits;
}

} // namespace

bool isWhole(const std::string& code, const Json& body) { return judge(body, base::member(requests, code)); }

// The keys are text in the table, so game 34 is looked up as "34". No example lists cmd, so it
// isn't judged itself.
bool isWholeMove(int game, const Json& move) {
    std::string command = base::text(base::member(move, "cmd"));
    return judge(move, base::member(base::member(moves, std::to_string(game)), command));
}

bool isWholeSignIn(const Json& body) { return judge(body, signIn); }

} // namespace club
