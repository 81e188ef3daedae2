#include "state/seasonalBattle/seasonalBattle.h"

#include <algorithm>
#include <numeric>

#include "base/calendar.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/records/activities.h"
#include "base/records/mapChanges.h"
#include "base/records/seasonalWar.h"
#include "state/chat/rules/happenings.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/passingNews.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/seasonalBattle/battlefield.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/terrain.h"

using namespace gAtlantisWarStageType;

namespace {
constexpr int64_t stageMinutes[] = {5, 15, 5, 15, 10, 60, 10};
static_assert(std::accumulate(std::begin(stageMinutes), std::end(stageMinutes), int64_t{}) * span::minute == seasonalBattleLasts);

const Event stageTurns("seasonalBattleStage", [](Realm& realm, int64_t) { endStage(realm); });
const Event minuteTurns("seasonalBattleMinute", [](Realm& realm, int64_t) {
    countBattleMinute(realm);
    // What nobody has seen is settled at the end of each stage.
    const bool wasMissed = realm.present() > seasonalBattle(realm).stageEnds;
    if (!seasonalBattle(realm).isRunning() || wasMissed) return;
    minuteTurns.at(realm, realm.now() + span::minute);
    const int stage = seasonalBattle(realm).stage;
    const bool isWithBoss = stage == wlynIng || stage == sdIng;
    if (isWithBoss && seasonalBattle(realm).stageEnds - realm.now() == 3 * span::minute)
        tellOfLeavingBoss(realm, stage == wlynIng ? gBossType::atlantisWarWlyn : gBossType::atlantisWarSd);
});
const Event marshalTurns("seasonalBattleMarshal", [](Realm& realm, int64_t) {
    countBattleMinute(realm);
    awardPosts(realm);
    SeasonalBattle& battle = realm.kingdom<SeasonalBattle>();
    battle.marshalEnds = realm.now() + ATLANTIS_WAR_MARSHAL_TIME <= battle.stageEnds ? realm.now() + ATLANTIS_WAR_MARSHAL_TIME : 0;
    if (battle.marshalEnds) marshalTurns.at(realm, battle.marshalEnds);
});

void announce(Realm& realm, MESSAGE_WORLD_MAP_WAR_NEWS::Kind kind, int bossType = 0) {
    if (realm.present() - realm.now() < span::minute) realm.post(MESSAGE_WORLD_MAP_WAR_NEWS{kind, bossType});
}

void settleBosses(Realm& realm, int bossType) {
    sinkBosses(realm, bossType);
    grantBossSkills(realm, bossType);
    announce(realm, MESSAGE_WORLD_MAP_WAR_NEWS::Kind::BossBeaten, bossType);
}

void beginStage(Realm& realm, int stage) {
    using enum MESSAGE_WORLD_MAP_WAR_NEWS::Kind;
    constexpr int dragon = gBossType::atlantisWarWlyn, crab = gBossType::atlantisWarSd;
    SeasonalBattle& battle = realm.kingdom<SeasonalBattle>();
    battle.stage = stage;
    battle.stageEnds = realm.now() + lengthOfStage(stage);
    stageTurns.at(realm, battle.stageEnds);
    if (realm.present() < battle.stageEnds) minuteTurns.at(realm, realm.now() + span::minute);
    if (stage == sdReady) settleBosses(realm, dragon);
    if (stage == warAreaReady) settleBosses(realm, crab);
    if (stage == wlynReady || stage == sdReady) announce(realm, BossComing, stage == wlynReady ? dragon : crab);
    if (stage == wlynIng || stage == sdIng) {
        raiseBosses(realm, stage == wlynIng ? dragon : crab);
        announce(realm, BossHere, stage == wlynIng ? dragon : crab);
    }
    if (stage == warAreaIng) {
        battle.marshalEnds = realm.now() + ATLANTIS_WAR_MARSHAL_TIME;
        marshalTurns.at(realm, battle.marshalEnds);
        announce(realm, AreaOpen);
    }
    for (const AtlantisBuild& build : atlantisMap::builds()) realm.post(MESSAGE_ATLANTISWAR_BUILD_UPDATE{build.id});
    realm.post(MESSAGE_ATLANTISWAR_STAGE{stage});
    if (battle.isFoughtOut()) realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});  // its card tells what comes next
}

/// Wherever he is, as long as he can still fight in it.
void callToBattle(Realm& realm) {
    const int64_t ends = endOfFighting(seasonalBattle(realm));
    const bool mayFight = isWarrior(realm, realm.uid()) && mayInWar(realm, realm.uid(), WarPrivilege::Enter);
    const bool hasTime = returnToSeasonalBattle(realm, realm.uid()) < ends;
    if (hasTime && mayFight && !isOnBattlefield(realm, realm.uid()))
        tellInPassing(realm, realm.uid(), "atlantiswar_text_begins", {{"time", dateText("%H:%M", ends)}}, 1, ends);
}

void openBattle(Realm& realm, const SeasonStanding& now) {
    const std::vector<int64_t> kids = kingdomsOfRound(realm, homeKingdom);
    SeasonalBattle battle{.season = now.season, .round = now.round, .begins = realm.now()};
    for (size_t i = 0; i < std::min(kids.size(), battle.camps.size()); ++i) battle.camps[i].kid = kids[i];
    for (const AtlantisBuild& build : atlantisMap::builds())
        if (atlantisMap::isFort(build.id)) battle.posts[build.id] = {};
    for (const int64_t kid : kids)
        for (const auto& [lord, since] : realm.read<WarTeam>(kid).heldBack) battle.out[lord] = 0;
    realm.kingdom<SeasonalBattle>() = battle;
    clearMap(realm, seasonalBattleMap);
    furnishSeasonalMap(realm);
    beginStage(realm, wlynReady);
    callToBattle(realm);
}

void goHome(Realm& realm, Uid lord) {
    const MapObject city = cityObjectOf(realm, lord);
    const bool isComrade = realm.read<MapMode>(lord).camp == realm.player<MapMode>().camp;
    leaveWarMap(realm, lord);
    forgetBattleSkills(realm, lord);
    if (isComrade)
        realm.post(MESSAGE_ATLANTISWAR_NOTIFYPLAYERCITY{PlayerCityChange::removePlayerCity,
                                                        mapSyncUtilClient::clientTOServerPos(city.getTilePoint())});
}

/// The season takes what all have earned, and pays them.
void settleSeason(Realm& realm) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    SeasonalBattleResult result;
    for (int camp = 1; camp <= std::ssize(battle.camps); ++camp) {
        const int64_t kid = battle.camps[size_t(camp - 1)].kid;
        result.kids.push_back(kid);
        result.kingdoms[kid] = campScoreOf(realm, camp);
        for (const Uid lord : fightersOf(realm, camp)) result.players[lord] = battleScoreOf(realm, lord);
    }
    settleSeasonalBattle(realm, result);
}

void endBattle(Realm& realm) {
    countBattleMinute(realm);
    for (const Event* each : {&stageTurns, &minuteTurns, &marshalTurns}) each->cancel(realm);
    realm.kingdom<SeasonalBattle>().stage = 0;
    settleSeason(realm);
    const TileArea map = MapTerrain(seasonalBattleMap).tiles();
    for (const Uid lord : lordsIn(realm, seasonalBattleMap, map.first, map.last)) goHome(realm, lord);
    clearMap(realm, seasonalBattleMap);
    for (const Uid player : realm.players()) {
        forgetBattleSkills(realm, player);
        if (battleDeedsOf(realm, player).battle) {
            realm.of<SeasonalEnd>(player).unseen = battleResultFor(realm, player);
            realm.postTo(player, MESSAGE_ATLANTISWAR_RESULT{});
        }
    }
    realm.post(MESSAGE_ATLANTISWAR_STAGE{0});
    realm.post(MESSAGE_ATLANTISWAR_REFRESH_WARDATA{});
}

const SeasonListener followsSeason(SeasonListener::Turn::Battle, [](Realm& realm, const SeasonStanding& now) {
    if (seasonalBattle(realm).isRunning()) endBattle(realm);
    if (now.state == ATLANTIS_WAR_STATE::BATTLE) openBattle(realm, now);
});

/// Who was put among those that may not fight goes home.
const AfterChange<WarTeam> heldBackGoHome([](Realm& realm, int64_t kid) {
    if (!seasonalBattle(realm).isRunning() || !seasonalBattle(realm).campOfKingdom(kid)) return;
    for (const auto& [lord, held] : std::map(realm.read<WarTeam>(kid).heldBack)) {
        SeasonalBattle& battle = realm.kingdom<SeasonalBattle>();
        battle.out.try_emplace(lord, battleSeconds(battle, realm.now()));
        if (isOnBattlefield(realm, lord)) goHome(realm, lord);
    }
});

/// What he hasn't seen of his last battle he sees when he is back; of one that runs he hears then.
const AtLogin tellOfEnd("seasonalBattleEnd", [](Realm& realm) {
    if (seasonalBattle(realm).isRunning()) callToBattle(realm);
    if (realm.read<SeasonalEnd>(realm.uid()).unseen) realm.post(MESSAGE_ATLANTISWAR_RESULT{});
});
}  // namespace

int SeasonalBattle::campOfKingdom(int64_t kid) const {
    const auto camp = std::ranges::find(camps, kid, &Camp::kid);
    return camp == camps.end() || !kid ? 0 : int(camp - camps.begin()) + 1;
}

int64_t lengthOfStage(int stage) { return wlynReady <= stage && stage <= battleEnd ? stageMinutes[stage - 1] * span::minute : 0; }
int64_t beginningOfStage(int stage) {
    static constexpr auto begins = [] {
        std::array<int64_t, std::size(stageMinutes) + 1> seconds{};
        for (size_t i = 0; i < std::size(stageMinutes); ++i) seconds[i + 1] = seconds[i] + stageMinutes[i] * span::minute;
        return seconds;
    }();
    return begins[size_t(std::clamp(stage, wlynReady, battleEnd + 1) - wlynReady)];
}
int64_t battleSeconds(const SeasonalBattle& battle, int64_t now) {
    if (!battle.isRunning()) return battle.begins ? beginningOfStage(battleEnd + 1) : 0;
    return beginningOfStage(battle.stage + 1) - std::clamp<int64_t>(battle.stageEnds - now, 0, lengthOfStage(battle.stage));
}

int64_t endOfBattle(const SeasonalBattle& battle) {
    return battle.stageEnds + beginningOfStage(battleEnd + 1) - beginningOfStage(battle.stage + 1);
}

int64_t endOfFighting(const SeasonalBattle& battle) { return battle.isRunning() ? endOfBattle(battle) - lengthOfStage(battleEnd) : 0; }

void endStage(Realm& realm) {
    const int stage = seasonalBattle(realm).stage;
    if (!stage) return;
    realm.kingdom<SeasonalBattle>().stageEnds = std::min(realm.now(), seasonalBattle(realm).stageEnds);
    if (stage == battleEnd) return endBattle(realm);
    countBattleMinute(realm);
    if (stage == warAreaIng && marshalTurns.when(realm)) {
        marshalTurns.cancel(realm);
        awardPosts(realm);
        realm.kingdom<SeasonalBattle>().marshalEnds = 0;
    }
    beginStage(realm, stage + 1);
}

int battleCampOf(const Realm& realm, Uid lord) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    return battle.isRunning() ? battle.campOfKingdom(kingdomOf(realm, lord)) : 0;
}
bool isOnBattlefield(const Realm& realm, Uid lord) { return realm.read<MapMode>(lord).ground == gPlayerBattleGround::ATLANTIS; }

ErrCode checkBattleEntry(const Realm& realm, Uid lord) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    if (!battle.isRunning() || !battleCampOf(realm, lord)) return seasonalErrors::noBattle;
    if (battle.isFoughtOut()) return battleErrors::over;
    if (!isWarrior(realm, lord)) return seasonalErrors::castleTooLow;
    if (!mayInWar(realm, lord, WarPrivilege::Enter)) return seasonalErrors::heldBack;
    if (const int64_t returns = returnToSeasonalBattle(realm, lord); realm.now() < returns)
        return returns < endOfFighting(battle) ? seasonalErrors::leftLately : mapErrors::noWayBack;
    if (!isAtHome(realm, lord)) return seasonalErrors::inOtherBattle;
    return leadsAnyRally(realm, lord) ? battleErrors::boundHere : gErrDef::Err_None;
}

int64_t returnToSeasonalBattle(const Realm& realm, Uid lord) { return battleDeedsOf(realm, lord).left + ATLANTIS_WAR_QUITFILED_CD; }

ErrCode enterSeasonalBattle(Realm& realm, Uid lord) {
    if (const ErrCode err = checkBattleEntry(realm, lord)) return err;
    const int camp = battleCampOf(realm, lord);
    const MapMode mode{gPlayerBattleGround::ATLANTIS, camp, true};
    if (const ErrCode err = enterWarMap(realm, lord, mode, seasonalBattleMap, atlantisMap::campTile(camp))) return err;
    if (realm.hasAccount(lord)) changeBattleDeeds(realm, lord);
    realm.postTo(lord, MESSAGE_ATLANTISWAR_ENTERED{});
    if (camp == battleCampOf(realm, realm.uid()))
        realm.post(MESSAGE_ATLANTISWAR_NOTIFYPLAYERCITY{PlayerCityChange::addPlayerCity,
                                                        mapSyncUtilClient::clientTOServerPos(cityObjectOf(realm, lord).getTilePoint())});
    return gErrDef::Err_None;
}

ErrCode quitSeasonalBattle(Realm& realm, Uid lord) {
    if (!isOnBattlefield(realm, lord)) return seasonalErrors::notOnBattlefield;
    const bool isHeld = !seasonalBattle(realm).isFoughtOut() && effectOf(realm, lord, gBuffEffect::RUINS_WAR_MOVE_CITY_LOCKED);
    if (isHeld || leadsAnyRally(realm, lord)) return battleErrors::boundHere;
    goHome(realm, lord);
    if (realm.hasAccount(lord) && seasonalBattle(realm).isRunning()) changeBattleDeeds(realm, lord).left = realm.now();
    return gErrDef::Err_None;
}

ErrCode callCamp(Realm& realm, Uid lord, Tile tile, int64_t mapId) {
    if (!isOnBattlefield(realm, lord) || mapId != seasonalBattleMap) return seasonalErrors::notOnBattlefield;
    if (!mayInWar(realm, lord, WarPrivilege::Command)) return seasonalErrors::notAllowed;
    if (!MapTerrain(mapId).tiles().contains(tile)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (realm.now() - battleDeedsOf(realm, lord).called < focusCallPause) return battleErrors::calledLately;
    changeBattleDeeds(realm, lord).called = realm.now();
    const bool isPast = realm.now() + focusCallPause < realm.present();
    if (!isPast && battleCampOf(realm, lord) == battleCampOf(realm, realm.uid()))
        realm.post(MESSAGE_ATLANTISWAR_FOCUS_POS{lord, tile, mapId});
    return gErrDef::Err_None;
}

bool isPlaceOpen(const SeasonalBattle& battle, int64_t siteClassID) {
    const AtlantisBuild* build = atlantisMap::findBuild(siteClassID);
    if (!build) return false;
    if (!build->type) return battle.stage == warAreaIng;
    return battle.stage == (build->type == gBossType::atlantisWarWlyn ? wlynIng : sdIng);
}
