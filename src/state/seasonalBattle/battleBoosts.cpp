#include "state/seasonalBattle/battleBoosts.h"

#include <algorithm>

#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/lists.h"
#include "base/records/seasonalWar.h"
#include "state/army/hospitals.h"
#include "state/battle/fights.h"
#include "state/kingdom/effectsInForce.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/simulated.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/warSkills.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"

using namespace gBuffEffect;

namespace {
constexpr int64_t effectLasts = 5 * span::minute;
constexpr int64_t boostForKill = 20, judgesBoost = 300;  // per mille

bool isSkill(const AtlantisBoost& boost) { return ATLANTIS_WAR_BOSS_ACTIVE_BUFF(boost.effect).has_value(); }

/// What using it does to whom it is meant for.
int64_t strengthOf(int64_t effect) { return effect == APPOINT_DAMAGE_BOOST ? 200 : effect == APPOINT_CURE_SOLDIER_SPEED_BOOST ? 500 : 1; }

const SeasonalBattle::Camp* campRecord(const Realm& realm, Uid lord) {
    const int camp = isOnBattlefield(realm, lord) ? battleCampOf(realm, lord) : 0;
    return camp ? &existing(seasonalBattle(realm).camps, camp - 1) : nullptr;
}

/// The stronger counts of the map's boost and a skill that does the same.
const EffectSource onItsMap([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (!isOnBattlefield(realm, lord)) return;
    std::map<int64_t, int64_t> strongest = workingSkills(realm, lord);
    for (const auto& [effect, value] : mapBoostsFor(realm, lord)) strongest[effect] = std::max(strongest[effect], value);
    for (const auto& [effect, value] : strongest) sum.add(gBuffSource::ACTIVITY, effect, value);
    for (const auto& won : {ownBoostsOf(realm, lord), campBoostsOf(realm, lord)})
        for (const AtlantisBoost& boost : won)
            if (!isSkill(boost)) sum.add(gBuffSource::ACTIVITY, boost.effect, boost.value);
});

const FightBonus atThePalace([](const Realm& realm, Occasion occasion, battle::Battle& battle) {
    const auto place = occasion.kind == "place" ? findObject(realm, occasion.subject) : std::nullopt;
    if (!place || place->mapId != seasonalBattleMap || place->classId != atlantisMap::palace) return;
    for (auto* side : {&battle.attackers, &battle.defenders})
        for (battle::Force& force : *side)
            force.effects[TROOP_ATTACK_BOOST] += effectOf(realm, force.owner, ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST);
});

TroopCounts woundedOf(const Realm& realm, Uid lord) {
    const auto simulated = SimulatedLord::find(realm, lord);
    return simulated ? simulated->wounded() : allWoundedIn(realm, lord, hospitalOf(realm, lord));
}

/// The boost itself counts for the next treatments. A lord whom the realm plays has no hospital: so many are well at once.
void healFaster(Realm& realm, Uid lord, int64_t perMille) {
    if (!isSimulated(lord)) return hastenTreatment(realm, lord, perMille);
    TroopCounts healed = woundedOf(realm, lord);
    for (auto& [id, count] : healed) count = (count * perMille + 999) / 1000;
    changeTroops(realm, lord, healed);
}

AtlantisBoost* skillOf(BattleBoosts& boosts, int64_t effect) { return findIn(boosts.own, effect, &AtlantisBoost::effect); }
int64_t chargesOf(const Realm& realm, Uid lord, int64_t effect) {
    for (const AtlantisBoost& boost : realm.read<BattleBoosts>(lord).own)
        if (boost.effect == effect) return boost.value;
    return 0;
}
}  // namespace

void boostCamp(Realm& realm, int camp, int64_t effect, int64_t value, int64_t seconds) {
    auto& boosts = existing(realm.kingdom<SeasonalBattle>().camps, camp - 1).boosts;
    std::erase_if(boosts, [&](const auto& boost) { return boost.endTime <= realm.now(); });
    boosts.push_back({effect, value, realm.now(), realm.now() + seconds});
    effectsEndAt(realm, realm.now() + seconds);
    if (effect == CURE_SOLDIER_SPEED_BOOST)
        for (const Uid player : realm.players())
            if (isOnBattlefield(realm, player) && battleCampOf(realm, player) == camp) hastenTreatment(realm, player, value);
    tellOfBoosts(realm, camp);
}

bool isAgainstFoes(int64_t effect) { return effect == RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE || effect == RUINS_WAR_LOCK_PLAYER_MOVE_CITY; }

std::map<int64_t, int64_t> mapBoostsFor(const Realm& realm, Uid lord) {
    std::map<int64_t, int64_t> strongest = realm.read<BattleBoosts>(lord).ofMap;
    if (const auto* camp = campRecord(realm, lord))
        for (const auto& boost : camp->boosts)
            if (boost.endTime > realm.now() && skillTypeOfBoost(boost.effect))
                strongest[boost.effect] = std::max(strongest[boost.effect], boost.value);
    return strongest;
}

static std::vector<AtlantisBoost> thoseInForce(const Realm& realm, std::vector<AtlantisBoost> boosts) {
    std::erase_if(boosts, [&](const AtlantisBoost& boost) { return boost.endTime <= realm.now(); });
    return boosts;
}

std::vector<AtlantisBoost> ownBoostsOf(const Realm& realm, Uid lord) {
    std::vector<AtlantisBoost> boosts = thoseInForce(realm, realm.read<BattleBoosts>(lord).own);
    const int64_t next = seasonalBattle(realm).marshalEnds;
    for (AtlantisBoost& boost : boosts)
        if (boost.effect == ATLANTIS_WAR_JUDGE && next) boost.beginTime = next - ATLANTIS_WAR_MARSHAL_TIME, boost.endTime = next;
    return boosts;
}

std::vector<AtlantisBoost> campBoostsOf(const Realm& realm, Uid lord) {
    std::vector<AtlantisBoost> boosts = realm.read<BattleBoosts>(lord).ofTeam;
    const auto* camp = campRecord(realm, lord);
    if (!camp) return thoseInForce(realm, std::move(boosts));
    const SeasonalBattle& battle = seasonalBattle(realm);
    for (const auto& [bossType, kills] : camp->kills)
        for (size_t i = 0; i < 2; ++i)
            boosts.push_back({.effect = atlantisMap::effectsOf(bossType)[i],
                              .value = kills * boostForKill,
                              .beginTime = battle.begins,
                              .endTime = endOfFighting(battle),
                              .addCount = kills,
                              .src = bossType});
    for (const auto& boost : camp->boosts)
        if (!skillTypeOfBoost(boost.effect))
            boosts.push_back({.effect = boost.effect, .value = boost.value, .beginTime = boost.beginTime, .endTime = boost.endTime});
    return thoseInForce(realm, std::move(boosts));
}

void tellOfBoosts(Realm& realm, int camp) {
    if (camp == battleCampOf(realm, realm.uid())) postOnce<MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(realm);
}

void grantSkill(Realm& realm, Uid lord, int64_t effect, int64_t times) {
    BattleBoosts& boosts = realm.of<BattleBoosts>(lord);
    if (AtlantisBoost* skill = skillOf(boosts, effect)) skill->value += times;
    else {
        const int64_t ends = std::max(realm.now(), endOfFighting(seasonalBattle(realm)));
        boosts.own.push_back({.effect = effect, .value = times, .beginTime = realm.now(), .endTime = ends, .id = ++boosts.lastId});
    }
    postOnceTo<MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(realm, lord);
}

void grantBossSkills(Realm& realm, int bossType) {
    std::set<Uid> victors;
    for (const auto& [boss, fight] : bossResultOf(realm, bossType))
        for (const auto& [camp, result] : fight) {
            if (!result.isWinCamp) continue;
            if (result.topPlayer) victors.insert(result.topPlayer->uid);
            for (const Uid player : realm.players())
                if (battleCampOf(realm, player) == camp) victors.insert(player);
        }
    for (const Uid lord : victors)
        if (isOnBattlefield(realm, lord))
            for (size_t i = 2; i < 4; ++i) grantSkill(realm, lord, atlantisMap::effectsOf(bossType)[i]);
}

/// A leader whom the realm plays uses his at once.
void grantJudge(Realm& realm, int camp) {
    const int64_t kid = existing(seasonalBattle(realm).camps, camp - 1).kid;
    for (const Uid player : realm.players())
        if (kingdomOf(realm, player) == kid && leadsTeam(realm, player)) grantSkill(realm, player, ATLANTIS_WAR_JUDGE);
    if (isSimulated(adminOf(realm, kid))) boostCamp(realm, camp, ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST, judgesBoost, effectLasts);
}

void forgetBattleSkills(Realm& realm, Uid lord) {
    if (realm.has<BattleBoosts>(lord)) realm.drop<BattleBoosts>(lord);
}

ErrCode useBossSkill(Realm& realm, Uid lord, int64_t effect, Uid target) {
    const auto active = ATLANTIS_WAR_BOSS_ACTIVE_BUFF(effect);
    if (!active || effect == ATLANTIS_WAR_JUDGE) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isOnBattlefield(realm, lord)) return seasonalErrors::notOnBattlefield;
    if (chargesOf(realm, lord, effect) <= 0) return battleErrors::noCharge;
    const bool isComrade = realm.read<MapMode>(lord).camp == realm.read<MapMode>(target).camp;
    if (!isOnBattlefield(realm, target) || isComrade == isAgainstFoes(effect)) return battleErrors::noTarget;
    if (seasonalBattle(realm).isFoughtOut()) return battleErrors::over;
    const bool heals = effect == APPOINT_CURE_SOLDIER_SPEED_BOOST;
    if (heals && woundedOf(realm, target).empty()) return battleErrors::nobodyWounded;
    if (heals) healFaster(realm, target, strengthOf(effect));
    BattleBoosts& boosts = realm.of<BattleBoosts>(lord);
    if (--existing(skillOf(boosts, effect)).value == 0) std::erase_if(boosts.own, [=](auto& boost) { return boost.effect == effect; });
    BattleBoosts& theirs = realm.of<BattleBoosts>(target);
    const AtlantisBoost* before = findIn(theirs.own, *active, &AtlantisBoost::effect);
    const int64_t from = before && isComrade ? std::max(realm.now(), before->endTime) : realm.now();  // a friend's second one adds up
    std::erase_if(theirs.own, [&](auto& boost) { return boost.effect == *active || (!isSkill(boost) && boost.endTime <= realm.now()); });
    theirs.own.push_back(
        {.effect = *active, .value = strengthOf(effect), .beginTime = realm.now(), .endTime = from + effectLasts, .id = ++theirs.lastId});
    effectsEndAt(realm, from + effectLasts);
    for (const Uid each : {lord, target}) postOnceTo<MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(realm, each);
    return gErrDef::Err_None;
}

ErrCode useJudge(Realm& realm, Uid lord) {
    const int camp = battleCampOf(realm, lord);
    if (!camp || !isOnBattlefield(realm, lord)) return seasonalErrors::notOnBattlefield;
    if (!mayInWar(realm, lord, WarPrivilege::Command)) return seasonalErrors::notAllowed;
    if (seasonalBattle(realm).isFoughtOut()) return battleErrors::over;
    if (chargesOf(realm, lord, ATLANTIS_WAR_JUDGE) <= 0) return battleErrors::noCharge;
    --existing(skillOf(realm.of<BattleBoosts>(lord), ATLANTIS_WAR_JUDGE)).value;
    boostCamp(realm, camp, ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST, judgesBoost, effectLasts);
    postOnceTo<MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(realm, lord);
    return gErrDef::Err_None;
}
