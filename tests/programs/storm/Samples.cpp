/*
 * Holds well-formed messages as two JSON texts and turns them into Message values, which Spoiler
 * takes as its first stock. The two texts differ in what leads a row: a number for system
 * commands, a short code for extensions, and samples() wraps each sort in its own way. The rows
 * fit together: guests 1001 and 2002 and table 5 come back throughout, so that one message speaks
 * of people and tables that others have brought. As the texts are raw strings, a backslash reaches
 * the JSON parser, and fields such as "ibi" and "arn" hold JSON inside a string.
 */
#include "storm/Spoiler.h"
#include <nlohmann/json.hpp>

namespace storm {

namespace {

// A system command and its body.
const char* const commands = R"([
[1, {"id": 1001, "un": "1001", "zn": "ZVoro", "pi": 0, "ep": 0, "gl": ["A"], "ste": 1700000000}],
[4, {"r": [5, "5", "A", true, false, false, 2, 4,
           [["bc", 3, 500], ["to", 3, 20], ["rules", 5, "1"], ["btyp", 5, "1$1"], ["MID", 3, 4711], ["rti", 3, 1],
            ["bst", 5, "B%E0n"], ["isolo", 1, false], ["st", 5, "1/2/2024 3:04"]], 0, 100, 2002],
     "ul": [[1001, "1001", 0, 1, [["nn", 5, "An"], ["c", 3, 250000], ["lvn", 3, 7], ["bt", 3, 4], ["ep", 5, "a.png"],
                                  ["ibi", 5, "[\"1,2\"]"], ["utid", 3, 0]]],
            [2002, "2002", 0, 2, [["nn", 5, "Mai"], ["c", 3, 900000]]]]}],
[6, {"r": [6, "6", "A", true, false, true, 0, 4, [["arn", 5, "[{\"uid\": 7, \"nn\": \"Ba\", \"pos\": 1}]"]], 0, 100, 7]}],
[11, {"r": 5, "vl": [["bc", 3, 1000], ["to", 3, 15], ["rules", 5, "2"], ["mb", 3, 5000]]}],
[12, {"u": 1001, "r": 5, "vl": [["c", 3, 249000], ["nn", 5, "An"], ["lvn", 3, 8]]}],
[15, {"rl": [[5, "5", "A", true, false, false, 2, 4, [["bc", 3, 500]], 0, 100, 2002]]}],
[17, {"u": 1001, "r": 5, "p": 1, "ron": 2002}],
[18, {"u": 1001, "r": 5, "p": 1, "ron": 2002}],
[20, {"u": 2002, "r": 5, "m": "hello"}],
[41, {"r": 5, "u": [2007, "2007", 0, 3, [["nn", 5, "Khoa"], ["c", 3, 5000]]], "ron": 2002}],
[42, {"r": 5, "uc": 3, "sc": 1}],
[43, {"u": [2007], "ljr": [1, 5], "lro": [0, 1001]}],
[44, {"r": 5}],
[45, {"r": 5, "u": [2007], "ron": 1001}],
[47, {"r": 5, "u": 1001}],
[48, {"ul": [{"a": 42, "r": 5, "uc": 2, "sc": 0}, {"a": 47, "r": 5, "u": 2002}]}],
[49, {"rs": true, "st": "session1", "si": ""}],
[53, {"r": [5, "5", "A", true, false, false, 2, 4, [["bc", 3, 500], ["to", 3, 20]], 0, 100, 2002],
      "ul": [[1001, "1001", 0, 1, [["nn", 5, "An"], ["c", 3, 250000]]]]}]
])";

// A code, and what comes with it.
const char* const extensions = R"([
["lgi", {"lgd": [[1, "A", 100, 5000], [2, "B"]]}],
["urd", {"rid": 5}],
["utu", {"utu": [{"rid": 1, "num": 12}]}],
["cbps", {"rid": 5, "rd": 1}],
["dfbmt", {"ldr": [5, 6]}],
["umb", {"mxi": 3, "mmi": 1}],
["ump", {"map": 4, "mip": 2}],
["cmp", {"cmp": 4}],
["du", {"uid": 1001}],
["umi", {"rid": 5}],
["lb", {"rid": 5, "lb": 1}],
["csb", {"rid": 5}],
["ost", {}],
["qp", {}],
["gd", {"mt": [{"uid": 2002, "pn": 2, "pos": 2, "pst": 0, "nuc": 9}], "st": "0:0:0"}],
["recodt", {"isp": true, "dl": false,
            "mt": {"cp": 1, "pn": 2, "lc": "4,5", "tor": 12000, "ier": false, "iir": true, "st": "0:0:0",
                   "upi": [{"uid": 1001, "pn": 1, "pos": 1, "pst": 0, "c": [8, 13, 21]}, {"uid": 2002, "pn": 2, "pos": 2}],
                   "rs": [{"pn": 2, "ty": 10, "fr": 1}]}}],
["resg", {"bc": 2000, "to": 15, "rules": "1", "isolo": false, "rid": 5}],
["ubt", {"bc": 2000, "to": 15, "rules": "1", "isolo": true, "rid": 5}],
["em", {"suc": true, "du": 1001, "pl": [1, 2], "rmi": "1001,0,0,0,0,0,0,0,0,0,1,1,0,0|2002,0,0,1,0,0,2,0,1,0,2,2,3,0",
        "rd": [[1001, 500, 250000, 1, 0, "An"], [2002, -500, 900000, 1, 0, "Mai"]]}],
["err", {"ec": 21, "msg": "Chưa được"}],
["sc", {"cc": "[chào (:cuoi) bạn]", "suc": 1, "ns": "Mai", "uid": -2, "uisr": 2002, "st": "1-2-2024"}],
["ple", {"uid": 2002, "v": "3.swf"}],
["ntc", {"msg": "Chúc vui"}],
["gauil", {"uifl": [[2003, "Cúc", "", 1250000], [2004, "Dũng", "", 640000]]}],
["lug", {"lug": [2002, 2003]}],
["af", {"uid": 2002, "rec": 1001, "nn": "Mai"}],
["caf", {"uid": 2002, "ms": "1"}],
["ija", {"uid": 2002, "rec": 1001, "sor": 1, "an": "Hội", "onn": "Mai", "sid": 4, "nn": "An"}],
["iv", {"uid": 2002, "nn": "Mai", "bc": 500, "to": 20, "rules": "1", "pos": 1, "ttp": 3, "isolo": false}],
["cfi", {"cft": false, "nn": "Giang"}],
["ib", {"da": [{"id": 1, "Name": "Hoa", "imp": "a.png"}]}],
["ibc", {"da": []}],
["gpi", {"c": 5}],
["ba", {"s": 1, "an": "Mũ", "pr": "250000"}],
["shlr", {"sm": 1, "ianm": true, "iat": true, "mes": "sao"}],
["jpat", {"ianm": true, "iat": false}],
["ra", {"anc": "Xin chào cả nhà", "rpa": true}],
["stn", {"nt": 0, "uid": 2002, "nn": "Mai", "c": 500, "ln": 8}],
["mt", {"mtt": 10, "ttm": 5}],
["los", null],
["tbs", {}],
["tif", {"tid": 3, "to": 20, "bc": 500, "rules": "1", "icc": true}],
["ttau", {"ULOP": 1, "to": 2}],
["088", {"uid": 1001}],
["ult", {"ult": [[1, 0], [2, 100], [3, 300]]}],
["pm", {"cmd": 0, "pgf": 1, "cfp": 0, "stm": 0, "aw": true, "st": "0:0:1", "lc": [0, 5, 9, 14, 22, 27, 33, 36, 40, 45, 48, 50, 51],
        "upi": [{"uid": 1001, "pn": 1, "pos": 1}, {"uid": 2002, "pn": 2, "pos": 2}, {"uid": 2003, "pn": 3, "pos": 3}]}],
["pm", {"cmd": 1, "pn": 2, "awk": 3, "lc": [0, 1, 2, 3]}],
["pm", {"cmd": 2, "pn": 2, "lc": [4, 5], "em": "", "ec": ""}],
["pm", {"cmd": 3, "pn": 2, "np": 3, "ier": true}],
["pm", {"cmd": 4, "pn": 3, "np": 1, "ier": false, "iir": true}],
["pm", {"cmd": 5, "pn": 2, "ty": 10, "fr": 1, "lc": [7, 8]}],
["pm", {"cmd": 6, "pn": [1, 2], "ty": [10, -1], "fr": [1, 2]}],
["pm", {"cmd": 7, "lc": [[1, 2], [], [3], [51]]}],
["pm", {"cmd": 8, "cuter": 1, "cutee": 2, "clo": -500, "cwi": 500}],
["pm", {"cmd": 10, "pn": 1, "ier": true, "iir": true, "ihno": 1, "li": [1, 2, 3, 4]}],
["pm", {"cmd": 100, "pn": 1, "iab": true}],
["pm", {"cmd": 101, "pn": 2}],
["pm", {"cmd": 102}],
["pm", {"cmd": 202}],
["pm", {"cmd": 203, "lc": [0, 4, 8]}],
["pm", {"cmd": 19999, "lg": [{"cmd": 3, "pn": 2, "ier": false}, {"cmd": 10, "pn": 1}]}]
])";

} // namespace

// Both texts are parsed anew at each call, and the system commands come first. A new row in either
// text is enough to add a message, as nothing here counts or names them. The order matters where
// two rows are of one kind: Spoiler stores by kind, so the later row takes the place of the
// earlier one. A slip in the JSON shows only at run time, as an exception from parse() that also
// ends the construction of a Spoiler.
std::vector<Message> samples() {
    std::vector<Message> all;
    // The row [44, {"r": 5}] becomes controller 0, id 44 and the content {"r": 5}: the body is the
    // whole content, without a wrapper. The parsed array lives only as long as the loop, so the
    // values are copied out of it.
    for (auto& each : Json::parse(commands)) all.push_back({0, each[0], each[1]});
    // Extensions share controller 1 and id 0, so only the code in "c" tells them apart. The row
    // ["urd", {"rid": 5}] becomes {"c": "urd", "p": {"rid": 5}}. bodyOf() in the spoiler relies on
    // this shape when it reaches for "p". A body may also be empty, as for "ost", or null, as for
    // "los"; "p" is there all the same.
    for (auto& each : Json::parse(extensions)) all.push_back({1, 0, {{"c", each[0]}, {"p", each[1]}}});
    return all;
}

} // namespace storm
