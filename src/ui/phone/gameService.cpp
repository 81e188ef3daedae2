/*
 * Connects the game with three services of the phone: achievements, links that open a screen, and
 * friends. Requests go out through callAndroid(), callIos() or callNative(), and answers come back
 * later through handlers that engine::onPhone() registers by name. These handlers are registered
 * while static variables are initialised, thus before an init() can run; on iOS each init() then
 * tells the native side which names to call. Links are matched against a table and open a panel,
 * while lists of friends are sent on as messages. On desktop the achievements and links do nothing
 * here, but friends are answered by the running Realm.
 */
#include "ui/phone/gameService.h"

#include "base/constants/errDef.h"
#include "base/constants/SDKDef.h"
#include "base/gameMessageManager.h"
#include "base/records/platform.h"
#include "engine/phone/phone.h"
#include "engine/store/table.h"
#include "state/player/achievementctrl.h"
#include "state/trade/fbTreasureCtrl.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"

using engine::Value;

// Links and friends use these two native classes as well, not just the achievements. Desktop gets
// the Android name, which does no harm because the calls end before they use it.
static NativeMethod service(std::string_view method) {
    return {method, Gives::Nothing, engine::platform() == engine::Platform::Ios ? "GameCenterBridge" : "AchievementModule"};
}

// --- Achievements

namespace achievementModule {
static bool bound = false;
// The variable exists for the sake of its initialiser, which registers the handlers. The iOS name
// has to stay the same as the one that init() hands over.
static const bool listening = [] {
    engine::onPhone("achievementModule_adnroid_callBackisConnect", [](const std::string& answer) { bound = answer == "true"; });
    // Android has to say exactly "true", while on iOS any text counts as connected except an empty
    // one and "false".
    engine::onPhone("achievementModule_ios_callBackisConnect",
                    [](const std::string& answer) { bound = !answer.empty() && answer != "false"; });
    return true;
}();

bool isBound() { return bound; }
void init() {
    callAndroid(service("initGoogleAchi"));
    callIos(service("registCallBackFunc"), {{"isConnectCallBack", "achievementModule_ios_callBackisConnect"}});
    // Comes after the registration, so that the answer has a function to go to.
    callIos(service("judgeConnect"));
}
// Both calls can stand together, as each returns at once on a platform that isn't its own.
void unlockAchi(std::string_view id) {
    callAndroid(service("unlockAchi"), {id});
    callIos(service("unlockAchievement"), {{"pid", id}, {"percent", "100"}});
}
void showAchiBoard() {
    callAndroid(service("showGoogleAchi"));
    callIos(service("openGameCenter"));
}
void upLoadList() {
    std::string all;
    for (const auto& each : VeskDGetCtrl<achievementctrl>().getAchievementData())
        for (const std::string& id : achiProductRead::getForwardListID(each.id, each.cur >= each.total)) {
            // iOS is told of each achievement by itself, Android of all in one text: the ids a, b
            // and c become "a,b,c".
            all += (all.empty() ? "" : ",") + id;
            callIos(service("unlockAchievement"), {{"pid", id}, {"percent", "100"}});
        }
    if (!all.empty()) callAndroid(service("upDateGoogleAchiList"), {all});
}
}  // namespace achievementModule

// --- Links

namespace deepLinking {
namespace {
/// Which screen a link opens, and of the chat which channel.
struct Row {
    std::string link, scheme, host, param, panel;
    int chatChannel = 0;
    COLUMNS(link, scheme, host, param, panel, chatChannel)
};
const engine::Table<Row> workingSheet("deepLinking_config");
// Filled by the Android handler alone, and kept until handlURL() takes up a link.
std::string waitingUrl;
bool isWaiting = false;

// Splits at the first separator. Without one, the whole text comes first and the second part is
// empty. Both parts are views into the text, which has to outlive them.
std::pair<std::string_view, std::string_view> cut(std::string_view text, std::string_view separator) {
    const size_t at = text.find(separator);
    return at == text.npos ? std::pair(text, std::string_view()) : std::pair(text.substr(0, at), text.substr(at + separator.size()));
}
const bool listening = [] {
    engine::onPhone("DeepLinking_Android_CallBackisDeepLinking", [](const std::string& url) {
        waitingUrl = url;
        // The flag is reset as it is read, so one request follows one link at most. A link that
        // nobody waits for stays in waitingUrl for getUrlAndRun().
        if (std::exchange(isWaiting, false)) handlURL(url);
    });
    engine::onPhone("DeepLinking_Ios_CallBackisDeepLinking", [](const std::string& url) {
        if (VeskDCurrentSceneShowView()) handlURL(url);  // the city asks again for one that came before
    });
    return true;
}();
}  // namespace

Link readLink(std::string_view url) {
    const auto [scheme, rest] = cut(url, "://");
    const auto [host, path] = cut(rest, "/");
    const auto [param, arguments] = cut(cut(path, "/").first, "?");
    return {std::string(scheme), std::string(host), std::string(param), std::string(cut(arguments, "?").first)};
}
std::map<std::string, std::string> splitTheArgList(std::string_view argList) {
    std::map<std::string, std::string> record;
    while (!argList.empty()) {
        const auto [piece, rest] = cut(argList, "&");
        const auto [key, value] = cut(piece, "=");
        // A key that comes twice keeps its last value, and one without "=" gets an empty value:
        // "a=1&b&a=2" gives a=2 and an empty b. Nothing is unescaped.
        record[std::string(key)] = cut(value, "=").first;
        argList = rest;
    }
    return record;
}

void init() {
    callAndroid({"getAppLink", Gives::Nothing, "JavaUtils"});
    callIos(service("registDeepLinkingCallBackFunc"), {{"deepLinkingCallBack", "DeepLinking_Ios_CallBackisDeepLinking"}});
}
void req4Link(bool needWaiting) {
    // Set before the request, so that the handler finds it even if the answer comes during the
    // call. The iOS handler doesn't look at it.
    isWaiting = needWaiting;
    callAndroid({"post2scriptAppLink", Gives::Nothing, "JavaUtils"});
    callIos(service("callBack2ScriptDeepLinking"));
}
void getUrlAndRun() {
    if (engine::platform() == engine::Platform::Android) handlURL(waitingUrl);
}
// The link is taken by value because getUrlAndRun() passes waitingUrl itself, which is emptied
// first.
void handlURL(std::string url) {
    waitingUrl.clear();
    // For an empty or blank text the search gives npos, and npos + 1 wraps to 0, so everything is
    // erased and the check of the parts below returns.
    url.erase(url.find_last_not_of(" \t\r\n") + 1);
    const Link link = readLink(url);
    if (link.scheme.empty() || link.host.empty() || link.param.empty()) return;
    for (const Row& row : workingSheet.rows()) {
        if (row.scheme != link.scheme || row.host != link.host || row.param != link.param) continue;
        Value record = *Value::parse("{}");
        for (const auto& [key, value] : splitTheArgList(link.argList)) record.set(key, value);
        // Written after the arguments of the link, so that the table has the last word on the
        // channel. 0 means that the row names none.
        if (row.chatChannel) record.set("chatChannel", row.chatChannel);
        log2server(link.host, "open", link.param);
        // A panel that is already open stays as it is and doesn't get the record. The event is
        // logged in either case. The first row that fits ends the search.
        if (!VeskDSearchPanelFromManagerByName(row.panel)) VeskDOpenPanel(row.panel, record);
        return;
    }
}
void log2server(std::string_view host, std::string_view event, std::string_view eventID, const Value& otherArg) {
    userSDKManager::logEvent(gSDKDef::TDonEvent::ad_deeplinking,
                             {{"host", host}, {"event", event}, {"eventID", eventID}, {"otherArg", otherArg}});
}
}  // namespace deepLinking

// --- Friends

namespace facebookFriendModule {
namespace {
/// Lists come with names as keys, numbers also as texts. Of what can't be read the flag is 0.
SocialFriends readFriends(const std::string& json) {
    const Value answer = Value::parse(json).value_or(Value{});
    SocialFriends friends{.flag = int(wholeOf(answer["flag"]))};
    const auto add = [&](const Value& each) {
        // strtoll() gives 0 for an empty text or one without a number in front, so a friend
        // without a readable fUserID has 0 here.
        const Uid plays = std::strtoll(each.value("fUserID", "").c_str(), nullptr, 10);
        friends.friendList.push_back({each.value("fID", ""), each.value("fName", ""), each.value("fHead", ""), plays});
    };
    // The list may be an object, whose names are of no interest, or a plain array, so both kinds
    // of content are gone through.
    for (const auto& [key, each] : answer["friendList"].fields()) add(each);
    for (const Value& each : answer["friendList"].items()) add(each);
    return friends;
}
template <class M>
void listen(std::initializer_list<const char*> names) {
    for (const char* name : names) engine::onPhone(name, [](const std::string& json) { VeskDSendMessage(M{readFriends(json)}); });
}
const bool listening = [] {
    listen<MESSAGE_FACEBOOK_FLAGBACK_MSGARRIVED>(
        {"FacebookFriendModule_Android_BackJoinedFriends", "FacebookFriendModule_IOS_BackJoinedFriends"});
    listen<MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS>(
        {"FacebookFriendModule_Android_BackAllFriends", "FacebookFriendModule_IOS_BackAllFriends"});
    listen<MESSAGE_FACEBOOK_FLAGBACK_ALLNEXTFRIENDS>(
        {"FacebookFriendModule_Android_BackAllNextFriends", "FacebookFriendModule_IOS_BackAllNextFriends"});
    // What the answer says isn't read; it sends the same message as a return to the foreground.
    engine::onPhone("FacebookFriendModule_IOS_AuthorizeorBindBack", [](const std::string&) { onEnterForeground(); });
    return true;
}();
}  // namespace

void init() {
    // These names have to match those that the handlers above are registered under.
    callIos(service("registFacebookCallBackFunc"), {{"funcJoinedFri", "FacebookFriendModule_IOS_BackJoinedFriends"},
                                                    {"funcAllFri", "FacebookFriendModule_IOS_BackAllFriends"},
                                                    {"funcNextFri", "FacebookFriendModule_IOS_BackAllNextFriends"},
                                                    {"funcAuthorizeorBind", "FacebookFriendModule_IOS_AuthorizeorBindBack"}});
}

/// Where there is no phone, the kingdom answers in place of the network.
static bool isPlayed() { return engine::platform() == engine::Platform::Desktop; }
template <class M>
static void play(SocialFriends (*answer)(const Realm& realm)) {
    // The answer is worked out within a request to the Realm and posted from there, so callers get
    // it as the same message M that a phone's answer would bring.
    Realm::running().request("friends", {}, [=](Realm& realm) {
        realm.post(M{answer(realm)});
        return gErrDef::Err_None;
    });
}
static int playedPage = 0;

void getJoinedFriends() {
    if (isPlayed()) play<MESSAGE_FACEBOOK_FLAGBACK_MSGARRIVED>(friendNetwork::joinedFriends);
    else callNative(service("getFBJoinedFriends"));
}
void getFBAllFriends(bool isNext) {
    // Captures nothing, because play() takes a plain function pointer. The page number is static
    // and is read when the request runs, after the next line has set it.
    const auto page = [](const Realm& realm) { return friendNetwork::friendsPage(realm, playedPage); };
    // A fresh start goes to page 0 and each further call one on: false, true, true ask for 0, 1,
    // 2.
    playedPage = isNext ? playedPage + 1 : 0;
    if (!isPlayed()) callNative(service(isNext ? "getFBNextFriends" : "getFBAllFriends"));
    else if (isNext) play<MESSAGE_FACEBOOK_FLAGBACK_ALLNEXTFRIENDS>(page);
    else play<MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS>(page);
}
// The cast gives both branches the type void, which the conditional operator needs here.
void authorize4FB() { isPlayed() ? friendNetwork::connect() : void(callNative(service("authorize4FB"))); }
void call4HelpFB(std::string_view message, std::string_view ids) {
    if (isPlayed()) friendNetwork::callForHelp(ids);
    else callNative(service("call4HelpFB"), {{"message", message}, {"friendsList", ids}});
}
void onEnterForeground() { VeskDSendMessage(MESSAGE_FACEBOOK_FLAGBACK_TREASUREREAUTHORIZE{}); }
void recordInfo(const Value& record) {
    Value told = *Value::parse("{}");
    // Copies just these fields, and those that are missing stay out of the event instead of going
    // along empty.
    for (const char* field : {"type", "chestlv", "chestsc", "chestscMax", "ouid"})
        if (!record[field].isNothing()) told.set(field, record[field]);
    userSDKManager::logEvent(gSDKDef::TDonEvent::facebook_treasure_log, told);
}
}  // namespace facebookFriendModule
