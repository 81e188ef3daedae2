// Errands among lords: attacking and helping cities, alliances' buildings and places.
#include <algorithm>

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/worldMapDef.h"
#include "base/lists.h"
#include "base/records/worldmap.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/territory/buildings.h"
#include "state/chat/rules/happenings.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/battlefield.h"
#include "state/realm/passingNews.h"
#include "state/seasonalBattle/battleErrands.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/trade/resourceAid.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/marches/raids.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gErrDef;
using namespace gMapMoveLineServerType;
using namespace gMapObjTypeDef;
using namespace worldMapDefine;

namespace {
constexpr int64_t simulatedWatch = span::hour;  // a simulated lord then wants his troops back

ErrCode checkFoe(const Realm& realm, Uid lord, const MapObject& goal) {
    if (isOnSideOf(realm, lord, goal)) return marchErrors::isFriend;
    if (const int64_t ends = endOfFightingOn(realm, goal.mapId); ends && ends <= realm.now()) return battleErrors::over;
    return goal.isCity() && isSafe(realm, goal.holder) ? marchErrors::shielded : Err_None;
}

ErrCode checkFriend(const Realm& realm, Uid lord, const MapObject& goal) {
    if (goal.isCity() && goal.holder == lord) return Err_ILLEGAL_PARAMS;
    return isOnSideOf(realm, lord, goal) ? Err_None : marchErrors::notAllied;
}

ErrCode checkToReinforce(const Realm& realm, Uid lord, const MapObject& city) {
    if (city.holder == lord) return Err_ILLEGAL_PARAMS;
    return mayReinforce(realm, lord, city) ? Err_None : marchErrors::notAllied;
}

void standGuard(Realm& realm, const Party& party, MapObject) {
    for (MarchRecord* march : party)
        if (!march->troops.empty()) stay(realm, *march, isSimulated(march->lord) ? std::optional(simulatedWatch) : std::nullopt);
}

// --- Cities

/// Simulated lords leave each other so much that all who live around a player stay worth a raid.
std::vector<ItemStack> stockOpenTo(const Realm& realm, const Party& party, Uid lord) {
    constexpr int64_t left = 50000, leftOfOre = 10000;
    std::vector<ItemStack> stock = unprotectedStockOf(realm, lord);
    if (!isSimulated(lord) || !std::ranges::all_of(party, isSimulated, &MarchRecord::lord)) return stock;
    for (auto& [id, count] : stock) count -= id == gIDDef::FOOD || id == gIDDef::WOOD ? left : leftOfOre;
    std::erase_if(stock, [](const ItemStack& each) { return each.count <= 0; });
    return stock;
}

void stormCity(Realm& realm, const Party& party, MapObject city) {
    const Uid lord = city.holder;
    const battle::Result result =
        fightAt(realm, party, city, {"city", lord},
                {.defenders = {musterDefence(realm, lord)}, .stock = stockOpenTo(realm, party, lord), .yieldsAt = cityYieldsAt});
    sufferAtHome(realm, result.defenders.front());
    if (!isSimulated(lord)) realm.postTo(lord, MESSAGE_REINFORCEMENTS_ADD{marchViewsOf(realm, marchesAt(realm, city.id))});
    if (!result.plunder.empty()) {
        gain(realm, lord, result.plunder, -1);
        logPlunder(realm, party.front()->lord, city);
    }
    const battle::Outcome& own = result.defenders.front();
    reportRaid(realm, lord,
               {party.front()->lord, result.attackersWon, battle::lossesOf(own), result.plunder, pointsOfFight(realm, lord, own)});
}

/// On a battlefield all is worth something until its battle is over.
int64_t endOfWar(const Realm& realm, const MapObject& goal) {
    const int64_t ends = endOfFightingOn(realm, goal.mapId);
    return ends ? ends : goal.until;
}

const Errand attackingCity(
    worldMapTipButtonType_gongji, {mapObjTypePlayer},
    {.queueType = moveLineTypeAttackLord, .isHostile = true, .check = checkFoe, .ends = endOfWar, .arrive = stormCity});
const Errand cityRally(worldMapTipButtonType_jijie, {mapObjTypePlayer},
                       {.queueType = moveLineTypeMass, .isHostile = true, .check = checkFoe, .ends = endOfWar, .arrive = stormCity});

constexpr std::string_view haveCome = "march_text_reinforced";
const Errand reinforcing(worldMapTipButtonType_shibingYuabzhu, {mapObjTypePlayer},
                         {.queueType = moveLineTypeArmyHelp,
                          .check = checkToReinforce,
                          .room = [](const Realm& realm, const MapObject& city) { return embassyRoomOf(realm, city.holder); },
                          .arrive =
                              [](Realm& realm, const Party& party, MapObject city) {
                                  standGuard(realm, party, city);
                                  countDeed(realm, party.front()->lord, gDeed::REINFORCE, 0);
                                  realm.postTo(city.holder, MESSAGE_REINFORCEMENTS_ADD{{marchViewOf(realm, *party.front())}});
                                  tellInPassing(realm, city.holder, haveCome, {{"names", cardOf(realm, party.front()->lord).nickName}});
                              },
                          .leave =
                              [](Realm& realm, MarchRecord& march, double) {
                                  realm.postTo(march.goal.holder, MESSAGE_REINFORCEMENTS_SUB{{march.id}});
                                  if (!isSimulated(march.goal.holder))
                                      takeBackNews(realm, march.goal.holder, haveCome, cardOf(realm, march.lord).nickName);
                              }});

/// What the ally may not receive today comes home. The rest counts as sent, with its tax.
void deliver(Realm& realm, const Party& party, MapObject city) {
    MarchRecord& caravan = *party.front();
    const std::vector<ItemStack> sent = caravan.load;
    const auto goods = receiveAid(realm, city.holder, caravan.load, marketTaxOf(realm, caravan.lord));
    const auto countIn = [](const std::vector<ItemStack>& load, ItemId id) {
        const ItemStack* stack = findIn(load, id, &ItemStack::id);
        return stack ? stack->count : 0;
    };
    for (const auto& [id, got] : goods) countDeed(realm, caravan.lord, gDeed::TRANSPORT, id, countIn(sent, id) - countIn(caravan.load, id));
    gainShown(realm, city.holder, goods);
    if (!goods.empty()) reportMarch(realm, city.holder, {.ending = MarchEnding::Received, .goods = goods, .other = caravan.lord});
    sendHome(realm, caravan, MarchEnding::Delivered);
}

const Errand transporting(worldMapTipButtonType_ziyuanYuanzhu, {mapObjTypePlayer},
                          {.queueType = moveLineTypeResourceHelp, .check = checkFriend, .arrive = deliver});

// --- The alliances' buildings

/// One whose guards were beaten burns; at a site the builders are driven off.
void stormBuilding(Realm& realm, const Party& party, MapObject building) {
    const bool hasWon = fightAt(realm, party, building, {"allianceBuilding", building.id}).attackersWon;
    logSiege(realm, party.front()->lord, building, party.front()->purpose == worldMapTipButtonType_jijie, hasWon);
    if (hasWon) setOnFire(realm, building.id);
    followCrew(realm, building.id);
}

ErrCode checkBuildingSite(const Realm& realm, Uid lord, const MapObject& building) {
    return isUnderConstruction(building) ? checkFriend(realm, lord, building) : marchErrors::goalGone;
}
ErrCode checkGuarded(const Realm& realm, Uid lord, const MapObject& building) {
    return isUnderConstruction(building) ? marchErrors::goalGone : checkFriend(realm, lord, building);
}

int64_t roomAt(const Realm& realm, const MapObject& building) {
    const LandBuilding* standing = findLandBuilding(realm, building.id);
    return (standing ? roomAtBuilding(*standing) : std::nullopt).value_or(std::numeric_limits<int32_t>::max());
}

const Errand attackingBuilding(
    worldMapTipButtonType_gongji, {mapObjTypeAllianceBuild},
    {.queueType = moveLineTypeAttackAllianceBuild, .isHostile = true, .check = checkFoe, .ends = closingTimeAt, .arrive = stormBuilding});
const Errand buildingRally(
    worldMapTipButtonType_jijie, {mapObjTypeAllianceBuild},
    {.queueType = moveLineTypeMassAllianceBuild, .isHostile = true, .check = checkFoe, .ends = closingTimeAt, .arrive = stormBuilding});
const Errand guardingBuilding(
    worldMapTipButtonType_xiefang, {mapObjTypeAllianceBuild},
    {.queueType = moveLineTypeGuardAllianceBuild, .check = checkGuarded, .ends = closingTimeAt, .room = roomAt, .arrive = standGuard});
/// Builders stay until it stands, or the realm's own lords tire.
const Errand constructing(worldMapTipButtonType_jianzao, {mapObjTypeAllianceBuild, mapObjTypeSuperResource},
                          {.queueType = moveLineTypeGuardAllianceBuild,
                           .check = checkBuildingSite,
                           .ends =
                               [](const Realm& realm, const MapObject& site) {
                                   const LandBuilding* building = findLandBuilding(realm, site.id);
                                   return building ? constructionEndOf(*building) : 0;
                               },
                           .room = roomAt,
                           .arrive = standGuard});

// --- Places

constexpr std::initializer_list<int> placeTypes = {mapObjTypeCastale, mapObjTypeBattery,         mapObjTypeFortress,
                                                   stronghold,        mapObjTypeBattlefieldSite, mapObjTypeRemainsWar};

void occupy(Realm& realm, const Party& party, MapObject place) { takePlace(realm, party, place); }

/// None is fought for the throne, so what is won in that war stays as it is.
ErrCode checkPlace(const Realm& realm, Uid lord, const MapObject& place) {
    const auto isIt = [&](const KingdomWarPlace& other) { return other.id == place.classId && other.objType == place.type; };
    return std::ranges::any_of(gPlaceSetting(), isIt) ? marchErrors::noThroneWar : checkFoe(realm, lord, place);
}

const Errand occupying(
    worldMapTipButtonType_zhanling, placeTypes,
    {.queueType = moveLineTypeOccupy, .isStandIn = true, .isHostile = true, .check = checkPlace, .ends = endOfWar, .arrive = occupy});
const Errand placeRally(
    worldMapTipButtonType_jijie, placeTypes,
    {.queueType = moveLineTypeOccupyMass, .isStandIn = true, .isHostile = true, .check = checkPlace, .ends = endOfWar, .arrive = occupy});
const Errand guardingPlace(worldMapTipButtonType_xiefang, placeTypes,
                           {.queueType = moveLineTypeOccupy,
                            .isStandIn = true,
                            .check = checkFriend,
                            .ends = endOfWar,
                            .room = roomInPlace,
                            .arrive = guardPlace,
                            .leave = [](Realm& realm, MarchRecord& march, double) { passOnPlace(realm, march); }});
}  // namespace

int64_t roomInPlace(const Realm& realm, const MapObject& place) {
    return place.holder ? marchCapacityOf(realm, place.holder) + rallyRoomOf(realm, place.holder) : std::numeric_limits<int32_t>::max();
}

void passOnPlace(Realm& realm, const MarchRecord& march) {
    auto place = findObject(realm, march.goal.id);
    const Marches guards = marchesAt(realm, march.goal.id);
    if (!place || guards.empty() || std::ranges::count(guards, place->holder, &MarchRecord::lord)) return;
    place->holder = guards.front()->lord;
    updateObject(realm, *place);
}

void guardPlace(Realm& realm, const Party& party, MapObject place) {
    standGuard(realm, party, place);
    passOnPlace(realm, *party.front());
}

bool takePlace(Realm& realm, const Party& party, MapObject place) {
    const Marches guards = marchesAt(realm, place.id);
    const Uid beaten = guards.empty() ? 0 : guards.front()->lord;
    std::map<int64_t, Losses> lostBy;
    if (beaten) {
        const battle::Result result = fightAt(realm, party, place, {"place", place.id});
        if (!result.attackersWon) return false;
        for (size_t i = 0; i < party.size(); ++i) lostBy[party[i]->id] = battle::lossesOf(result.attackers[i]);
    }
    const BattlePlace taken = battlePlaceOf(place);
    place.holder = party.front()->lord;
    place.aid = allianceIdOf(realm, place.holder);
    const int before = std::exchange(place.camp, realm.read<MapMode>(place.holder).camp);
    updateObject(realm, place);
    if (place.type == mapObjTypeBattlefieldSite && place.camp != before) tellOfPyramid(realm, place, pointsOfMinute(place.subType));
    realm.post(MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEONWERCHANGED{});
    for (MarchRecord* march : party) {
        march->purpose = worldMapTipButtonType_xiefang;
        reportMarch(realm, march->lord, {.ending = MarchEnding::Taken, .losses = lostBy[march->id], .other = beaten, .place = taken});
    }
    standGuard(realm, party, place);
    return true;
}
