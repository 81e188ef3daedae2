#include "state/player/contactCtrl.h"

#include "app/constdef/errDef.h"
#include "app/records/player.h"
#include "state/player/lord.h"

namespace {
struct Friends {
    static constexpr std::string_view name = "friends";
    void read(const engine::Value& record) {
        for (const engine::Value& uid : record.items()) uids.push_back(uid.whole().value_or(0));
    }
    engine::Value write() const { return engine::Value::list({uids.begin(), uids.end()}); }
    std::vector<Uid> uids;
};
}  // namespace

std::vector<PlayerCard> contactCtrl::getContactList() const {
    std::vector<PlayerCard> cards;
    for (const Uid uid : player<Friends>().uids) cards.push_back(cardOf(Realm::running(), uid));
    return cards;
}

bool contactCtrl::isFriend(Uid uid) const { return std::ranges::count(player<Friends>().uids, uid) > 0; }

void contactCtrl::addFriendReq(Uid uid) {
    request("addFriendReq", {uid}, [=](Realm& realm) -> ErrCode {
        std::vector<Uid>& friends = realm.player<Friends>().uids;
        if (uid == realm.uid() || !isLord(realm, uid)) return gErrDef::Err_UID_NOT_LEGAL;
        if (!std::ranges::count(friends, uid)) friends.push_back(uid);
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
