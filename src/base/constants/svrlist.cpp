/*
 * Builds the lists of servers, languages and machines for the current edition, and the two extra
 * login endpoints. Each address comes from host, which turns a role into a setting's name. The
 * lists are built on first use and then kept, so a setting changed later doesn't reach them,
 * whereas the endpoints ask for theirs on each call.
 */
#include "base/constants/svrlist.h"

#include "base/constants/edition.h"
#include "base/constants/installation.h"

namespace gSvrlist {

// For "MATCH" this asks for GAME_HOST_MATCH, and falls back to 127.0.0.1.
static std::string host(std::string_view role) {
    return std::string(installationSetting(("GAME_HOST_" + std::string(role)).c_str(), "127.0.0.1"));
}

namespace {
struct Row {
    std::string_view role;
    int port;
    std::string_view name;
};
}

// Rows that share a role share its host and differ by port: one setting, GAME_HOST_OFFICE, moves
// all eight OFFICE rows. The order gives each server its index, so a row put in the middle
// renumbers those after it.
static constexpr Row yulServers[] = {
    {"TEST", 10000, "YUL_内网测试服"},
    {"OFFICE", 13020, "YUL_dev 1"},
    {"OFFICE", 13040, "YUL_dev 2"},
    {"OFFICE", 13060, "YUL_dev 3"},
    {"OFFICE", 13080, "YUL_dev 4"},
    {"OFFICE", 13160, "YUL_dev 5"},
    {"OFFICE", 13222, "YUL_dev 6"},
    {"OFFICE", 13140, "YUL_策划"},                          // designers
    {"OFFICE", 13000, "YUL_热更"},                          // changed files
    {"STRESS_TEST", 10000, "YUL_内网压测服"},
    {"MATCH", 10000, "YUL_线下赛服"},                       // the pyramid war's too
    {"MATCH", 10001, "YUL_外网测试服"},                     // test server outside the office
    {"UPDATE_TEST", 10000, "YUL_外网版本更新测试服"},
    {"REVIEW", 10000, "YUL_提审服"},                        // for the stores' reviewers
    {"PRODUCTION", 10000, "YUL_正式服"},
    {"APPLICATION_TEST", 10000, "YUL_应用测试"},
    {"DEV_1", 10000, "dev 1"},
    {"DEV_2", 20000, "dev 2"},
    {"DEV_3", 10000, "dev 3"},
    {"DEV_4", 10000, "dev 4"},
    {"DEV_5", 10000, "dev 5"},
    {"DEV_6", 10000, "dev 6"},
    {"DEV_7", 10000, "dev 7"},
    {"LOCAL", 10000, "127.0.0.1:10000"},
};
static constexpr Row wibServers[] = {
    {"WIB_TEST", 10001, "WIB_内网测试服"},
    {"WIB_OFFICE", 13120, "WIB_热更"},
    {"WIB_OFFICE", 13180, "WIB_dev 1"},
    {"WIB_REVIEW", 10000, "WIB_提审服"},
    {"WIB_PRODUCTION", 10000, "WIB_正式服"},
    {"DEV_1", 20000, "dev 1"},
    {"DEV_2", 10001, "dev 2"},
    {"LOCAL", 10000, "127.0.0.1:10000"},
};

const std::vector<Server>& serverConfig() {
    static const std::vector<Server> servers = [] {
        std::vector<Server> all;
        // The span type is spelled out because the two tables differ in length, and so in type.
        // The index is worked out before the row is added: the first sees size 0 and gets 1.
        for (const Row& row : byEdition<std::span<const Row>>(yulServers, wibServers))
            all.push_back({host(row.role), row.port, std::string(row.name), static_cast<int>(all.size()) + 1});
        return all;
    }();
    return servers;
}

const std::vector<Language>& langConfig() {
    static const std::vector<Language> languages = [] {
        auto all = byEdition<std::vector<Language>>(
            {{"简体中文", "zh_cn"}, {"阿语", "arab"}, {"英文", "en"}, {"西班牙语", "es"}, {"土耳其语", "tr"}, {"法语", "fr"}, {"德语", "de"},
             {"葡萄牙", "pt"}, {"意大利", "it"}, {"俄语", "ru"}},
            {{"简体中文", "zh_cn"}, {"繁体中文", "zh_tw"}, {"阿语", "arab"}, {"英文", "en"}, {"西班牙语", "es"}, {"土耳其语", "tr"}, {"法语", "fr"},
             {"德语", "de"}, {"葡萄牙语", "pt"}, {"意大利语", "it"}, {"俄语", "ru"}, {"罗马尼亚语", "ro"}, {"日语", "ja"}, {"印度尼西亚语", "id"},
             {"越南语", "vi"}, {"波兰语", "pl"}, {"韩语", "ko"}});
        // Numbers follow the position in this edition's list and are not those of gLanguage:
        // Arabic is 2 in Yul and 3 in Wib here, but gLanguage::ARAB is 3 in both.
        for (size_t i = 0; i < all.size(); ++i) all[i].index = static_cast<int>(i) + 1;
        return all;
    }();
    return languages;
}

const std::vector<Machine>& ipConfig() {
    static const std::vector<Machine> machines = [] {
        std::vector<Machine> all;
        // Yul lists one machine, Wib twelve, from DEV_1 to DEV_12.
        for (int i = 1; i <= byEdition(1, 12); ++i) {
            const auto number = std::to_string(i);
            all.push_back({"dev " + number, host("DEV_" + number), i});
        }
        return all;
    }();
    return machines;
}

std::span<const std::string_view> planList() {
    // Static, because the returned span only points at the names and must outlive the call.
    static constexpr std::string_view designers[] = {
        "designer 1", "designer 2", "designer 3", "designer 4", "designer 5", "designer 6", "designer 7", "designer 8", "designer 9",
    };
    return byEdition<std::span<const std::string_view>>(designers, {});
}

/// "host:port", or only the host.
static Endpoint endpoint(std::string_view role) {
    const std::string address = host(role);
    const size_t colon = address.find(':');
    // "example:13020" gives port 13020. Without a colon, substr takes the whole text and the port
    // is 10000.
    return {address.substr(0, colon), colon == std::string::npos ? 10000 : std::atoi(address.c_str() + colon + 1)};
}
Endpoint reserveIpConfig() { return endpoint("PRODUCTION"); }
Endpoint pwIpConfig() { return endpoint("MATCH"); }

}
