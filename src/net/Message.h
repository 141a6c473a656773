#pragma once
#include <nlohmann/json.hpp>
#include <string>

namespace net {

using Json = nlohmann::json;

// One frame of the game server, in either direction.
struct Message {
    int controllerId = -1; // 0: system commands, 1: extension messages
    int requestId = -1;    // which system command
    Json content;
};

// An extension message: a code such as "jr" or "pm", and its parameters.
struct RequestCommand {
    std::string command;
    Json content = Json::object();
};

} // namespace net
