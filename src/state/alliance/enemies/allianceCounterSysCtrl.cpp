/*
 * Gives the player two lists of enemies, his alliance's and his own, and passes his commands on to
 * the functions of enemies.h. Reading answers at once from the realm's records, while changes and
 * questions to the realm run as requests or performed actions whose results arrive as posted
 * messages. The one thing kept here is isOwnLoaded_, which holds the own list back until
 * getUpdateList has gone through.
 */
#include "state/alliance/enemies/allianceCounterSysCtrl.h"

#include "base/constants/gameDefines.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"

using gErrDef::Err_None;

static void tellOwnEnemies(Realm& realm) { realm.post(MESSAGE_ALLIANCE_COUNTER_OWN_REFRESH{}); }

void allianceCounterSysCtrl::getUpdateList() {
    request("getEnemyLists", {}, [](Realm& realm) {
        // Raised only after saving, so getOwnList gives none until then. The refresh message tells
        // the holders of the own list to ask again.
        realm.afterSaving([] { VeskDGetCtrl<allianceCounterSysCtrl>().isOwnLoaded_ = true; });
        realm.post(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::COUNTER_SYS});
        tellOwnEnemies(realm);
        return Err_None;
    });
}

std::vector<CounterEnemy> allianceCounterSysCtrl::getAllianceList() const { return enemiesOfAlliance(realm(), realm().uid()); }
std::optional<CounterEnemy> allianceCounterSysCtrl::getAllianceEnemyInfo(Uid uid) const {
    for (CounterEnemy& enemy : getAllianceList())
        if (enemy.uid == uid) return std::move(enemy);
    return {};
}
std::optional<std::vector<CounterEnemy>> allianceCounterSysCtrl::getOwnList(bool isFirst) {
    if (isOwnLoaded_) return enemiesOf(realm(), realm().uid());
    // The answer to this call is still none. Later callers pass false, so the list isn't requested
    // again while it is on its way.
    if (isFirst) getUpdateList();
    return {};
}

int64_t allianceCounterSysCtrl::getAllianceEnemyCount() const {
    // Counts the raw entries, paid ones included, without the cost of describing each enemy.
    return std::ssize(realm().read<AllianceEnemies>(allianceIdOf(realm(), realm().uid())).enemies);
}
int64_t allianceCounterSysCtrl::getNewPoint() const {
    const auto& listed = realm().read<AllianceEnemies>(allianceIdOf(realm(), realm().uid())).enemies;
    return std::ranges::count_if(listed, [&](const auto& entry) { return checkNewPoint(entry.first); });
}
// Enemies off the list and those already paid back count as seen, so they add nothing to
// getNewPoint.
bool allianceCounterSysCtrl::checkNewPoint(Uid uid) const { return !isEnemySeen(realm(), realm().uid(), uid); }
void allianceCounterSysCtrl::readPointByUid(Uid uid) {
    Realm::running().perform("seeEnemy", [=](Realm& realm) { return seeEnemies(realm, realm.uid(), {uid}), Err_None; });
}
void allianceCounterSysCtrl::readNewPoint() {
    // With nothing new there is no action to perform, and so nothing to change or announce.
    if (!getNewPoint()) return;
    Realm::running().perform("seeEnemies", [](Realm& realm) {
        std::vector<Uid> all;
        for (const CounterEnemy& enemy : enemiesOfAlliance(realm, realm.uid())) all.push_back(enemy.uid);
        return seeEnemies(realm, realm.uid(), all), Err_None;
    });
}

// None both for an enemy who isn't listed and for one who hasn't moved, otherwise his present
// tile. Any dataType but Own means the alliance's list.
std::optional<Tile> allianceCounterSysCtrl::checkCanUpdate(Uid uid, int dataType) const {
    const auto noted = dataType == int(EnemyList::Own) ? enemiesOf(realm(), realm().uid()) : getAllianceList();
    const auto* enemy = findIn(noted, uid, &CounterEnemy::uid);
    const Tile now = tileOf(realm(), uid);
    return !enemy || enemy->coordinate == now ? std::nullopt : std::optional(now);
}
void allianceCounterSysCtrl::updateEnemyPos(Uid uid, int dataType, Tile curPos) {
    // The position goes along in the request, but updateEnemyTile reads the enemy's tile afresh,
    // so the list gets where he is when it runs.
    request("updateEnemyPos", {uid, dataType, curPos.x, curPos.y},
            [=](Realm& realm) { return updateEnemyTile(realm, realm.uid(), uid, EnemyList(dataType)), Err_None; });
}
void allianceCounterSysCtrl::delPersonalEnemy(Uid uid) {
    request("delPersonalEnemy", {uid}, [=](Realm& realm) { return forgetEnemy(realm, realm.uid(), uid), Err_None; });
}
void allianceCounterSysCtrl::topPersonalEnemy(Uid uid) {
    request("topPersonalEnemy", {uid}, [=](Realm& realm) { return pinEnemy(realm, realm.uid(), uid), Err_None; });
}

void allianceCounterSysCtrl::getAllianceEnemyInfoReq(Uid uid) {
    request("getAllianceEnemyInfo", {uid}, [=](Realm& realm) -> ErrCode {
        for (const CounterEnemy& enemy : enemiesOfAlliance(realm, realm.uid()))
            if (enemy.uid == uid) {
                realm.post(MESSAGE_ALLIANCE_COUNTER_ENEMY_INFO{enemy});
                return Err_None;
            }
        // His entry may have expired or been removed since the player last saw the list.
        return allianceErrors::enemyIsGone;
    });
}
void allianceCounterSysCtrl::getCounterRecord(Uid uid) {
    request("getCounterRecord", {uid}, [=](Realm& realm) {
        realm.post(MESSAGE_ALLIANCE_COUNTER_RECORD_INFO{uid, counterRecordOf(realm, realm.uid(), uid)});
        return Err_None;
    });
}
void allianceCounterSysCtrl::getEnemyPos(Uid uid) {
    request("getEnemyPos", {uid}, [=](Realm& realm) -> ErrCode {
        const CityPlace place = cityPlaceOf(realm, uid);
        // A tile is only told if the enemy's city is on the same map as the player's own.
        if (place.mapId != cityPlaceOf(realm, realm.uid()).mapId) return allianceErrors::enemyIsAway;
        realm.post(MESSAGE_ALLIANCE_COUNTER_ENEMY_POS{{.kingdomID = place.mapId, .tilePoint = place.tile, .isSelected = true}});
        return Err_None;
    });
}
void allianceCounterSysCtrl::getSendAllianceHelp(Uid uid) {
    request("callAgainstEnemy", {uid}, [=](Realm& realm) {
        const ErrCode err = callAgainstEnemy(realm, realm.uid(), uid);
        // Confirmed only on success. A refusal reaches the caller through the returned error.
        if (!err) realm.post(MESSAGE_ALLIANCE_COUNTER_HELP_SENT{});
        return err;
    });
}
