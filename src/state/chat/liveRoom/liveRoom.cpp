#include "state/chat/liveRoom/liveRoom.h"

#include "base/records/liveRoom.h"
#include "state/chat/liveRoom/anchors.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/talks.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"

static void tellOfListening(Realm& realm, Uid lord) {
    if (lord == realm.uid()) realm.post(MESSAGE_CHAT_DJ_LISTEN_UPDATE{});
    postOnce<MESSAGE_CHAT_DJ_INFO_UPDATE>(realm);
}

/// A known voice has listeners at once.
static void gatherListeners(Realm& realm, LiveRoom& room) {
    const std::vector<Uid> audience = audienceOf(realm, room.onAir);
    for (int64_t count = audience.empty() ? 0 : realm.roll(30, 70); count > 0; --count) room.listeners.insert(realm.dice().pick(audience));
    room.topic = pickTalk(realm, "liveTopic").in(languageOf(realm, room.onAir));
}

ErrCode goOnAir(Realm& realm, Uid lord) {
    if (!isAnchor(realm, lord)) return chatErrors::noAnchor;
    if (realm.kingdom<LiveRoom>().onAir) return chatErrors::airTaken;
    const int64_t number = realm.newId("broadcasts");
    LiveRoom& room = realm.kingdom<LiveRoom>();
    room = {.onAir = lord, .lastOnAir = lord, .began = realm.now(), .broadcast = number};
    if (isSimulated(lord)) gatherListeners(realm, room);
    else if (lord == realm.uid()) realm.player<LiveGuest>().isHere = true;
    forgetTalk(realm, talkIn(gChatChannel::DJ));
    realm.post(MESSAGE_CHAT_DJ_NEW_BROADCAST{});
    postOnce<MESSAGE_CHAT_DJ_INFO_UPDATE>(realm);
    return gErrDef::Err_None;
}

ErrCode goOffAir(Realm& realm, Uid lord) {
    if (!lord || std::as_const(realm).kingdom<LiveRoom>().onAir != lord) return chatErrors::offAir;
    LiveRoom& room = realm.kingdom<LiveRoom>();
    const bool wasHeard = room.listeners.contains(realm.uid());
    room = {.lastOnAir = lord, .broadcast = room.broadcast};
    if (wasHeard) realm.post(MESSAGE_CHAT_DJ_LISTEN_UPDATE{});
    if (!isSimulated(lord)) resumeProgramme(realm);
    postOnce<MESSAGE_CHAT_DJ_INFO_UPDATE>(realm);
    return gErrDef::Err_None;
}

ErrCode listenIn(Realm& realm, Uid lord, bool listens) {
    const Uid onAir = std::as_const(realm).kingdom<LiveRoom>().onAir;
    if (!onAir) return chatErrors::offAir;
    if (onAir == lord) return chatErrors::ownBroadcast;
    std::set<Uid>& listeners = realm.kingdom<LiveRoom>().listeners;
    if (listens) listeners.insert(lord);
    else listeners.erase(lord);
    tellOfListening(realm, lord);
    return gErrDef::Err_None;
}

ErrCode whyNoTopic(const Realm& realm, Uid lord) {
    const Uid onAir = realm.kingdom<LiveRoom>().onAir;
    return onAir == lord ? gErrDef::Err_None : onAir ? chatErrors::airTaken : chatErrors::offAir;
}

ErrCode chooseTopic(Realm& realm, Uid lord, const std::string& topic) {
    constexpr size_t longest = 60;  // characters
    if (const ErrCode why = whyNoTopic(realm, lord)) return why;
    if (size_t(std::ranges::count_if(topic, [](char letter) { return (letter & 0xc0) != 0x80; })) > longest) return chatErrors::tooLong;
    realm.kingdom<LiveRoom>().topic = shieldedWordsltCtrl::replaceShieldedWords(topic);
    postOnce<MESSAGE_CHAT_DJ_INFO_UPDATE>(realm);
    return gErrDef::Err_None;
}

ErrCode withholdBelow(Realm& realm, Uid anchor, int64_t points) {
    constexpr int64_t most = 9999;
    if (!isAnchor(realm, anchor)) return chatErrors::noAnchor;
    if (points < 0 || points > most) return gErrDef::Err_ILLEGAL_PARAMS;
    realm.of<Anchor>(anchor).leastPoints = points;
    return gErrDef::Err_None;
}

ErrCode followAnchor(Realm& realm, Uid lord, Uid anchor, bool follows) {
    if (!isAnchor(realm, anchor)) return chatErrors::noAnchor;
    if (anchor == lord || realm.read<LiveGuest>(lord).follows.contains(anchor) == follows) return gErrDef::Err_ILLEGAL_PARAMS;
    std::set<Uid>& followed = realm.of<LiveGuest>(lord).follows;
    if (follows) followed.insert(anchor);
    else followed.erase(anchor);
    realm.of<Anchor>(anchor).followers += follows ? 1 : -1;
    realm.postTo(lord, MESSAGE_CHAT_DJ_ATTENTION_UPDATE{});
    return gErrDef::Err_None;
}
