/*
 * Lets a lord onto the seasonal battlefield and off it again. Entering runs the whole check first,
 * then derives the lord's camp from the round's pairing and hands him to the war map. Quitting
 * stores the time of leaving, which the check reads to hold him off until the cooldown has passed.
 */
#include "state/seasonalWar/battleEntry.h"

#include <algorithm>

#include "app/constdef/atlantisWarDef.h"
#include "state/kingdom/lords.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldmap/mapMode.h"

namespace {
struct LeftBattle {
    static constexpr std::string_view name = "leftSeasonalBattle";
    int64_t time = 0;
    KEPT(time)
};
bool isOnField(const Realm& realm, Uid lord) { return realm.read<MapMode>(lord).ground == gPlayerBattleGround::ATLANTIS; }
}  // namespace

ErrCode checkBattleEntry(const Realm& realm, Uid lord) {
    if (seasonState(realm) != ATLANTIS_WAR_STATE::BATTLE) return seasonalErrors::noBattle;
    if (!isWarrior(realm, lord)) return seasonalErrors::castleTooLow;
    if (!mayInWar(realm, lord, WarPrivilege::Enter)) return seasonalErrors::heldBack;
    // A lord who is already on the field is refused here too, since his ground is no longer
    // CUR_KINGDOM.
    if (realm.read<MapMode>(lord).ground != gPlayerBattleGround::CUR_KINGDOM) return seasonalErrors::inOtherBattle;
    if (realm.read<LeftBattle>(lord).time + ATLANTIS_WAR_QUITFILED_CD > realm.now()) return seasonalErrors::leftLately;
    return gErrDef::Err_None;
}

ErrCode enterSeasonalBattle(Realm& realm, Uid lord) {
    if (const ErrCode err = checkBattleEntry(realm, lord)) return err;
    const int64_t kid = kingdomOf(realm, lord);
    const auto kids = kingdomsOfRound(realm, kid);
    // The camp is the kingdom's place in its battle, counted from 1: with kids {7, 3, 9, ...}
    // kingdom 3 has index 1 and fights in camp 2.
    const int camp = int(std::ranges::find(kids, kid) - kids.begin()) + 1;
    constexpr Tile middle{150, 150};
    return enterWarMap(realm, lord, {gPlayerBattleGround::ATLANTIS, camp, true}, GAME_KINGDOM_ID_ASSIGN::ATLANTIS.START, middle);
}

ErrCode quitSeasonalBattle(Realm& realm, Uid lord) {
    if (!isOnField(realm, lord)) return seasonalErrors::notOnBattlefield;
    realm.of<LeftBattle>(lord).time = realm.now();
    leaveWarMap(realm, lord);
    return gErrDef::Err_None;
}
