/*
 * Carries calls between the game and the native chat of the phone. Outgoing functions pack their
 * data in the form that the native method expects and go through `Script2SDK`, which does nothing
 * when the chat is not built in. Incoming calls arrive as JSON in `called`, are decoded and passed
 * to the handler that `findChatSDKCall` gives for their name. Answers go back through `respond`
 * with the id of the request. The state kept between calls is the current chat type, whether the
 * language has been told, and the callback of the last dialog.
 */
#include "ui/phone/chat/chatSDKManager.h"

#include "base/constants/chatConst.h"
#include "base/constants/SDKDef.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "engine/text/language.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/rules/speaking.h"
#include "state/chat/translateCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/player/settingCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace chatSDKManager {
namespace {
bool languageTold = false;
// There is room for one dialog: asking a new one replaces the callback of the one before.
engine::Fn<const Value&> dialogCallBack;

NativeMethod method(std::string_view name) { return {name, Gives::Nothing, "ChatSDKManager"}; }
void Script2SDK(std::string_view name, const std::string& parameter) {
    if (isBuiltIn) callNative(method(name), {{"parameter", parameter}});
}

// Each method of the phone expects its record in one of these forms.
std::string record(const Value& data) { return data.isNothing() ? "{}" : data.json(); }
// The record as JSON, then escaped as in a URL. Which form a method gets must not be changed on
// this side alone.
std::string encoded(const Value& data) { return engine::urlEncode(record(data)); }
// JSON within JSON: {"a":1} is sent as {"parameter":"{\"a\":1}"}. Nothing becomes an empty text
// here, not "{}" as in `record`.
std::string wrapped(const Value& data) { return data.isNothing() ? "" : Value{{"parameter", data.json()}}.json(); }
Value withTextParameter(Value data) {
    // A parameter that is text already is left alone; turning it into JSON again would put it in a
    // second pair of quotes.
    if (!data["parameter"].isNothing() && !data["parameter"].text()) data.set("parameter", data["parameter"].json());
    return data;
}

Value decoded(const Value& text, bool isEncoded) {
    // What has arrived as a record needs no decoding. Text that can't be parsed becomes an empty
    // record, so handlers read their defaults.
    if (!text.text()) return text;
    return Value::parse(isEncoded ? engine::urlDecode(*text.text()) : *text.text()).value_or(Value{});
}
void called(const std::string& json) {
    const Value call = Value::parse(json).value_or(Value{});
    const ChatSDKCall handler = findChatSDKCall(call.value("name", ""));
    if (!handler) return;
    // Two layers are undone: "args" is escaped JSON, and the "parameter" inside it is JSON text
    // without escapes.
    Value request = decoded(call["args"], true);
    request.set("parameter", decoded(request["parameter"], false));
    // Handler and request are captured by value, since a delayed call runs after this function has
    // returned. The parameter is read from the captured copy, so the reference to it stays valid
    // during the call.
    const auto run = [handler, request] { handler(request, request["parameter"]); };
    if (call.value("isDelay", false)) userSDKManager::atNextForeground(run);
    else run();
}
// The variable exists for its initialiser, which subscribes to the phone's calls as the program
// starts. The name must equal the one given in `registCallBackFunc`.
const bool listeningToChat = [] {
    engine::onPhone("chatSDKManager_SDK2ScriptCallBack", called);
    return true;
}();
}  // namespace

bool isSDKVersion() {
    if (!isBuiltIn || engine::platform() == engine::Platform::Desktop) return false;
    // A setting of 0 counts as no choice, just like a missing one, and the version of
    // chatDataModuleAPI decides.
    const int64_t chosen = VeskDConfigGet(Config::chat_version).value_or(0);
    return (chosen ? chosen : int64_t{chatDataModuleAPI::getVersion()}) == gChatVersion::SDK;
}

void OpenChat(const Value& data) {
    if (!isBuiltIn) return VeskDShowMsgTip(i18n("chat_text_sdk_off"));
    currentChatType = data.value("chatType", currentChatType);
    // The language is told once until `clean`. The order of the conditions matters: `exchange`
    // runs only for a language that the phone knows, so an unknown one does not count as told.
    if (const auto language = gSDKDef::ClientLanguage(engine::language()); language && !std::exchange(languageTold, true))
        userSDKManager::setLanguage(*language);
    Script2SDK("OpenChat", record(data));
}
// Goes back to the tab last shown and asks the phone to restore its state.
void reopen() { OpenChat({{"chatType", currentChatType}, {"restoreState", true}}); }
void reopenAfter(std::string_view view) { userSDKManager::insertNeedCallBack2SDK(view, reopen); }
void Dismiss(const Value& data) { Script2SDK("Dismiss", wrapped(data)); }
void openLBS(const Value& data) { Script2SDK("openLBS", record(data)); }
void DismissLBS(const Value& data) { Script2SDK("DismissLBS", wrapped(data)); }
void cleanMessages(const Value& data) { Script2SDK("cleanMessages", wrapped(data)); }
void cleanSystemNotice(Value data) { Script2SDK("cleanSystemNotice", record(withTextParameter(std::move(data)))); }
void QuitAlliance(Value data) { Script2SDK("QuitAlliance", record(withTextParameter(std::move(data)))); }

void SendNotice(Value data) {
    if (!isSDKVersion()) return;
    // During a war this is true whatever the caller asked for.
    data.set("closeable", data.value("closeable", false) || worldMapDefine::isInWar());  // nothing may cover a battle for good
    Script2SDK("SendNotice", encoded(data));
}
void AddMessage(Value data) {
    // The parameter is made text first, then the whole record is encoded.
    if (isSDKVersion()) Script2SDK("AddMessages", encoded(withTextParameter(std::move(data))));
}
void addTagMessage(const Value& data) { Script2SDK("AddTagMessage", encoded(data)); }
void ShowMsgTip(std::string_view text) { Script2SDK("ShowMsgTip", engine::urlEncode(text)); }

void ShowSDKDialog(const SDKDialog& dialog, engine::Fn<const Value&> answered) {
    // Stored before the dialog is shown, so that the answer finds it however fast it comes. The
    // answer arrives as the call "dialogCallBack", which leads to `dialogAnswered`.
    dialogCallBack = std::move(answered);
    Script2SDK("ShowSDKDialog",
               encoded({{"showMsg", dialog.showMsg}, {"yesBtnTitle", dialog.yesBtnTitle}, {"noBtnTitle", dialog.noBtnTitle}}));
}
void dialogAnswered(const Value& button) {
    if (dialogCallBack) dialogCallBack(button);
}

void addEffects(int effectType) { Script2SDK("AddEffects", record({{"effectType", effectType}})); }
void clearEffects() { Script2SDK("ClearEffects", ""); }
void setPlayer() { Script2SDK("SetPlayer", encoded(playerRecord())); }
void setAutoTranslationInfo() {
    std::vector<Value> languages;
    for (const std::string& language : VeskDGetCtrl<settingCtrl>().getTLList()) languages.push_back(language);
    Script2SDK("setAutoTranslationInfo", record({{"targetLanguage", VeskDGetCtrl<settingCtrl>().getTranslateLanguage()},
                                                 {"isAutoTranslation", VeskDGetCtrl<translateCtrl>().isAutoTranslateOpen()},
                                                 {"langsNeedToTrans", Value::list(std::move(languages))}}));
}
void respond(const Value& requestId, const Value& answer) {
    // The answer travels as JSON text inside the encoded record, and the id goes back unchanged,
    // for the phone to match it with its request.
    Script2SDK("Response", encoded({{"requestId", requestId}, {"parameter", answer.json()}}));
}

void setPlayerInfo(const Value& requestId) { respond(requestId, playerRecord()); }
void setHornCountAndPrice(const Value& requestId) {
    respond(requestId, {{"hornCount", VeskDGetCtrl<backpackCtrl>().getItemCount(hornItem)},
                        {"price", hornPrice()},
                        {"gold", VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().gold}});
}
void setPopupItems(const Value& requestId, const std::vector<int>& operations) {
    std::vector<Value> menu;
    for (const int id : operations)
        if (const auto* operation = chatConst::OpConfig(id); operation && !operation->isCustom)
            menu.push_back({{"id", id}, {"text", i18n(operation->des)}, {"name", operation->name}});
    respond(requestId, Value::list(std::move(menu)));
}
void setUnReadInfo(const Value& requestId, const Value& unread) { respond(requestId, unread); }
void setLuckyPackInfo(const Value& requestId, const Value& redPacketInfo) { respond(requestId, redPacketInfo); }

void resetGameRefreshStatus() { callAndroid(method("resetGameRefreshStatus")); }
void registCallBackFunc() { callIos(method("registCallBackFunc"), {{"sdk2ScriptCallBack", "chatSDKManager_SDK2ScriptCallBack"}}); }
// The next `OpenChat` tells the language again.
void clean() { languageTold = false; }
void RemoveAll() {
    Dismiss();
    cleanMessages();
    clean();
}
}  // namespace chatSDKManager
