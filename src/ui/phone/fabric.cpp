/*
 * Passes script errors, log lines and events on to the native crash reporter. For an error,
 * allSet() takes a digest of message and stack and counts it in reportPool, and
 * arrangeStrackInfo() turns the stack's text into the frames of the report. Facts about device and
 * player go out after the error itself; static variables remember what was sent, so that these
 * facts aren't repeated with each error. Log lines and events go straight through, without asking
 * isFabricEnable().
 */
#include "ui/phone/fabric.h"

#include <regex>

#include "base/constants/installation.h"
#include "base/text/format.h"
#include "engine/store/files.h"
#include "state/player/gametop.h"
#include "ui/phone/language.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace fabric {
namespace {
std::map<std::string, int> reportPool;  // how often, by the digest of message and stack

void reportErrSupport(std::string_view key, std::string_view value) { callNative({"reportErrSupport"}, {{"key", key}, {"val", value}}); }
void setUserId(std::string_view id) { callNative({"setFabricUserId"}, {{"userid", id}}); }

/// Once in each run.
void reportDeviceInfo() {
    static bool haveSentDeviceInfo = false;
    if (std::exchange(haveSentDeviceInfo, true)) return;
    reportErrSupport("deviceModel", VeskDGetDeviceModel());
    reportErrSupport("systemVersion", VeskDGetSystemVersion());
    for (const char* version : {"hotVersion", "baseVersion", "preVersion"}) reportErrSupport(version, GAME_VERSION);  // nothing is updated
    reportErrSupport("gameName", VeskDGetGameName());
}

/// Whenever another plays, or elsewhere.
void reportDeviceInfoChange() {
    static std::string haveSentDeviceChangeInfo;
    const Uid player = gametop::getPlayerID();
    const std::string user = player ? std::to_string(player) : "?";
    Value identity{
        {"userID", user}, {"qarvoID", userSDKManager::userid()}, {"kingDom", player ? std::to_string(gametop::getKingdomID()) : "?"}};
    if (userSDKManager::isBeta()) identity.set("serverInfo", installationSetting("GAME_LOGIN_HOST", "?"));
    // Stores the new text and compares the old one with it in one step. The first call finds an
    // empty string, which no JSON text equals, so it sends; later calls send all the fields again
    // once one of them differs.
    if (std::exchange(haveSentDeviceChangeInfo, identity.json()) == identity.json()) return;
    // text() is dereferenced unchecked, so whatever goes into identity has to be a text; the
    // numbers pass through to_string() for that.
    for (const auto& [key, value] : identity.fields()) reportErrSupport(key, *value.text());
    setUserId(user);
}

// The pattern needs a group, whose text is returned. Both ends are passed as pointers because a
// string_view need not end with a zero.
std::string firstMatch(std::string_view text, const char* pattern, std::string otherwise = {}) {
    std::cmatch found;
    return std::regex_search(text.data(), text.data() + text.size(), found, std::regex(pattern)) ? found[1].str() : otherwise;
}
/// The place in the program that a part of a line names.
StackFrame analyzeBlock(std::string_view text) {
    if (text.find("[C]") != text.npos) return {.file = "[C]"};
    return {.file = firstMatch(text, "/([A-Za-z0-9]+\\.[A-Za-z0-9]+)", "?"), .line = firstMatch(text, ":([0-9]+)")};
}
std::optional<StackFrame> readFrame(std::string_view line) {
    constexpr std::string_view inFunction = "in function";
    if (const size_t at = line.find(inFunction); at != line.npos) {
        const std::string_view callee = line.substr(at + inFunction.size());
        // Just the part before the words is searched for file and line, else a number behind them
        // could pass for the line. "/ui/flow.lua:12: in function 'run'" gives flow.lua, 12 and
        // run; with "in function </ui/flow.lua:30>" func is "?" and funcline 30.
        StackFrame frame = analyzeBlock(line.substr(0, at));
        frame.func = firstMatch(callee, "'([^']*)'", "?");
        frame.funcline = firstMatch(callee, ":([0-9]+)");
        return frame;
    }
    if (line.find("in main chunk") != line.npos) {
        StackFrame frame = analyzeBlock(line);
        frame.func = "main chunk";
        return frame;
    }
    // A tail call keeps "?" as its file. A line of no known kind gives nothing, and
    // arrangeStrackInfo() leaves it out.
    return line.find("tail call") != line.npos ? std::optional(StackFrame{.func = "(tail call)"}) : std::nullopt;
}

Value reportOf(const std::string& errorMsg, const std::string& errorStack, const std::string& key) {
    const auto lineOr = [](const std::string& line) { return line.empty() ? Value(-1) : Value(line); };
    std::vector<Value> frames{{{"file", "flow"}, {"func", errorMsg}, {"funcline", 0}, {"line", 0}}};
    for (const StackFrame& each : arrangeStrackInfo(errorStack))
        frames.push_back({{"file", each.file}, {"func", each.func}, {"funcline", lineOr(each.funcline)}, {"line", lineOr(each.line)}});
    return {{"errHead", errorMsg + " :errMd5 = " + key + ":stack = " + errorStack}, {"errStack", Value::list(std::move(frames))}};
}
}  // namespace

std::vector<StackFrame> arrangeStrackInfo(std::string_view stack) {
    std::vector<StackFrame> frames;
    while (!stack.empty()) {
        const size_t end = std::min(stack.find('\n'), stack.size());
        if (auto frame = readFrame(stack.substr(0, end))) frames.push_back(std::move(*frame));
        // The last line may lack a line break, and remove_prefix() must not go beyond the size. Of
        // a last line with 5 characters end is 5, and min(6, 5) takes just these, which ends the
        // loop.
        stack.remove_prefix(std::min(end + 1, stack.size()));
    }
    return frames;
}

void allSet(const std::string& errorMsg, const std::string& errorStack, std::string_view stpMsg) {
    if (!userSDKManager::isFabricEnable()) return;
    const std::string key = engine::md5(errorMsg + errorStack);
    // A new digest starts at 0 in the map, so 1 marks its first time.
    const int count = ++reportPool[key];
    if (count == 1) {
        callNative({"reportScriptErr"}, {{"info", reportOf(errorMsg, errorStack, key).json()}});
        reportErrSupport("Stp:" + key, stpMsg);
    }
    reportErrSupport("Exception:" + key, std::to_string(count));
    reportDeviceInfo();
    reportDeviceInfoChange();
}
void log(std::string_view line) { callNative({"logFabric"}, {{"log", line}}); }
void postEvent2Fabric(std::string_view eventName, std::string_view key, const Value& value) {
    if (!value.number() && !value.text()) return;
    // The native side has a method for each type, since the type of the value also decides the
    // signature on Android.
    callNative({value.text() ? "postEvent2FabricByStringValue" : "postEvent2FabricByIntValue"},
               {{"eventName", eventName}, {"key", key}, {"value", value}});
}
}  // namespace fabric
