#include "state/alliance/rules/warChronicle.h"

#include <ranges>

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/constValue.h"
#include "base/constants/mapDef.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/founders.h"
#include "state/battle/fights.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/worldMap/mapObjects.h"

namespace {
constexpr int64_t battlesOfOld = 45, battlesOnPage = gConstValue::ALLIANCE_BATTLE_RECORD_GET_COUNT;

/// Names and pictures are those of today.
struct Battle {
    static constexpr std::string_view name = "allianceBattle";
    static int64_t idOf(int64_t aid, int64_t number) { return aid << 32 | number; }
    struct Side {
        Uid lord = 0;
        int64_t aid = 0;
        int building = 0;  // a gAllianceBuilding; 0: it was a lord's city or his troops
        Losses losses;
        KEPT(lord, aid, building, losses)
    };
    int64_t time = 0;
    Side attacker, defender;
    bool attackerWon = false;
    KEPT(time, attacker, defender, attackerWon)
};

/// Which battles of an alliance are kept: from `first` to before `next`.
struct BattleCount {
    static constexpr std::string_view name = "allianceBattles";
    int64_t first = 0, next = 0;
    KEPT(first, next)
};

void writeBattle(Realm& realm, int64_t aid, const Battle& battle) {
    BattleCount& count = realm.of<BattleCount>(aid);
    realm.of<Battle>(Battle::idOf(aid, count.next++)) = battle;
    count.first = std::max(count.first, count.next - gConstValue::ALLIANCE_BATTLE_RECORD_COUNT);
    for (const int64_t battle : realm.owners<Battle>(Battle::idOf(aid, 0), Battle::idOf(aid, count.first) - 1)) realm.drop<Battle>(battle);
}

/// The losses are those of the lord under whose name they stand, as in his own report.
Battle::Side sideOf(const Realm& realm, const std::vector<battle::Outcome>& forces) {
    if (forces.empty()) return {};
    const battle::Outcome& first = forces.front();
    return {.lord = first.owner, .aid = allianceIdOf(realm, first.owner), .losses = battle::lossesOf(first)};
}

Losses lossesOfAll(const std::vector<battle::Outcome>& forces) {
    Losses all;
    for (const battle::Outcome& force : forces) {
        const Losses losses = battle::lossesOf(force);
        all.wounded += losses.wounded, all.dead += losses.dead;
    }
    return all;
}

const FightListener chronicler([](Realm& realm, const Fought& fought) {
    if (fought.battle.withoutLosses || fought.battle.monster) return;
    Battle battle{realm.now(), sideOf(realm, fought.result.attackers), sideOf(realm, fought.result.defenders), fought.result.attackersWon};
    if (fought.occasion.kind == "allianceBuilding")
        if (const auto building = findObject(realm, fought.occasion.subject))
            battle.defender = {0, building->aid, building->subType, lossesOfAll(fought.result.defenders)};
    const bool isOfLords = battle.attacker.lord && (battle.defender.lord || battle.defender.building);
    if (!isOfLords) return;
    for (const int64_t aid : std::set{battle.attacker.aid, battle.defender.aid})
        if (aid) writeBattle(realm, aid, battle);
});

// --- Before the player's time

/// Whom it had on its lists when the realm was founded, the neighbours, and alliances of other kingdoms.
std::vector<int64_t> oldFoesOf(const Realm& realm, int64_t aid) {
    constexpr size_t ofEachKingdom = 6;
    std::vector<int64_t> foes;
    AllianceLists lists;
    lists.found(realm, aid);
    for (const auto& [other, listType] : lists.listed) foes.insert(foes.end(), 2, other);
    for (const int64_t kid : {homeKingdom, homeKingdom + 1, homeKingdom + 2}) {
        const auto isOfKingdom = [=](const AllianceRecord& alliance) { return alliance.kid == kid; };
        for (const AllianceRecord& other :
             populationOf(realm).alliances | std::views::filter(isOfKingdom) | std::views::take(ofEachKingdom))
            foes.push_back(other.aid);
    }
    std::erase(foes, aid);
    return foes;
}

Battle oldBattle(const Realm& realm, int64_t aid, const std::vector<int64_t>& foes, int64_t number) {
    constexpr int buildings[] = {gAllianceBuilding::FLAG, gAllianceBuilding::FORT, gAllianceBuilding::PALACE};
    Dice dice(realm.seed(), "oldBattle", aid, number);
    const int64_t foe = dice.pick(foes);
    Battle battle{.time = realm.founded() - (number + 1) * 5 * span::hour - dice.roll(0, span::hour),
                  .attacker = {dice.pick(membersAtFounding(realm, aid)), aid},
                  .defender = {dice.pick(membersAtFounding(realm, foe)), foe},
                  .attackerWon = dice.chance(0.6)};
    if (dice.chance(0.4)) std::swap(battle.attacker, battle.defender);
    if (dice.chance(0.25)) battle.defender = {.aid = battle.defender.aid, .building = dice.pick(buildings)};
    return battle;
}

WarSide shownSide(const Realm& realm, const Battle::Side& side) {
    const AllianceRecord* alliance = findAlliance(realm, side.aid);
    if (!alliance) alliance = allianceAtFounding(realm, side.aid);  // it has been disbanded since
    const PlayerCard card = cardOf(realm, side.lord);
    WarSide shown{.aid = side.aid,
                  .uid = side.lord,
                  .nname = card.nickName,
                  .abbr = alliance ? alliance->abbr : "",
                  .iconID = card.iconID,
                  .avatar = card.avatar,
                  .sourcekid = side.lord  ? kingdomOf(realm, side.lord)
                               : alliance ? alliance->kid
                                          : homeKingdom};
    if (side.building) shown.objId = side.building;
    if (side.building == gAllianceBuilding::FLAG && alliance) shown.flag = alliance->flag;
    return shown;
}
}  // namespace

Losses lossesIn(const Realm& realm, int64_t aid, const WarRecord& record) {
    for (const int64_t id : realm.owners<Battle>(Battle::idOf(aid, 0), Battle::idOf(aid + 1, 0) - 1)) {
        const Battle& battle = realm.read<Battle>(id);
        if (battle.time == record.time && battle.attacker.lord == record.atk.uid && battle.defender.lord == record.def.uid)
            return battle.attacker.aid == aid ? battle.attacker.losses : battle.defender.losses;
    }
    return {};
}

WarHistoryPage warHistoryOf(const Realm& realm, int64_t aid, int64_t index) {
    const std::vector<int64_t> foes = oldFoesOf(realm, aid);
    const int64_t old = allianceAtFounding(realm, aid) && !foes.empty() ? battlesOfOld : 0;
    // Counted from the oldest, so that a new battle brings none twice.
    const int64_t all = old + realm.read<BattleCount>(aid).next;
    const int64_t first = std::max<int64_t>(0, all - gConstValue::ALLIANCE_BATTLE_RECORD_COUNT);
    const int64_t end = index == 1 ? all : std::min(index - 1, all), begin = std::max(first, end - battlesOnPage);
    WarHistoryPage shown;
    for (int64_t i = end - 1; i >= begin; --i) {
        const Battle battle = i < old ? oldBattle(realm, aid, foes, old - 1 - i) : realm.read<Battle>(Battle::idOf(aid, i - old));
        const Uid winner = battle.attackerWon ? battle.attacker.lord : battle.defender.lord;
        shown.msglist.push_back({shownSide(realm, battle.attacker), shownSide(realm, battle.defender), winner, battle.time});
    }
    if (begin > first) shown.nextindex = begin + 1;
    return shown;
}
