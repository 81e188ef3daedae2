#include "state/activities/romanSouls.h"

#include "base/constants/activityDef.h"
#include "base/constants/allianceDef.h"
#include "base/constants/romeActivityDef.h"
#include "base/records/activities.h"
#include "engine/store/table.h"
#include "state/activities/timetable.h"
#include "state/alliance/rules/chronicle.h"
#include "state/developer/cheats.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/stature.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/watchTower.h"

namespace {
constexpr int64_t romans = gActivityCenterUIEnum::ROME_ACTIVITY;

struct RomanBout {
    int64_t share = 0;  // per mille of the soldiers that suit the attacked castle
    COLUMNS(share)
};
const engine::Table<RomanBout> boutTable("romanBouts");

/// What has befallen one lord.
struct SoulDefeats {
    static constexpr std::string_view name = "soulDefeats";
    int season = 0, lost = 0;
    KEPT(season, lost)
};

int defeatsOf(const Realm& realm, Uid lord, int season) {
    const SoulDefeats& defeats = realm.read<SoulDefeats>(lord);
    return defeats.season == season ? defeats.lost : 0;
}

/// From some ruins near him, at which nobody can look.
MapObject originNear(Realm& realm, const MapObject& city, int bout) {
    constexpr int away = 9;
    const auto aside = [&](int from) { return std::max(0, from + (realm.roll(0, 1) ? away : -away)); };
    return {.mapId = city.mapId, .x = aside(city.x), .y = aside(city.y), .type = gMapObjTypeDef::mapObjTypeRelics, .level = bout};
}

void sendSouls(Realm& realm, Uid lord, int bout) {
    MarchTroops souls;
    for (const auto& soldiers : statureOf(castleLevelOf(realm, lord)).army)
        if (const int64_t count = soldiers.count * boutTable.at(bout).share / 1000) souls[soldiers.id] += count;
    if (souls.empty()) return;
    const MapObject city = cityObjectOf(realm, lord);
    launchMarch(realm, {.purpose = marchPurpose::souls, .origin = originNear(realm, city, bout), .goal = city, .troops = std::move(souls)});
}

/// Members whom they have beaten twice are left alone, and so is who fights on a battlefield.
void beginBout(Realm& realm, int season, int bout) {
    for (const Uid member : membersOf(realm, allianceIdOf(realm, realm.uid())))
        if (isAtHome(realm, member) && defeatsOf(realm, member, season) < ROME_ACTIVITY_LORD_FAILED_MAX) sendSouls(realm, member, bout);
}

void beginAttack(Realm& realm) {
    realm.player<WatchMarks>().ignoresSouls = false;
    if (const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, realm.uid())))
        writeAllianceLog(realm, alliance->aid, {.tp = gALogType::ROME_ACTIVITY, .user = cardOf(realm, alliance->leader()).nickName});
}

void followRomans(Realm& realm, const timetable::Standing& now) {
    const bool isMissed = realm.present() - realm.now() > ROME_ACTIVITY_TIMES_ATKTIME;  // the player was away: it is over
    const timetable::Running bout = now.phase(1);
    if (now.isOpen() && bout.isNew && !isMissed) {
        if (bout.round == 1) beginAttack(realm);
        beginBout(realm, now.season, bout.round);
    }
    postOnce<MESSAGE_SERVER_EVENTCENTER_ROMANSOUL_EVENTREFRESH>(realm);
}

const timetable::Schedule attackOfTheRomans(
    {.id = romans,
     .every = span::week,
     .first = 5 * span::day + 18 * span::hour,
     .phases = {{.kind = gActivityState::OPEN,
                 .inner = {{.kind = 1, .lasts = ROME_ACTIVITY_TIMES_ATKTIME, .times = ROME_ACTIVITY_TOTAL_TIMES}}}},
     .changed = followRomans});

void stormWithSouls(Realm& realm, const Party& party, MapObject city) {
    const Uid lord = city.holder;
    const battle::Result result = fightAt(realm, party, city, {"souls", lord}, {.defenders = {musterDefence(realm, lord)}});
    if (result.attackersWon) {
        const int season = timetable::standingOf(realm, romans).season, lost = defeatsOf(realm, lord, season);
        realm.of<SoulDefeats>(lord) = {season, lost + 1};
    }
    reportMarch(realm, lord, {.ending = result.attackersWon ? MarchEnding::SoulsWon : MarchEnding::SoulsBeaten});
}

const Errand soulsAttack(
    marchPurpose::souls, {gMapObjTypeDef::mapObjTypePlayer},
    {.queueType = gMapMoveLineServerType::moveLineTypeNpcAttack, .isHostile = true, .isBloodless = true, .arrive = stormWithSouls});
}  // namespace

bool areSoulsAttacking(const Realm& realm) { return timetable::standingOf(realm, romans).isOpen(); }
