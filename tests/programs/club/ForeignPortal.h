#pragma once
#include "club/Portal.h"

namespace club::foreign {

// What the portal of a foreign club does otherwise; Portal.cpp asks here. It knows of programs only what the
// protocol tells everybody: see the lists in the folder `foreign`.

constexpr int firstId = 1'730'000'000; // of its accounts

// The settings of the web API, with the templates that the club at home has.
net::Json configuration(net::Json templates, const WebServer& web,
                        const std::map<int, std::string>& gameServers);
// Texts, games, icons and art.
void serveFiles(Portal& portal);

// It knows by a cookie which program asks; empty where none has come.
std::string sessionOf(const Asked& asked);
std::string newSession();
std::string cookie(const std::string& session); // that tells a program

// What this club calls an API of the club at home, and what was asked in that one's names.
std::string named(const std::string& api);
Portal::Form understood(Portal::Form form);
// The answer of an API as this club writes it.
std::string answer(const std::string& api, net::Json reply);

// As its servers write: large real numbers like 1.25E7, letters outside ASCII as escapes, members from Z to
// A.
std::string written(const net::Json& value);
// Its art: the same drawings in other colours, as large as they show.
std::string repainted(const std::string& png);

} // namespace club::foreign
