#include "state/chat/liveRoom/anchors.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/talks.h"
#include "state/items/possessions.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"

// The live room by itself: anchors keep their hours; listeners come and go, write and give while the player is there.

namespace {
const LiveRoom& liveRoom(const Realm& realm) { return realm.kingdom<LiveRoom>(); }

void keepHours(Realm& realm);
const Event hoursChange("liveRoomHours", [](Realm& realm, int64_t) { keepHours(realm); });

/// Whoever has his hours waits while a player is on air.
void keepHours(Realm& realm) {
    const int64_t now = realm.present();
    hoursChange.at(realm, nextChangeOfHours(realm, now));
    const Uid onAir = liveRoom(realm).onAir, due = anchorDueAt(realm, now);
    if (onAir == due || (onAir && !isSimulated(onAir))) return;
    if (onAir) goOffAir(realm, onAir);
    if (due) goOnAir(realm, due);
}

const AtLogin liveRoomAtLogin("liveRoom", [](Realm& realm) {
    engageAnchors(realm);
    const Uid onAir = liveRoom(realm).onAir;
    if (onAir && !isSimulated(onAir)) goOffAir(realm, onAir);  // he has logged out since
    if (liveRoom(realm).listeners.contains(realm.uid())) listenIn(realm, realm.uid(), false);
    if (std::as_const(realm).player<LiveGuest>().isHere) realm.player<LiveGuest>().isHere = false;
    if (!hoursChange.when(realm) || !liveRoom(realm).onAir) keepHours(realm);
});

// --- Listeners

std::vector<Uid> wholeAudience(const Realm& realm) {
    const bool isSeen = liveRoom(realm).onAir && realm.player<LiveGuest>().isHere;
    return isSeen ? audienceOf(realm, liveRoom(realm).onAir) : std::vector<Uid>();
}
std::vector<Uid> simulatedListeners(const Realm& realm) {
    std::vector<Uid> lords;
    if (realm.player<LiveGuest>().isHere) std::ranges::copy_if(liveRoom(realm).listeners, std::back_inserter(lords), isSimulated);
    return lords;
}

/// The fuller the room, the likelier somebody leaves: about sixty stay.
void comeOrGo(Realm& realm, Uid lord) {
    constexpr double crowd = 120;
    const std::vector<Uid> listeners = simulatedListeners(realm);
    const bool leaves = realm.dice().chance(double(listeners.size()) / crowd);
    listenIn(realm, leaves ? realm.dice().pick(listeners) : lord, !leaves);
}
const Habit comingAndGoing("liveRoomListen", {.who = wholeAudience, .every = 9s}, comeOrGo);
const Habit speaking("liveRoomSpeak", {.who = simulatedListeners, .every = 35s}, [](Realm& realm, Uid lord) { saySomething(realm, lord); });
const Habit giving("liveRoomGive", {.who = simulatedListeners, .every = 30s}, giveSomething);
}  // namespace

void resumeProgramme(Realm& realm) { hoursChange.at(realm, realm.now() + span::minute); }

void saySomething(Realm& realm, Uid lord, int64_t rest) {
    const int64_t talk = talkIn(gChatChannel::DJ);
    std::optional<Remark> remark = nextAnswer(realm, talk, simulatedListeners(realm));
    if (!remark) remark = beginTalk(realm, {.where = "live", .lord = lord, .rest = rest});
    if (remark) sayInLiveRoom(realm, remark->lord, {.kind = gChatTypeDef::chat_content_dj_text, .text = remark->text});
}

/// Mostly likes, while he has any; the dearer a gift, the rarer.
void giveSomething(Realm& realm, Uid lord) {
    const auto& gifts = liveGifts();
    const int64_t likes = realm.dice().pick(heapsOfLikes);
    size_t which = countOf(realm, lord, gifts.front().itemId) >= likes ? 0 : 1;
    while (which + 1 < gifts.size() && realm.dice().chance(0.45)) ++which;
    const LiveGift& gift = gifts[which];
    giveInLiveRoom(realm, lord,
                   {.kind = gChatTypeDef::chat_content_dj_gift,
                    .itemID = gift.itemId,
                    .shopItemID = gift.shopItemID,
                    .count = gift.shopItemID ? 1 : likes});
}
