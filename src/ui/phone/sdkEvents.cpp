/*
 * Turns what the SDK reports into panels, messages and settings: screens to open, unread counts, a
 * registered guest, muting. The handlers are registered when listeningToEvents is initialised. A
 * guest's registration starts in visitorRegister, which keeps the start code, and goes on in
 * registered when the answer comes; goOnAs then sets the account and a mark that takeNewAccount
 * reads once. In the other direction, closings holds one callback for each screen, set by
 * insertNeedCallBack2SDK and run by needCallBack2SDK.
 */
#include "base/constants/buildDef.h"
#include "base/constants/chatTypeDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/lists.h"
#include "base/records/mainCity.h"
#include "base/records/platform.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "state/city/cityCtrl.h"
#include "ui/basePanel.h"
#include "ui/login.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/accountChange.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/native.h"
#include "ui/phone/recordLiteral.h"
#include "ui/scenes.h"

using engine::Value;

static constexpr Setting<std::string> GameSettingView_newStartCode{"Game:GameSettingView:newStartCode~string", engine::Scope::Account};

namespace userSDKManager {
namespace {
// The transparent comparison lets find take a string_view without building a string.
std::map<std::string, engine::Fn<>, std::less<>> closings;  // by screen
// Waits here between visitorRegister and the answer, because the account it is to be saved for
// doesn't exist until then.
std::string newStartCode;
bool accountIsNew = false;

void openOnce(std::string_view panel, const Value& record = {}) {
    if (!VeskDSearchPanelFromManagerByName(panel)) VeskDOpenPanel(panel, record);
}
void showAchievements() {
    if (VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::CASTLE).lv < CASTLE_LV6_LIMITED) VeskDShowMsgTip(i18n("notice_0115"));
    else openOnce("rankingsView");
}

struct ScreenEvent {
    std::string_view name;
    void (*open)();
};
constexpr ScreenEvent screenEvents[] = {
    {"openRechargeView", [] { openOnce("rechargeView"); }},
    {"openEventCenterView", [] { openOnce("EventCenterView"); }},
    {"openGameMall",
     [] {
         openOnce("bagView", {{"shop", true}});
     }},
    {"openNoticeBorad", openNoticeBorad},
    {"openMailView",
     [] {
         openOnce("chatView", {{"chatChannel", gChatChannel::MAIL}});  // where all letters are
     }},
    {"showAchievements", showAchievements},
};

/// "name@true": it waits until the game comes to the front again, even when it is there now.
void screenAsked(const std::string& target) {
    // Without an "@" this is the full length, so the whole text is the name and the rest is empty.
    // "openMailView@true" is cut at 12 into the name and "@true".
    const size_t at = std::min(target.find('@'), target.size());
    const auto* event = findIn(screenEvents, std::string_view(target).substr(0, at), &ScreenEvent::name);
    if (!event) return;
    // Capturing the pointer is enough even if the opening waits, since the table lasts as long as
    // the program.
    const auto open = [event] { whenInPlay(event->open); };
    if (target.substr(at) == "@true" || !gIsGameInFrontOrBack()) atNextForeground(open);
    else open();
}

void unreadCame(const std::string& json) {
    const Value news = Value::parse(json).value_or(Value{});
    if (!news.value("success", false)) return;
    const std::string kind = news.value("msgType", "");
    MessageCount& unread = sdkMessageCount();
    // One answer changes one count and the other keeps its last value. With 2 from the faq already
    // there, 3 from the community send 5, 3 and 2.
    if (kind == "community") unread.bbsCount = wholeOf(news["count"]);
    if (kind == "faq") unread.serviceCount = wholeOf(news["count"]);
    VeskDSendMessage(
        MESSAGE_MAINCITYVIEW_SHOW_COMMUNITYCENTER_MSG{unread.bbsCount + unread.serviceCount, unread.bbsCount, unread.serviceCount});
}

void noticesCame(const std::string& command) {
    const size_t at = std::min(command.find('@'), command.size());
    const auto number = [](std::string_view text) { return Value::parse(text).value_or(Value{}).whole(); };
    // "4@2" sends 4 and 2 and stores the 2. Without an "@" the second part is empty: the stored
    // count becomes 0, while the message carries no count at all.
    const auto count = number(command.substr(std::min(at + 1, command.size())));
    sdkMessageCount().noticeCount = count.value_or(0);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_BULLETINBOARD_MSG{number(command.substr(0, at)), count});
}

/// The new account comes with an authorisation of its own: the guest's would not let it in.
void registered(const std::string& json) {
    const Value answer = Value::parse(json).value_or(Value{});
    const std::string user = answer.value("userId", "");
    if (user.empty()) return VeskDShowMsgTip(answer.value("errorMsg", i18n("err_text_1")));
    // Must come before the setting is written: the start code is stored by account, and would
    // otherwise land with the guest.
    goOnAs({user, account().deviceId, answer.value("authId", "")});
    VeskDConfigSet(GameSettingView_newStartCode, newStartCode);
    VeskDShowLoginView();
}

void muteChanged(const std::string& muted) {
    if (muted == "true") gIsGameSoundEffectMuted = true;
    // The SDK may end its muting only when the player's own effects volume is above zero. Texts
    // other than "true" and "false" change nothing.
    if (muted == "false" && AudioEngine::getEffectsVolume() > 0) gIsGameSoundEffectMuted = false;
}

const bool listeningToEvents = [] {
    engine::onPhone("userSDKManager_SDK2ScriptEventDispose", screenAsked);
    engine::onPhone("userSDKManager_sdkMessageCallBack", unreadCame);
    engine::onPhone("userSDKManager_sdkNoticeBoardMessageCallBack", noticesCame);
    engine::onPhone("userSDKManager_visitorRegister", registered);
    engine::onPhone("UserSDKManager_ControlMuteVar", muteChanged);
    engine::onPhone("userSDKManager_attGrantedComplete", [](const std::string&) { VeskDSendMessage(MESSAGE_IOS_ATT_GRANTED_FIN{}); });
    engine::onPhone("userSDKManager_ObbDownloadCallBack", [](const std::string& text) {
        // The text is a record literal and not JSON. The message points at a local record that
        // ends with this block, so a listener must not keep the pointer.
        if (const auto record = readRecordLiteral(text)) VeskDSendMessage(MESSAGE_RECEIVE_OBB_MSG{&*record});
    });
    return true;
}();
}  // namespace

void insertNeedCallBack2SDK(std::string_view viewName, engine::Fn<> func) {
    if (viewName.empty() || !func) return;
    // A later callback for the same screen replaces the earlier one. The mark below reaches only a
    // panel that is open already.
    closings[std::string(viewName)] = std::move(func);
    if (basePanel* panel = VeskDSearchPanelFromManagerByName(viewName)) panel->needCallBack2SDK = true;
}
bool needCallBack2SDK(std::string_view viewName) {
    const auto found = closings.find(viewName);
    if (found == closings.end()) return false;
    // Taken out and erased before the call, so it runs once, and the callback may register a new
    // one for the same screen without losing it.
    const auto func = std::move(found->second);
    closings.erase(found);
    func();
    return true;
}
void cleanCallBack2SDK() { closings.clear(); }

void visitorRegister(std::string_view code) {
    newStartCode = code;
    callNative({"visitorRegister"});
}
void goOnAs(Account account) {
    setAccount(std::move(account));
    accountIsNew = true;
}
bool takeNewAccount() { return std::exchange(accountIsNew, false); }
MessageCount& sdkMessageCount() {
    static MessageCount unread;
    static std::string whose;
    const std::string& user = userid();
    // The counts are cleared only when one known user follows another. Logging out leaves them
    // alone, and counts that came before the first login go to whoever logs in.
    if (!user.empty() && !whose.empty() && user != whose) unread = {};
    if (!user.empty()) whose = user;
    return unread;
}
}  // namespace userSDKManager
