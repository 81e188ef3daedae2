#include "state/chat/chatCtrl.h"

#include "app/constdef/errDef.h"
#include "app/records/chat.h"
#include "state/player/lord.h"

namespace {
struct ChatShields {
    static constexpr std::string_view name = "chatShields";
    void read(const engine::Value& record) {
        for (const engine::Value& uid : record.items()) uids.push_back(uid.whole().value_or(0));
    }
    engine::Value write() const { return engine::Value::list({uids.begin(), uids.end()}); }
    std::vector<Uid> uids;
};
}  // namespace

std::vector<Uid> chatCtrl::getShieldList() const { return player<ChatShields>().uids; }

void chatCtrl::shieldUser(Uid uid) {
    request("shieldUser", {uid}, [=](Realm& realm) -> ErrCode {
        std::vector<Uid>& shielded = realm.player<ChatShields>().uids;
        if (uid == realm.uid() || !isLord(realm, uid)) return gErrDef::Err_UID_NOT_LEGAL;
        if (!std::ranges::count(shielded, uid)) shielded.push_back(uid);
        realm.post(MESSAGE_CHAT_SHIELD_USER{cardOf(realm, uid).nickName});
        return gErrDef::Err_None;
    });
}

void chatCtrl::unShieldUser(Uid uid) {
    request("unShieldUser", {uid}, [=](Realm& realm) -> ErrCode {
        if (!std::erase(realm.player<ChatShields>().uids, uid)) return gErrDef::Err_UID_NOT_LEGAL;
        realm.post(MESSAGE_CHAT_UNSHIELD_USER{cardOf(realm, uid).nickName});
        return gErrDef::Err_None;
    });
}
