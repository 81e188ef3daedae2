#pragma once
#include <set>

#include "base/records/chat.h"
#include "engine/store/columns.h"
#include "engine/store/table.h"
#include "state/kingdom/periods.h"

// The live room: one anchor is on air at a time, the others listen, write and give. Player and simulated lords call the same functions.

struct LiveRoom {
    static constexpr std::string_view name = "liveRoom";

    Uid onAir = 0;      // 0: nobody
    Uid lastOnAir = 0;  // whose broadcast's lines can still be read
    int64_t began = 0;
    int64_t broadcast = 0;  // its number, which is also its channel of the voice service
    std::string topic;
    std::set<Uid> listeners;
    KEPT(onAir, lastOnAir, began, broadcast, topic, listeners)
};

/// What a player has to do with it.
struct LiveGuest {
    static constexpr std::string_view name = "liveGuest";

    bool isHere = false;  // he has looked in since his login: from then on he reads what is said
    std::set<Uid> follows;
    int64_t greeted = 0;  // by which broadcast
    Renewed<bool, Period::Day> hasFreeGift;
    KEPT(isHere, follows, greeted, hasFreeGift)
};

ErrCode goOnAir(Realm& realm, Uid lord);
/// Listeners and topic go with him.
ErrCode goOffAir(Realm& realm, Uid lord);
/// Whoever has his hours now, and waited, begins in a minute.
void resumeProgramme(Realm& realm);
ErrCode listenIn(Realm& realm, Uid lord, bool listens);
/// Only who is on air chooses what is talked about.
ErrCode whyNoTopic(const Realm& realm, Uid lord);
/// Empty: nothing any more.
ErrCode chooseTopic(Realm& realm, Uid lord, const std::string& topic);
/// Lines of those who gave him fewer points are withheld from him.
ErrCode withholdBelow(Realm& realm, Uid anchor, int64_t points);
ErrCode followAnchor(Realm& realm, Uid lord, Uid anchor, bool follows);

// --- What is said there

ErrCode sayInLiveRoom(Realm& realm, Uid lord, const ChatWords& words);
/// From the bag, else for its price.
ErrCode giveInLiveRoom(Realm& realm, Uid lord, const ChatWords& gift);
/// The player looks in: he gets what was said last.
void enterLiveRoom(Realm& realm);

// As simulated lords do who listen.
void saySomething(Realm& realm, Uid lord, int64_t rest = 3600);  // s, in which nobody says the same
void giveSomething(Realm& realm, Uid lord);

struct LiveGift {
    ItemId itemId = 0;
    int64_t shopItemID = 0, point = 0;  // likes have no shop entry: they can't be bought, and are given in heaps
    COLUMNS(itemId, shopItemID, point)
};
const std::vector<LiveGift>& liveGifts();
inline constexpr int64_t heapsOfLikes[] = {9, 66, 99};
