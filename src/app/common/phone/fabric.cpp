/*
 * Groups script errors by the digest of their message and stack and passes them to the crash
 * reporter through callNative. After each error the count for its digest goes out, followed by
 * whatever has changed about the device and player. All of this is remembered in memory, so a new
 * run starts again at one.
 */
#include "app/common/phone/fabric.h"

#include "app/common/phone/native.h"
#include "app/common/phone/userSDKManager.h"
#include "app/constdef/installation.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "state/player/gametop.h"

using engine::Value;

namespace {
std::map<std::string, int> reported;  // how often, by the digest of message and stack

void note(std::string_view key, std::string_view value) { callNative({"reportErrSupport"}, {{"key", key}, {"val", value}}); }

/// The device once, the player whenever it is another.
void noteWhere() {
    static bool deviceKnown = false;
    static std::string lastPlayer;
    // The flag is set before the device is asked, so a fact that got no answer stays "?" for the
    // whole run.
    if (!std::exchange(deviceKnown, true)) {
        for (const char* fact : {"model", "system"}) {
            const auto answer = engine::ask("device", fact);
            note(fact == std::string_view("model") ? "deviceModel" : "systemVersion", answer && answer->text() ? *answer->text() : "?");
        }
        note("baseVersion", installationSetting("GAME_VERSION", "1.0.0"));
    }
    const std::string player = std::to_string(gametop::getPlayerID());
    // Stores the new id and compares the old one. lastPlayer starts empty and an id never is, so
    // the first call passes.
    if (std::exchange(lastPlayer, player) == player) return;
    note("userID", player);
    note("kingDom", std::to_string(gametop::getKingdomID()));
    callNative({"setFabricUserId"}, {{"userid", player}});
}
}  // namespace

void fabric::allSet(const std::string& errorMsg, const std::string& errorStack, std::string_view stpMsg) {
    if (!userSDKManager::isFabricEnable()) return;
    const std::string key = engine::md5(errorMsg + errorStack);
    // A new key starts at 0, so the third arrival of an error sends only "Exception:" with its
    // digest and 3.
    const int count = ++reported[key];
    if (count == 1) {
        const Value report{{"errHead", errorMsg + " :errMd5 = " + key + ":stack = " + errorStack}};
        callNative({"reportScriptErr"}, {{"info", report.json()}});
        note("Stp:" + key, stpMsg);
    }
    note("Exception:" + key, std::to_string(count));
    noteWhere();
}
void fabric::log(std::string_view line) { callNative({"logFabric"}, {{"log", line}}); }
