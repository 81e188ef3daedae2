/*
 * Sends avatar requests to the native side and takes in its answers. The public functions only
 * start something; results come later through the handlers that listeningToAvatars registers,
 * which store the upload's time and status, hand pictures to the head manager or show a tip.
 * getAvatarLastTime doesn't ask anyone: it reads what the last answer left in the two settings, so
 * updateColdDownTime has to come before it for fresh values.
 */
#include "base/records/platform.h"
#include "base/records/serverTime.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/phone/phone.h"
#include "state/realm/realm.h"
#include "ui/nodes/heads.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

static constexpr Setting<int64_t> avatarDiyCfg_status{"System:avatarDiyCfg:status~integer", engine::Scope::Player};
static constexpr Setting<int64_t> avatarDiyCfg_uploadTime{"System:avatarDiyCfg:uploadTime~integer", engine::Scope::Player};

namespace userSDKManager {
namespace {
std::string avatarOwner() { return std::to_string(Realm::running().uid()); }

void cooldownCame(const Value& answer) {
    // An answer without a player counts as one's own. One for another player is dropped, or it
    // would overwrite the cooldown of whoever is playing now.
    if (answer.value("playerID", avatarOwner()) != avatarOwner()) return;
    VeskDConfigSet(avatarDiyCfg_uploadTime, wholeOf(answer["uploadTime"]));
    VeskDConfigSet(avatarDiyCfg_status, wholeOf(answer["status"]));
    VeskDSendMessage(MESSAGE_LORDINFO_AVATAR_UPDATE{});
}
void tellUpload(const Value& answer) {
    if (answer.value("isSuccess", false)) {
        cooldownCame(answer);
        VeskDSendMessage(MESSAGE_LORDINFO_AVATAR_UPLOAD_SUCCESS{});
        return VeskDShowMsgTip(i18n("game_avatar_submit_success_tooltip"));
    }
    const int64_t error = wholeOf(answer["error"]);
    // Which error stands for missing camera access depends on the platform: 1001 on both, 1000
    // only on iOS and 1007 only elsewhere.
    const bool noAccess = error == 1001 || error == (engine::platform() == engine::Platform::Ios ? 1000 : 1007);
    VeskDShowMsgTip(i18n(noAccess ? "tips_noCameraAccess" : "game_avatar_submit_fail_tooltip"));
}
void uploaded(const std::string& json) {
    if (const auto answer = Value::parse(json)) tellUpload(*answer);
    // Goes out after a failure or an unreadable answer too, so the views are refreshed however the
    // upload ended.
    VeskDSendMessage(MESSAGE_LORDINFO_AVATAR_UPDATE{});
}

/// "avatar/2020/abc.jpg" is the big picture of "/avatar/2020/108x108_abc.jpg".
std::string smallKey(std::string path) {
    path.insert(0, "/");
    // Adding a slash and then collapsing doubled ones gives "avatar/a.jpg" and "/avatar//a.jpg"
    // the same key. A path that ends in a slash has no file name and gets no size prefix.
    path.erase(std::ranges::unique(path, [](char one, char next) { return one == '/' && next == '/'; }).begin(), path.end());
    return path.ends_with('/') ? path : path.insert(path.rfind('/') + 1, "108x108_");
}
void downloaded(const std::string& answer, bool isBig) {
    // Without the separator there is only one part, the path, and no picture to set. Only a big
    // picture then sends a message; a small one is passed over silently.
    const auto parts = VeskDStringsSplit(answer, "@avatar_split@").value();
    const std::string path(parts.front());
    // A big picture is filed under the key of its small one, so both are found by the same name.
    if (parts.size() > 1) VeskDSetHeadToManager(isBig ? smallKey(path) : path, std::string(parts[1]), isBig);
    else if (isBig) VeskDSendMessage(MESSAGE_LORDINFO_BIG_HEAD{});
}

const bool listeningToAvatars = [] {
    engine::onPhone("userSDKManager_popSelectAvatarMenuSuccess", uploaded);
    engine::onPhone("userSDKManager_getAvatarLastTimeCallBack", [](const std::string& json) {
        if (const auto answer = Value::parse(json); answer && !answer->isNothing()) cooldownCame(*answer);
    });
    engine::onPhone("userSDKManager_downloadAvatarCallBack", [](const std::string& answer) { downloaded(answer, false); });
    engine::onPhone("userSDKManager_downloadBigAvatarCallBack", [](const std::string& answer) { downloaded(answer, true); });
    engine::onPhone("userSDKManager_reportAvatarBack", [](const std::string& answer) {
        // Only the exact text "false" counts as a failure; every other answer is shown as success.
        VeskDShowMsgTip(i18n(answer == "false" ? "game_avatar_report_fail_tooltip" : "game_avatar_report_success_tooltip"));
    });
    return true;
}();
}  // namespace

void pickAvatar() {
    if (isSDKLogin()) callNative({"pickAvatar"});
}
void captureAvatar() {
    if (isSDKLogin()) callNative({"captureAvatar"});
}
void popSelectAvatarMenu() { callNative({"popSelectAvatarMenu"}); }
void downloadAvatar(std::string_view url) { callNative({"downloadAvatar"}, {{"url", url}}); }
void downloadBigAvatar(std::string_view url) { callNative({"downloadBigAvatar"}, {{"url", url}}); }
void updateColdDownTime() {
    // Android is given the player's id, while iOS is asked without one.
    callAndroid({"getAvatarLastTime"}, {avatarOwner()});
    callIos({"getAvatarLastTime"});
}
AvatarUpload getAvatarLastTime() {
    constexpr int64_t pause = 7 * 86400;
    // The first value is the seconds left of the seven days. Two days after an upload it is 604800
    // - 172800 = 432000; zero or less means the pause is over, which is also the case when no
    // upload time is stored.
    return {VeskDConfigGet(avatarDiyCfg_uploadTime).value_or(0) + pause - serverTime(), VeskDConfigGet(avatarDiyCfg_status).value_or(0)};
}
void reportAvatar(std::string_view url) { callNative({"reportAvatar"}, {{"url", url}}); }
}  // namespace userSDKManager
