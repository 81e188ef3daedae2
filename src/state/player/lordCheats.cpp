#include "base/constants/cheatTypeDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"
#include "state/player/lordInfoCtrl.h"
#include "state/player/vip.h"

namespace {
void setCount(Realm& realm, ItemId id, int64_t count) { gain(realm, realm.uid(), {{id, count - countOf(realm, realm.uid(), id)}}); }

/// Without the gifts of the levels between, and without their pop-up.
ErrCode setLordLevel(Realm& realm, int level, std::optional<int64_t> exp) {
    const int64_t total = expOfLordLevel(level) + exp.value_or(0);
    if (exp.value_or(0) < 0 || lordLevelFor(total).level != level) return Cheat::misused;
    setCount(realm, gIDDef::EXP, total);
    realm.player<Lord>().shownLevel = level;
    return Cheat::done;
}

ErrCode addVipTime(Realm& realm, int64_t seconds) {
    Lord& lord = realm.player<Lord>();
    lord.vipUntil = std::max(lord.vipUntil, realm.now()) + seconds;
    if (lord.vipUntil <= realm.now()) lord.vipUntil = 0;
    realm.post(MESSAGE_LORDVALUE_VIP{});
    return Cheat::done;
}

ErrCode setVip(Realm& realm, int level, std::optional<int64_t> seconds) {
    constexpr int64_t usualTime = 30 * span::day;
    if (vipLevelFor(pointsOfVipLevel(level)) != level || seconds.value_or(0) < 0) return Cheat::misused;
    setCount(realm, gIDDef::VIP_POINT, pointsOfVipLevel(level));
    realm.player<Lord>().vipUntil = 0;
    return addVipTime(realm, seconds.value_or(usualTime));
}

const Cheat lordLevel("lord", "LEVEL [EXP]", "sets the lord's level, and his experience within it", setLordLevel);
const Cheat consolesLordLevel(gCheatTypeDef::CHANGE_LORD_LEVEL_EXP, "LEVEL [EXP]", "as lord", setLordLevel);
const Cheat vip("vip", "LEVEL [SECONDS]", "sets the VIP level, active for so long or for 30 days", setVip);
const Cheat faction("faction", "NUMBER", "builds the city in another style from the next login on: 1 normal, 2 Byzantine",
                    [](Realm& realm, int faction) -> ErrCode {
                        if (faction != FACTION_TYPE::FACTION_NORMAL && faction != FACTION_TYPE::FACTION_BYZANTINE) return Cheat::misused;
                        realm.player<Lord>().faction = faction;
                        return Cheat::done;
                    });
const Cheat migrated("migrated", "", "his city has come here from another kingdom: the next login says so", [](Realm&) {
    VeskDConfigSet(Config::YULMigrate_PopSuccess, true);
    return Cheat::done;
});
const Cheat vipTime(gCheatTypeDef::CHANGE_LORD_VIP_TIME, "TIME", "makes VIP active for so many seconds more, or less", addVipTime);
const Cheat kick("kick", "[KIND] [SEAL]",
                 "the realm ends the session: 1 for repairs, 2 another device logs in, 3 the account is closed (SEAL 4: deleted)",
                 [](Realm& realm, std::optional<int> kind, std::optional<int> seal) -> ErrCode {
                     realm.post(MESSAGE_MAINSCEN_SOCKET_KICKOUT{
                         .kind = kind.value_or(gUserKickOutTypeDef::userKickOutType_otherDeviceLogin),
                         .sealType = seal.value_or(0),
                         .isOnline = true,
                     });
                     return Cheat::done;
                 });
}  // namespace
