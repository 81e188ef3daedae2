#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Servers, languages and machines that development builds offer, and login endpoints beside the usual one.
/// Every address is this machine's unless the environment names another: GAME_HOST_ and the role in capitals, as in GAME_HOST_PRODUCTION.
namespace gSvrlist {
struct Endpoint {
    std::string ip;
    int port;
};
struct Server {
    std::string ip;
    int port;
    std::string name;
    int index;          // from 1, as in the next two
};
struct Language {
    std::string_view name, lang;
    int index;
};
struct Machine {
    std::string name, ip;
    int index;
};

const std::vector<Server>& serverConfig();
const std::vector<Language>& langConfig();
/// The developers' machines: the console debugs there, and fetches changed files from there.
const std::vector<Machine>& ipConfig();
/// The designers, each with a data set of his own. Wib has none.
std::span<const std::string_view> planList();

/// Where to log in when the usual server doesn't answer, and while the account plays a pyramid war. Their settings may name a port too.
Endpoint reserveIpConfig();
Endpoint pwIpConfig();
}
