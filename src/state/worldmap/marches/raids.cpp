// What lords have in mind for the player: those of his size scout, attack and rally, his allies bring resources.
#include "app/constdef/gameIDDef.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/marches/errand.h"
#include "state/worldmap/marches/limits.h"
#include "state/worldmap/marches/lordsMarches.h"
#include "state/worldmap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
// The side is tested before the shield, so a friend's shielded city is refused as isFriend. 0 lets
// the scouts go.
ErrCode checkScouted(const Realm& realm, Uid lord, const MapObject& city) {
    if (isOnSideOf(realm, lord, city)) return marchErrors::isFriend;
    return isShielded(realm, city.holder) ? marchErrors::shielded : 0;
}

const Errand scouting(marchPurpose::scout, {gMapObjTypeDef::mapObjTypePlayer},
                      {.queueType = gMapMoveLineServerType::moveLineTypeScout,
                       .check = checkScouted,
                       .arrive = [](Realm&, const Party&, MapObject) {}});

/// Strangers as strong as he is, the nearest of them.
std::vector<Uid> rivals(const Realm& realm) {
    constexpr size_t ofHisSize = 120, near = 12;
    std::vector<Uid> lords = lordsOfSize(realm, castleLevelOf(realm, realm.uid()), ofHisSize);
    // Allies go out before the list is cut, or they would use up some of the 12 places and leave
    // fewer strangers.
    std::erase_if(lords, [&](Uid lord) { return areAllies(realm, lord, realm.uid()); });
    const Tile home = tileOf(realm, realm.uid());
    // Stable, so lords who are equally far away keep the order in which lordsOfSize gave them.
    std::ranges::stable_sort(lords, {}, [&](Uid lord) { return distanceBetween(home, tileOf(realm, lord)); });
    // Without the min, a list of 5 would grow to 12, filled up with lords whose uid is 0.
    lords.resize(std::min(lords.size(), near));
    return lords;
}

// One roll picks the plan: 1 scouts, 2 and 3 keep the attack that the order starts with, 4
// rallies. Below castle level 6 it ends before anything is rolled.
void raid(Realm& realm, Uid lord) {
    constexpr int leastCastle = 6;
    constexpr double aFewRiders = 0.001;
    if (castleLevelOf(realm, realm.uid()) < leastCastle) return;
    MarchOrder order{.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, realm.uid()).id};
    const int64_t plan = realm.roll(1, 4);
    if (plan == 1) order.purpose = marchPurpose::scout;
    if (plan == 4) order.purpose = worldMapTipButtonType_jijie;
    int64_t id = 0;
    sendBestTroops(realm, lord, order, plan == 1 ? aFewRiders : 1, &id);
    // id stays 0 unless sendBestTroops sets it. That test comes first because the result of
    // findMarch is dereferenced at once.
    if (id && plan == 4) callAlliesTo(realm, *findMarch(realm, id), 2);
}

void bringResources(Realm& realm, Uid ally) {
    constexpr ItemId goods[] = {gIDDef::FOOD, gIDDef::WOOD};
    // The roll is an index into goods with both ends included, so its upper bound must follow the
    // length of that array.
    startMarch(realm, ally,
               {.purpose = worldMapTipButtonType_ziyuanYuanzhu,
                .goal = cityObjectOf(realm, realm.uid()).id,
                .resources = {{goods[realm.roll(0, 1)], marketLoadOf(realm, ally)}}});
}

const Habit raids("raid", {.who = rivals, .every = 2h}, raid);
const Habit presents("bringResources", {.who = Circle::Allies, .every = 3h}, bringResources);
}  // namespace
