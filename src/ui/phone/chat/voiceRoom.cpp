/*
 * Keeps the player's one voice connection, which serves either a voice room or the live room, and
 * matches it to what the phone reports. joinChannel() only asks; the state becomes inRoom when
 * called() hands the phone's success to joined(). Leaving resets the state at once, without
 * waiting for the phone. isInDJ tells the two uses apart: while it is set, the messages for voice
 * room screens are held back and the live room hears its own instead.
 */
#include "ui/phone/chat/voiceRoom.h"

#include "base/records/chat.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/djCtrl.h"
#include "state/chat/voiceRoomCtrl.h"
#include "state/commonCheck.h"
#include "state/realm/realm.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/fabric.h"
#include "ui/phone/native.h"
#include "ui/scenes.h"
#include "ui/timers.h"

using engine::Value;

static NativeMethod room(std::string_view method, Gives gives = Gives::Nothing) { return {method, gives, "VoiceChatSDKManager"}; }
static std::string ownId() { return std::to_string(Realm::running().uid()); }
static void tellLiveRoom() { VeskDSendMessage(MESSAGE_CHAT_DJ_ROOM_BACK{}); }

// The manager is fetched inside the handler, not here, because its constructor already asks the
// phone for its state, which is too early while the program's globals are being set up.
static const bool listeningToRooms = [] {
    engine::onPhone("VoiceChatSDKManager_Common_Callback",
                    [](const std::string& json) { VoiceChatSDKManager::getInstance().called(json); });
    return true;
}();

VoiceChatSDKManager& VoiceChatSDKManager::getInstance() {
    static VoiceChatSDKManager manager;
    return manager;
}

template <class M>
void VoiceChatSDKManager::tell(M message) const {
    // The flag is read at the moment of sending, so the order of a call to tell() and a change of
    // isInDJ decides whether the message goes out.
    if (!isInDJ) VeskDSendMessage(std::move(message));
}

// The live room works even when the switch for voice rooms is off.
bool VoiceChatSDKManager::isOff() const { return !isInDJ && !commonCheck::isOn("VOICE_CHATE_ROOM"); }
bool VoiceChatSDKManager::getInitState() const { return !isOff() && answerOr(callNative(room("getIsInitSuccess", Gives::Truth)), false); }
bool VoiceChatSDKManager::getPermissionState() {
    // Without an answer the last known permission stands; an answer that can't be read as a truth
    // counts as a refusal.
    if (const auto allowed = callNative(room("getIsPermissionAllow", Gives::Truth))) vociePermission = answerOr(allowed, false);
    return vociePermission;
}
void VoiceChatSDKManager::req4Permission() { callNative(room("request4Permission")); }

bool VoiceChatSDKManager::isOnLine() {
    if (voiceState == gVoiceState::offLine && getInitState()) voiceState = gVoiceState::onLine;  // it has become ready since
    return voiceState != gVoiceState::offLine;
}
void VoiceChatSDKManager::openView() {
    if (!isOnLine()) return VeskDShowMsgTip(i18n("chat_text_56"));
    VeskDOpenPanel(voiceState == gVoiceState::inRoom ? "voiceChatRoomView" : "voiceChatListView");
}
void VoiceChatSDKManager::share(std::string_view roomId, std::string_view roomName) {
    VeskDGetCtrl<chatCtrl>().share(gChatChannel::ALLIANCE, gChatShareType::VOICE_CHAT_ROOM, {{"roomId", roomId}, {"roomName", roomName}});
}

void VoiceChatSDKManager::changeSpeakStyle(gSpeakStyle style) {
    speakStyle = style;
    tell(MESSAGE_VOICECHAT_SPEAKSTYLE_REFRESH{});
}
void VoiceChatSDKManager::changeIsMute(bool muted) {
    isBeMuted = muted;
    // Unmuting always returns to hold, so a free style chosen before is not restored. isBeMuted is
    // set first, so those who hear the style message already see it.
    changeSpeakStyle(muted ? gSpeakStyle::mute : gSpeakStyle::hold);
    tell(MESSAGE_VOICECHAT_ISMUTE_REFRESH{});
}

void VoiceChatSDKManager::muteMusic() {
    // Only the playing volume changes, not the player's setting, from which unmuteMusic() restores
    // it.
    AudioEngine::setMusicVolume(0);
    callNative(room("openSpeakerphone"));
    isInVoiceRoom = true;
}
void VoiceChatSDKManager::unmuteMusic() {
    if (engine::platform() == engine::Platform::Ios) VeskDResetBackGroundMusic();  // a call ends what played there
    AudioEngine::setMusicVolume(VeskDConfigGet(Config::GameOptionsView_musicVolume).value_or(1));
    isInVoiceRoom = false;
}

void VoiceChatSDKManager::resetData() {
    // isInDJ must be cleared before getInitState() is asked below: while it is set, isOff()
    // ignores the switch, and the state could become onLine with voice rooms switched off.
    isInDJ = canTalk = isBeMuted = false;
    willJoinChannel_ = chatRoomId = sdkUID = std::nullopt;
    speakStyle = gSpeakStyle::hold;
    voiceState = getInitState() ? gVoiceState::onLine : gVoiceState::offLine;
}
void VoiceChatSDKManager::left() {
    unmuteMusic();
    callNative(room("closeSpeakerphone"));
    // Clears isInDJ, so the voice room messages below go out even when it was the live room that
    // he left.
    resetData();
    tell(MESSAGE_VOICECHAT_ONLEAVECHANNEL{});
    tell(MESSAGE_VOICECHAT_SPEAKSTYLE_REFRESH{});
    tellLiveRoom();
}

void VoiceChatSDKManager::joinChannel(const std::string& channel, bool isDJ) {
    // willJoinChannel_ stays set after the join until resetData(), so repeated calls from
    // followLiveRoom() don't join the live room twice. A voice room doesn't block a further join.
    if (willJoinChannel_ && isInDJ) return;
    willJoinChannel_ = channel;
    isInDJ = isDJ;
    callNative(room("joinChannel"), {{"channel", channel}, {"uid", ownId()}});
    // The delayed call stands in for the phone's success event and takes the same way through
    // joined(), after this method has returned.
    if (isDJ && engine::platform() == engine::Platform::Desktop)  // which has no voice service: he listens in silence
        VeskDDelayCallOnce(engine::ownerKey("voiceRoom"), "join", [this, channel] { joined(channel, ownId()); });
}
void VoiceChatSDKManager::leaveChannel(std::string channel) {
    if (isOff()) return;
    tell(MESSAGE_VOICECHAT_PRELEAVECHANNEL{});
    // The room he is in comes before the one he is still joining; with neither there is nothing to
    // leave.
    if (channel.empty()) channel = chatRoomId.value_or(willJoinChannel_.value_or(""));
    if (channel.empty()) return;
    callNative(room("leaveChannel"), {{"channel", channel}});
    // left() forgets the channel now, while the phone's onLeaveChannel is still to come; the flag
    // lets called() recognize that late event.
    isLeaving_ = true;
    left();
}
void VoiceChatSDKManager::followLiveRoom() {
    const auto& liveRoom = VeskDGetCtrl<djCtrl>();
    if (liveRoom.isListen()) joinChannel(std::to_string(liveRoom.uniqueChannel()), true);
    else if (isInDJ) leaveChannel(chatRoomId ? *chatRoomId : willJoinChannel_.value_or(""));
    else tellLiveRoom();
}
void VoiceChatSDKManager::leaveChannelTimeOut() {
    // Must come before leaveChannel(), which ends in resetData() and forgets the channel.
    if (willJoinChannel_) VeskDGetCtrl<voiceRoomCtrl>().exitRoom(*willJoinChannel_);
    leaveChannel();
}

void VoiceChatSDKManager::mute(std::string_view uid) { callNative(room("mute"), {{"uid", uid}}); }
void VoiceChatSDKManager::unmute(std::string_view uid) { callNative(room("unmute"), {{"uid", uid}}); }
void VoiceChatSDKManager::start2Speak() { callNative(room("openMic")); }
void VoiceChatSDKManager::end2Speak() { callNative(room("closeMic")); }
void VoiceChatSDKManager::enableAudio() {
    if (!isOff()) callNative(room("enableAudio"));
}
void VoiceChatSDKManager::disableAudio() {
    if (!isOff()) callNative(room("disableAudio"));
}

// --- What the phone tells

void VoiceChatSDKManager::called(const std::string& json) {
    // Unreadable JSON becomes an empty value, whose method matches none of the cases below.
    const Value event = Value::parse(json).value_or(Value{});
    const std::string method = event.value("method", ""), about = event.value("arg0", "");
    if (method == "onJoinChannelSuccess") joined(about, event.value("arg1", ""));
    // Leave A, then join B: when A's event arrives, the flag and the new wish are both set, so it
    // is skipped and B survives. Without a new wish left() runs again. The exchange uses the flag
    // up either way.
    if (method == "onLeaveChannel" && !(std::exchange(isLeaving_, false) && willJoinChannel_)) left();  // else he is on his way back in
    if (method == "onActiveSpeaker") speaking(about);
    if (method == "onError") failed(about);
    if (method != "request4Permission" || (about != "true" && about != "false")) return;
    vociePermission = about == "true";
    if (!vociePermission) VeskDShowMsgTip(i18n("chat_text_55"));
}

void VoiceChatSDKManager::joined(const std::string& channel, const std::string& uid) {
    const auto& liveRoom = VeskDGetCtrl<djCtrl>();
    // Decided by what the player does now, not by what he wanted when he asked to join, since
    // either may have changed meanwhile.
    if (liveRoom.isBroadcastDJ() || liveRoom.isListen()) {
        joinedDJ(channel, uid);
        return tellLiveRoom();
    }
    const bool isDJChannel = liveRoom.checkIsDjChannel(channel);
    if (isDJChannel || VeskDGetCtrl<voiceRoomCtrl>().roomInfo().roomID <= 0) {  // nobody waits for it any more
        leaveChannel(channel);
        if (!isDJChannel) tell(MESSAGE_VOICECHAT_SERVER_NORMALERRCALLBACK{});
        return tellLiveRoom();
    }
    // The state is complete before the messages go out, so screens that answer them find him in
    // the room.
    chatRoomId = channel, sdkUID = uid;
    voiceState = gVoiceState::inRoom;
    tell(MESSAGE_VOICECHAT_ONJOINCHANNELSUCCESS{});
    tell(MESSAGE_VOICECHAT_SPEAKSTYLE_REFRESH{});
    VeskDGetCtrl<voiceRoomCtrl>().updateSDKUID(uid);
    muteMusic();
    VeskDOpenPanel("voiceChatRoomView");
}
void VoiceChatSDKManager::joinedDJ(const std::string& channel, const std::string& uid) {
    // failed() passes empty names when he is already inside; the known room and uid are then kept.
    if (!uid.empty()) chatRoomId = channel, sdkUID = uid;
    voiceState = gVoiceState::inRoom;
    muteMusic();
    if (VeskDGetCtrl<djCtrl>().isBroadcastDJ()) return start2Speak();
    end2Speak();
    mute(ownId());
}

void VoiceChatSDKManager::speaking(const std::string& json) {
    const Value speakers = Value::parse(json).value_or(Value{});
    // A speaker who is listed without a readable truth counts as speaking; one who is not listed
    // doesn't.
    const auto speaks = [&](const std::string& uid) {
        return !uid.empty() && !speakers[uid].isNothing() && speakers[uid].truth().value_or(true);
    };
    const Uid onAir = VeskDGetCtrl<djCtrl>().getCurDJInfo().uid;
    const bool djSpeaks = onAir && speaks(std::to_string(onAir));
    if (speaks("0")) canTalk = true;
    else if (djSpeaks) isInDJ = true;
    // canTalk lasts from one event to the next. If "0" spoke earlier and now the DJ does, the
    // microphone is closed and the player muted; clearing canTalk keeps the next event from doing
    // it all again.
    if (canTalk && djSpeaks) {
        muteMusic();
        end2Speak();
        mute(ownId());
        canTalk = false;
    }
    tell(MESSAGE_VOICECHAT_ONSOMEONESPEAK{speakers});
}

void VoiceChatSDKManager::failed(const std::string& code) {
    if (isInDJ && code == "17") {  // he is there already
        joinedDJ({}, {});
        return tellLiveRoom();
    }
    tell(MESSAGE_VOICECHAT_SERVER_NORMALERRCALLBACK{});
    // The wish is needed here and gone after left(), so the order matters.
    if (willJoinChannel_) VeskDGetCtrl<voiceRoomCtrl>().exitRoom(*willJoinChannel_);
    left();
    engine::log(engine::LogLevel::Warning, "voice", "the room ended with error " + code);
    fabric::allSet("onError", {}, code);
}
