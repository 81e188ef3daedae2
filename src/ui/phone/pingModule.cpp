#include "ui/phone/pingModule.h"

#include "base/constants/installation.h"
#include "engine/net/net.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"
#include "state/realm/accountService.h"
#include "ui/phone/userSDKManager.h"

namespace {
constexpr int limitBout = 3, failed = 30000;  // ms
struct {
    int total = 0, bout = 0;
} totalMs;
const engine::OwnerId owner = engine::ownerKey("pingModule");

/// A host by its name; an address with its scheme is taken as it stands.
std::string address(const char* setting) {
    const std::string host(installationSetting(setting));
    return host.empty() || host.find("://") != host.npos ? host : "https://" + host;
}

void report() {
    const int average = (totalMs.total + totalMs.bout - 1) / totalMs.bout;
    const std::string url = address("GAME_REPORT_HOST") + "/index.php?s=RecordTime/accept/uid/" +
                            engine::urlEncode(userSDKManager::userid()) + "/time/" + std::to_string(average);
    engine::http({.url = url}, owner, [](const engine::HttpReply&) { totalMs = {}; });
}

void ping() {
    const double asked = engine::wallSeconds();
    engine::http({.url = address("GAME_LOGIN_HOST") + "/?" + accountService::secret()}, owner, [asked](const engine::HttpReply& reply) {
        const bool answered = reply.status >= 200 && reply.status <= 206;
        totalMs.total += answered ? int(std::ceil((engine::wallSeconds() - asked) * 1000)) : failed;
        if (++totalMs.bout < limitBout) ping();
        else report();
    });
}
}  // namespace

void pingModule::start() {
    if (!totalMs.bout && !address("GAME_LOGIN_HOST").empty() && !address("GAME_REPORT_HOST").empty()) ping();
}
