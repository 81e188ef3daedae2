#include "state/city/walls.h"

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/mainCity.h"
#include "state/battle/fights.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/wallsCtrl.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/raids.h"

using namespace gQueueTypeDef;

namespace {
constexpr int64_t fireLasts = WALL_FIRE_TIME * span::minute, repairLasts = WALL_ADD_DEFEND_COST_TIME * span::minute;

double intervalOf(const Realm& realm, Uid lord) {
    constexpr double atHome = 18, onPyramidMap = 5, onTrialMap = 0.01;
    const int ground = realm.read<MapMode>(lord).ground;
    return ground == gPlayerBattleGround::PYRAMID ? onPyramidMap : ground == gPlayerBattleGround::DEVIL_VALLEY ? onTrialMap : atHome;
}

int64_t mostDefenceOf(const Realm& realm, Uid lord) {
    const auto* level = cityltCtrl::level(BUILDID::WALLS, realm.read<City>(lord).levelOf(BUILDID::WALLS));
    return level ? level->gain(gBuildGain::WALL_DEFENCE) : 0;
}

/// Up to that time, or to the fire's end.
int64_t lostBy(const Realm& realm, Uid lord, int64_t time) {
    const Walls& walls = realm.read<Walls>(lord);
    const Queue* fire = realm.read<Queues>(lord).find(walls_burn);
    const int64_t burnt = fire ? std::max<int64_t>(0, std::min(time, fire->endTime) - walls.since) : 0;
    return std::min(mostDefenceOf(realm, lord), walls.lost + int64_t(double(burnt) / intervalOf(realm, lord)));
}

void announce(Realm& realm, Uid lord, bool isAnswer = false) {
    const Wall wall = wallOf(realm, lord);
    realm.postTo(lord, MESSAGE_WALLS_NOTIFY_UPDATE{wall});
    if (isAnswer) realm.postTo(lord, MESSAGE_WALLS_NOTIFY_SUCCESS{wall});
    realm.postTo(lord, MESSAGE_MAINCITYVIEW_UPDATE_DEFENDWALL_VIEW{});
}

/// Counts what the fire has taken, before anything about it changes.
Walls& settle(Realm& realm, Uid lord) {
    const int64_t lost = lostBy(realm, lord, realm.now());
    Walls& walls = realm.of<Walls>(lord);
    walls = {lost, realm.now()};
    return walls;
}

void mend(Realm& realm, Uid lord, int64_t points) {
    Walls& walls = settle(realm, lord);
    walls.lost = std::max<int64_t>(0, walls.lost - points);
    announce(realm, lord, true);
}

const QueueOwner fireBurnsOut({walls_burn}, {[](Realm& realm, const Queue& fire, int64_t) {
                                  const Uid lord = realm.uid();
                                  const Walls& walls = std::as_const(realm).read<Walls>(lord);
                                  const double burnt = double(std::max<int64_t>(0, fire.endTime - walls.since));
                                  const int64_t lost = walls.lost + int64_t(burnt / intervalOf(realm, lord));
                                  realm.of<Walls>(lord) = {std::min(mostDefenceOf(realm, lord), lost), realm.now()};
                                  announce(realm, lord);
                              }});
const QueueOwner repairIsReady({walls_defence}, {[](Realm& realm, const Queue&, int64_t) { announce(realm, realm.uid()); }});

// --- A wall without defence doesn't hold the city where it stands

/// To his allies, if he has some in this kingdom.
void driveAway(Realm& realm, Uid lord) {
    const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, lord));
    const bool hasFriends = alliance && alliance->kid == cityPlaceOf(realm, lord).mapId;
    if (!hasFriends || !moveCityNear(realm, lord, alliance->kid, alliance->middle)) moveCityAnywhere(realm, lord);
    reportRaid(realm, lord, {.lord = 0, .fell = true});
}

const LordEvent wallFalls("wallFalls", [](Realm& realm, Uid lord, int64_t) {
    std::erase_if(realm.of<Queues>(lord).running, [](const Queue& queue) { return queue.qtype == walls_burn; });
    realm.of<Walls>(lord) = {0, realm.now()};
    driveAway(realm, lord);
    announce(realm, lord);
});

void planFall(Realm& realm, Uid lord) {
    const Queue* fire = realm.read<Queues>(lord).find(walls_burn);
    const Walls& walls = realm.read<Walls>(lord);
    const int64_t most = mostDefenceOf(realm, lord);
    std::optional<int64_t> falls;
    if (most && walls.lost >= most) falls = realm.now();
    else if (fire) {
        const int64_t empty = walls.since + int64_t(std::ceil(double(most - walls.lost) * intervalOf(realm, lord)));
        if (empty <= fire->endTime) falls = empty;
    }
    wallFalls.follow(realm, falls, lord);
}
const AfterChange<Walls> planAfterDamage(planFall);
const AfterChange<Queues> planAfterFire(planFall);

// --- What sets it on fire, and what helps

const FightListener fallenCityBurns([](Realm& realm, const Fought& fought) {
    if (fought.occasion.kind == "city" && fought.result.attackersWon) setWallOnFire(realm, fought.occasion.subject);
});

const IdleRule wallIsWhole([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    const bool isWhole = backpackltCtrl::getResultType(id) == gItemEffectDef::REPAIR_WALL && lostBy(realm, lord, realm.now()) == 0;
    return isWhole ? itemErrors::wallIsWhole : gErrDef::Err_None;
});
const ItemUseRule repairAtOnce(gItemEffectDef::REPAIR_WALL, [](Realm& realm, ItemId, int64_t count) -> ErrCode {
    if (count != 1) return gErrDef::Err_ILLEGAL_PARAMS;  // one mends it whole
    mend(realm, realm.uid(), mostDefenceOf(realm, realm.uid()));
    return gErrDef::Err_None;
});

const Cheat damageWall("wallDefence", "POINTS", "sets what is left of the wall's defence", [](Realm& realm, int64_t points) -> ErrCode {
    const int64_t most = mostDefenceOf(realm, realm.uid());
    if (points < 0 || points > most) return Cheat::misused;
    settle(realm, realm.uid()).lost = most - points;
    announce(realm, realm.uid());
    return Cheat::done;
});
const Cheat lightWall("wallFire", "", "sets the wall on fire, or lets it burn half an hour longer", [](Realm& realm) {
    setWallOnFire(realm, realm.uid());
    return Cheat::done;
});
}  // namespace

Wall wallOf(const Realm& realm, Uid lord) {
    const int64_t most = mostDefenceOf(realm, lord);
    const Queue* fire = realm.read<Queues>(lord).find(walls_burn);
    return {.defence = most - lostBy(realm, lord, realm.now()),
            .maxDefence = most,
            .burningTime = fire ? std::max<int64_t>(0, fire->endTime - realm.now()) : 0};
}

void setWallOnFire(Realm& realm, Uid lord) {
    if (!realm.hasAccount(lord)) return;
    Queues& queues = realm.of<Queues>(lord);
    if (Queue* fire = queues.find(walls_burn)) {
        fire->endTime += fireLasts;
        fire->totaltime += fireLasts;
    } else {
        settle(realm, lord);
        queues.start(walls_burn, fireLasts, {}, realm.now());
    }
    announce(realm, lord);
}

void countWallFire(Realm& realm, Uid lord) {
    if (realm.read<Queues>(lord).find(walls_burn)) settle(realm, lord);
}

double cityWallConfig::getIntervalOfDefence() { return intervalOf(Realm::seen(), Realm::seen().uid()); }

// --- What the client asks

Wall wallsCtrl::wall() const { return wallOf(realm(), realm().uid()); }

void wallsCtrl::wallsFire() {
    request("wallsFire", {}, [](Realm& realm) -> ErrCode {
        const Uid lord = realm.uid();
        if (!std::as_const(realm).player<Queues>().find(walls_burn)) return gErrDef::Err_QUEUE_NOT_FOUND;
        if (countOf(realm, lord, gIDDef::GOLD) < WALL_PUT_OUT_FIRE_GOLD) return gErrDef::Err_GOLD_NOT_REACH;
        spend(realm, lord, {{gIDDef::GOLD, WALL_PUT_OUT_FIRE_GOLD}});
        settle(realm, lord);
        std::erase_if(realm.player<Queues>().running, [](const Queue& queue) { return queue.qtype == walls_burn; });
        announce(realm, lord, true);
        return gErrDef::Err_None;
    });
}

void wallsCtrl::addDefence() {
    request("addDefence", {}, [](Realm& realm) -> ErrCode {
        const Uid lord = realm.uid();
        if (std::as_const(realm).player<Queues>().find(walls_defence)) return gErrDef::Err_QUEUE_BUSY;
        if (lostBy(realm, lord, realm.now()) == 0) return gErrDef::Err_PRECOND_NOT_REACH;
        realm.player<Queues>().start(walls_defence, repairLasts, {});
        mend(realm, lord, cityWallConfig::repairPoints);
        return gErrDef::Err_None;
    });
}
