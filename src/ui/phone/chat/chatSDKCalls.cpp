/*
 * Holds the table of calls that the phone's chat may make by name, and the functions that carry
 * them out. Each gets the whole request and, apart from it, the decoded parameter; request ids and
 * some plain fields stand in the former. Calls that want an answer hand the request id on to
 * chatDataClient or chatSDKManager, and the rest act on the game directly. Some that lead to a
 * game screen also register what the phone shows again afterwards.
 */
#include "base/constants/chatLineDef.h"
#include "base/constants/chatroomDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/worldMapDef.h"
#include "base/lists.h"
#include "base/records/chat.h"
#include "base/records/scenes.h"
#include "engine/phone/phone.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/redenvelopesCtrl.h"
#include "state/chat/translateCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/navigation.h"
#include "ui/panels/openers.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/chat/chatDataClient.h"
#include "ui/phone/chat/chatSDKManager.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"

using engine::Value;
using namespace chatSDKManager;

namespace {
// Counted from 1, so that a missing opType, read as 0, is neither of them.
enum HornPayment { Use_Tool = 1, Use_Gold };

// Everything but the alliance counts as the kingdom here, also mail and chat rooms. Use it only
// where one of the two main channels is needed.
int mainChannel(const Value& parameter) {
    return parameter.value("chatType", gChatTypeUI::kingdom) == gChatTypeUI::alliance ? gChatChannel::ALLIANCE : gChatChannel::KINGDOM;
}

// --- Messages

void getMessages(const Value& request, const Value& parameter) {
    // The request id stands beside the parameter, but `getMessage` reads both from one record;
    // hence the copy with the id added.
    Value wanted = parameter;
    wanted.set("requestId", request["requestId"]);
    chatDataClient::getMessage(wanted);
}

void sendHorn(const Value&, const Value& parameter) {
    const std::string text = parameter.value("content", "");
    const int payment = parameter.value("opType", 0);
    // Checked before anything is spent: without text, or with a payment other than 1 or 2, no horn
    // is sent.
    if (text.empty() || (payment != Use_Tool && payment != Use_Gold)) return;
    if (payment == Use_Tool) VeskDGetCtrl<chatCtrl>().sendServiceMessageByProp(text);
    else VeskDGetCtrl<chatCtrl>().sendServiceMessageByGold(text);
}

void sendRead(const Value&, const Value& parameter) {
    const int channel = gChatTypeUI2ChatChannel(parameter.value("chatType", gChatTypeUI::kingdom));
    chatDataModuleAPI::readChatMsg(channel, wholeOf(parameter["chatId"]));
}

/// Only voice clips are marked one by one.
void setMessageReaded(const Value&, const Value& parameter) {
    if (parameter.value("dataType", -1) != gChatDataType::dataType_audio) return;
    const int type = parameter.value("chatType", -1);
    const Value &message = parameter["serverMsg"], &mail = parameter["mail"];
    // Each kind of chat has its own controller and its own key: the alliance takes the whole
    // message, mail the mid of its property, and a chat room the crid inside the message. At most
    // one of the three lines applies.
    if (type == gChatTypeUI::alliance) VeskDGetCtrl<chatCtrl>().reportAllianceChatMsgStatus(message, gMsgStatus::READ);
    if (type == gChatTypeUI::mail && !mail.isNothing()) VeskDGetCtrl<mailCtrl>().viewVoiceMsg(wholeOf(mail["property"]["mid"]));
    if (type == gChatTypeUI::chatRoom && !message.isNothing())
        VeskDGetCtrl<chatroomCtrl>().reqChatRoomReportChatMsgStatus(wholeOf(message["chatroom"]["crid"]), message, gMsgStatus::READ);
}

void autoTranslation(const Value&, const Value& parameter) {
    const Value& messages = parameter["message"];
    // Needed before `front` below, which must not be called on an empty list.
    if (messages.items().empty()) return;
    std::vector<int64_t> ids;
    for (const Value& message : messages.items()) ids.push_back(wholeOf(message["chatId"]));
    // One channel goes with the whole batch, and it is that of the first message. The ids must
    // therefore all come from the same chat.
    const int type = messages.items().front().value("chatType", gChatTypeUI::kingdom);
    VeskDGetCtrl<translateCtrl>().translate(ids, {{gChatTypeUI2ChatChannel(type)}, true});
}

void onChatTypeChanged(const Value&, const Value& parameter) {
    // This is shared with chatSDKManager, where `OpenChat` and `reopen` use it to return to the
    // same tab. Without a chatType it stays as it was.
    currentChatType = parameter.value("chatType", currentChatType);
    const int channel = mainChannel(parameter);
    // For other types, such as mail, the controller keeps the channel it had.
    if (currentChatType == gChatTypeUI::kingdom || currentChatType == gChatTypeUI::alliance) {
        VeskDGetCtrl<chatCtrl>().setChatChannel(channel);
    }
    VeskDSendMessage(MESSAGE_CHAT_GO_TO_CHANNEL{channel});
}

// --- Lucky packs

void claimLuckyPack(const Value& request, const Value& parameter) {
    // Here the pack lies directly in the parameter's customData; in `getLuckyPackInfo` it lies one
    // level deeper, under "message".
    chatDataClient::claimLuckyPack(request["requestId"], wholeOf(parameter["customData"]["redPacketInfo"]["RID"]));
}
void getLuckyPackInfo(const Value& request, const Value& parameter) {
    chatDataClient::getLuckyPackInfo(request["requestId"], wholeOf(parameter["message"]["customData"]["redPacketInfo"]["RID"]));
}

// --- Players, menus

void openPlayerDetail(const Value&, const Value& parameter) {
    const Uid player = wholeOf(parameter["playerId"]);
    // Without a valid id there is nobody to show, so the chat is opened again after 0.2 seconds.
    if (player <= 0) return (void)VeskDDelayCallOnce(engine::ownerKey("chatSDKManager"), "openchatsdk", reopen, 0.2f);
    const int64_t kid = wholeOf(parameter["kid"]);
    // A kid of 0 means that none was given and is passed on as nothing, not as kingdom 0.
    VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{player, kid ? std::optional(kid) : std::nullopt, true, parameter.value("source", "")});
}

// --- Ways into the game

void openCoordinate(const Value&, const Value& parameter) {
    // Clamped while still 64 bits wide and only then made an int, so that a huge number ends at
    // the edge of the map and does not wrap round. An x of -5 becomes 0.
    const auto onMap = [&](const char* axis) { return int(std::clamp<int64_t>(wholeOf(parameter[axis]), 0, gMapMaxCoordinate)); };
    const int64_t kingdom = wholeOf(parameter["k"]);
    // The panels are closed only when the map has accepted the place; otherwise the player keeps
    // what is open.
    if (VeskDGotoWorldMapPoint(
            {.kingdomID = kingdom ? std::optional(kingdom) : std::nullopt, .tilePoint = Tile{onMap("x"), onMap("y")}, .isSelected = true}))
        VeskDRemoveAllPanelFromManager();
}

void share(const Value&, const Value& parameter) {
    // What is shared comes as JSON text inside the parameter, in a field that is again called
    // "parameter". Text that can't be parsed gives an empty record.
    const Value data = Value::parse(parameter.value("parameter", "")).value_or(Value{});
    VeskDGetCtrl<chatCtrl>().share(mainChannel(parameter), parameter.value("shareType", 0), data);
}

void voiceEnterButton(const Value&, const Value&) {
    VeskDPlaySound();
    auto& rooms = VoiceChatSDKManager::getInstance();
    rooms.openView();
    // Read after `openView`, because the state decides which of two views is open, and the way
    // back to the chat has to be registered under that view's name. Unlike `reopen`, this
    // `OpenChat` does not ask for the earlier state to be restored.
    const bool isInRoom = rooms.voiceState == gVoiceState::inRoom;
    userSDKManager::insertNeedCallBack2SDK(isInRoom ? "voiceChatRoomView" : "voiceChatListView", [] { OpenChat({}); });
}

// Mutes by setting both volumes to 0. The counterpart, "unmuteMusic", goes back to the volumes of
// the settings, so nothing has to be remembered here.
void muteMusic(const Value&, const Value&) {
    AudioEngine::setMusicVolume(0);
    AudioEngine::setEffectsVolume(0);
}

// --- Rankings of the neighbourhood

/// Nobody says where he lives: every map and ranking of the neighbourhood is empty. Before the login there is no answer.
void answerNeighbours(const Value& request, const Value&) {
    if (VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid) respond(request["requestId"], Value::list({}));
}
// Only logs that the call was made; the location in the parameter is not read.
void uploadLocation(const Value&, const Value&) {
    if (VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid) userSDKManager::logEvent(gSDKDef::TDonEvent::lbs_upload_pos);
}
void chat2PlayerPrivately(const Value&, const Value& parameter) {
    const Uid player = wholeOf(parameter["playerId"]);
    if (player <= 0) return;
    VeskDCreateChatView(player, parameter.value("nickName", ""), parameter.value("allianceName", ""));
    // The way back from this view leads to the phone's LBS screen, not to the chat.
    userSDKManager::insertNeedCallBack2SDK("chatView", [] { openLBS(); });
}

struct NamedCall {
    std::string_view name;
    ChatSDKCall call;
};
// The names are an agreement with the phone and are compared as they stand, odd spellings
// included, so a renamed entry would no longer be found. The lambdas adapt functions that need
// only one of the two arguments. Note which one is read: "openPlayerLuck" and "dialogCallBack"
// take their fields from the request itself, not from its parameter.
constexpr NamedCall calls[] = {
    {"sendMessage", [](const Value& request, const Value&) { chatDataClient::sendMessage(request); }},
    {"getMessages", getMessages},
    {"sendHorn", sendHorn},
    {"getHornCountAndPrice", [](const Value& request, const Value&) { setHornCountAndPrice(request["requestId"]); }},
    {"getUnReadInfo", [](const Value& request, const Value&) { chatDataClient::requestUnReadInfo(request); }},
    {"sendRead", sendRead},
    {"setMessageReaded", setMessageReaded},
    {"autoTranslation", autoTranslation},
    {"onChatTypeChanged", onChatTypeChanged},
    {"claimLuckyPack", claimLuckyPack},
    {"getLuckyPackInfo", getLuckyPackInfo},
    {"openPlayerLuck", [](const Value& request,
                          const Value&) { VeskDGetCtrl<redenvelopesCtrl>().sendCheck(wholeOf(request["uid"]), wholeOf(request["rid"])); }},
    {"getPlayer", [](const Value& request, const Value&) { setPlayerInfo(request["requestId"]); }},
    {"openPlayerDetail", openPlayerDetail},
    {"joinAlliance", [](const Value&, const Value&) { VeskDSendMessage(MESSAGE_CHAT_OPEN_UI_ALLIANCE{"From Chat"}); }},
    {"getPopupItems",
     [](const Value& request, const Value& message) { setPopupItems(request["requestId"], chatDataClient::getMenuDataForSDK(message)); }},
    {"onPopupItemClick", [](const Value& request, const Value&) { chatDataClient::onMenuCallBack(request); }},
    {"dialogCallBack", [](const Value& request, const Value&) { dialogAnswered(request["btnEvent"]); }},
    {"openCoordinate", openCoordinate},
    {"openRecharge", [](const Value&, const Value&) { VeskDOpenPanel("rechargeView"); }},
    {"share", share},
    {"voiceEnterButton", voiceEnterButton},
    {"pauseMusic", [](const Value&, const Value&) { AudioEngine::pauseMusic(); }},
    {"resumeMusic", [](const Value&, const Value&) { AudioEngine::resumeMusic(); }},
    {"muteMusic", muteMusic},
    {"unmuteMusic", [](const Value&, const Value&) { AudioEngine::useChosenVolumes(); }},
    {"uploadLocation", uploadLocation},
    {"getWarZonesNearBy", answerNeighbours},
    {"getWarZoneRank", answerNeighbours},
    {"getGamePlayersInWarZone", answerNeighbours},
    {"chat2PlayerPrivately", chat2PlayerPrivately},
    {"messageAction", chatSDKManager_MessageActionCallBack},
};
}  // namespace

// Null for an unknown name, which the caller has to check before calling.
ChatSDKCall findChatSDKCall(std::string_view name) {
    const auto* found = findIn(calls, name, &NamedCall::name);
    return found ? found->call : nullptr;
}
