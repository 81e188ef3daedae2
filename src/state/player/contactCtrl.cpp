#include "state/player/contactCtrl.h"

#include "base/constants/errDef.h"
#include "base/records/player.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/posting.h"
#include "state/developer/cheats.h"
#include "state/player/lord.h"

namespace {
struct Friends : LordList {
    static constexpr std::string_view name = "friends";
};

const Cheat befriended("friends", "[LORD...]", "these lords are the player's friends", [](Realm& realm, std::vector<Uid> lords) {
    realm.player<Friends>().uids = std::move(lords);
    return Cheat::done;
});
}  // namespace

std::vector<PlayerCard> contactCtrl::getContactList(int type) const {
    const bool isOfBlocked = type == gContactType::BLACKLIST;
    const LordList& listed = isOfBlocked ? static_cast<const LordList&>(player<ChatShields>()) : player<Friends>();
    std::vector<PlayerCard> cards;
    for (const Uid uid : listed.uids)
        if (isOfBlocked || isFriend(uid)) cards.push_back(cardOf(Realm::seen(), uid));
    return cards;
}

bool contactCtrl::isFriend(Uid uid) const { return player<Friends>().has(uid) && !player<ChatShields>().has(uid); }

void contactCtrl::addFriendReq(Uid uid) {
    request("addFriendReq", {uid}, [=](Realm& realm) -> ErrCode {
        const Friends& friends = std::as_const(realm).player<Friends>();
        if (!friends.has(uid) && friends.uids.size() >= CONTACT_FRIEND_MAX) return friendsListFull;
        if (const ErrCode err = realm.player<Friends>().add(realm, uid)) return err;
        if (!hearAgain(realm, uid)) noLongerStranger(realm);
        realm.post(MESSAGE_SERVER_FRIEND_UPDATE_TIP{});
        return gErrDef::Err_None;
    });
}

void contactCtrl::removeFriendReq(Uid uid) {
    request("removeFriendReq", {uid}, [=](Realm& realm) -> ErrCode {
        std::erase(realm.player<Friends>().uids, uid);
        realm.post(MESSAGE_SERVER_FRIEND_UPDATE_TIP{});
        return gErrDef::Err_None;
    });
}
