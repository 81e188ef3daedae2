/*
 * Records who raided whom, in one list per alliance and one per lord, and counts how the alliance
 * strikes back. watchGates hears of each fight, divides the victim's loss among the attackers and
 * passes the shares on: to the victim's lists as a grievance, to the attacker's alliance as
 * revenge. The alliance's entries lapse by a timed event, while a lord's own list is limited in
 * size. Habits let simulated lords flee and call for help. Screens get copies joined with each
 * lord's present card, and hear of changes through tellAllianceList and tellOwnList.
 */
#include "state/alliance/enemies/enemies.h"

#include <algorithm>
#include <numeric>
#include <ranges>

#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/records/scenes.h"
#include "engine/object/value.h"
#include "engine/store/table.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/founders.h"
#include "state/battle/fights.h"
#include "state/chat/rules/happenings.h"
#include "state/developer/cheats.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/lordsMarches.h"

namespace {
/// For taking so much power from an enemy in time.
struct CounterReward {
    int64_t power = 0;
    std::vector<ItemStack> reward;
    COLUMNS(power, reward)
};
const engine::Table<CounterReward> rewards("counterRewards");

// The last row that fits wins, so the table has to be in order of rising power. With rows for 500
// and 5000, a target of 3000 earns the first; below the lowest row the reward is empty.
std::vector<ItemStack> rewardFor(int64_t targetPower) {
    std::vector<ItemStack> best;
    for (const CounterReward& row : rewards.rows())
        if (row.power <= targetPower) best = row.reward;
    return best;
}

// Without the first test, 0 would match a player who is in no alliance.
void tellAllianceList(Realm& realm, int64_t aid) {
    if (aid && aid == allianceIdOf(realm, realm.uid()))
        realm.post(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::COUNTER_SYS});
}
void tellOwnList(Realm& realm, Uid lord) { postOnceTo<MESSAGE_ALLIANCE_COUNTER_OWN_REFRESH>(realm, lord); }

std::vector<int64_t> playersAlliances(const Realm& realm) {
    std::vector<int64_t> aids;
    for (const Uid lord : realm.players())
        if (const int64_t aid = allianceIdOf(realm, lord)) aids.push_back(aid);
    return aids;
}

// --- An entry lasts for 15 days

void watchExpiry(Realm& realm, int64_t aid);
const Event enemiesExpire("allianceEnemiesExpire", [](Realm& realm, int64_t aid) {
    // An entry due at exactly this moment is erased too. Were it kept, watchExpiry would arm the
    // event for the same moment again.
    std::erase_if(realm.of<AllianceEnemies>(aid).enemies,
                  [&](const auto& enemy) { return enemy.second.time + enemyIsListedFor <= realm.now(); });
    watchExpiry(realm, aid);
    tellAllianceList(realm, aid);
});
// One event serves the whole list: it is set for the oldest entry, and each firing arms it for the
// next. It has to be called whenever an entry is added or its time changes.
void watchExpiry(Realm& realm, int64_t aid) {
    const auto& enemies = realm.read<AllianceEnemies>(aid).enemies;
    const auto oldest = std::ranges::min_element(enemies | std::views::values, {}, &AllianceEnemies::Enemy::time);
    // An empty list has no oldest entry to look at, so this test must come before the dereference.
    if (!enemies.empty()) enemiesExpire.at(realm, (*oldest).time + enemyIsListedFor, aid);
}

// --- Attacks

struct Loss {
    int64_t power = 0;
    std::vector<ItemStack> resources;
};
constexpr int64_t powerOfAPoint = 1000, leastTarget = 500;  // lost to him: so much power is a point of hostility
// A raid counts for 1 even without losses: 0 power gives 1, and 2500 gives 3.
int64_t hostilityOf(const Loss& loss) { return 1 + loss.power / powerOfAPoint; }

/// Room for one more: whom he pinned stays, and whoever attacked him last.
void makeRoom(std::map<Uid, OwnEnemies::Enemy>& enemies) {
    constexpr size_t most = 100;
    if (enemies.size() < most) return;
    // Pairs compare the pin first, and false is less than true. So the unpinned enemy whose last
    // attack is longest ago goes, and a pinned one only if all are pinned.
    const auto worth = [](const auto& entry) { return std::pair(entry.second.isTop, entry.second.time); };
    enemies.erase(std::ranges::min_element(enemies, {}, worth));
}

void noteOwnEnemy(Realm& realm, Uid attacker, Uid victim, const Loss& loss) {
    auto& enemies = realm.of<OwnEnemies>(victim).enemies;
    // Asked before the next line creates the entry. A known attacker needs no room, so nobody is
    // dropped for him.
    if (!enemies.contains(attacker)) makeRoom(enemies);
    OwnEnemies::Enemy& entry = enemies[attacker];
    // Moves with each attack, unlike the time in the alliance's list, which stays that of the
    // entry's beginning.
    entry.time = realm.now();
    entry.tile = tileOf(realm, attacker);
    entry.hostile += hostilityOf(loss);
    ++entry.attackTimes;
    entry.losePower += loss.power;
    for (const auto& [id, count] : loss.resources) entry.lost[id] += count;
    tellOwnList(realm, victim);
}

/// Whoever was struck back at enough begins anew.
void noteEnemyOfAlliance(Realm& realm, int64_t aid, Uid attacker, Uid victim, const Loss& loss) {
    auto& enemies = realm.of<AllianceEnemies>(aid).enemies;
    // contains() comes first, so that the index operator can't create an entry before it is known
    // whether there was one.
    const bool isNew = !enemies.contains(attacker) || enemies[attacker].isPaid;
    AllianceEnemies::Enemy& entry = enemies[attacker];
    // Replaces the whole entry, so victims, hostility and what members have taken start from
    // nothing.
    if (isNew) entry = {.time = realm.now(), .targetPower = leastTarget};
    entry.tile = tileOf(realm, attacker);
    entry.hostile += hostilityOf(loss);
    // Every further raid raises what has to be taken back: a first loss of 3000 makes the target
    // 3500, another 1000 makes it 4500.
    entry.targetPower += loss.power;
    if (!std::ranges::count(entry.victims, victim)) entry.victims.push_back(victim);
    if (isNew) {
        tellOfEnemy(realm, aid, attacker, victim);
        // The new entry may be the only one, or may replace a paid one that was the oldest, so the
        // event is set afresh.
        watchExpiry(realm, aid);
    }
    tellAllianceList(realm, aid);
}

void strikeBack(Realm& realm, int64_t aid, Uid member, Uid enemy, int64_t power) {
    const auto& listed = realm.read<AllianceEnemies>(aid).enemies;
    // Looked up in the read-only record first, so a fight with somebody who isn't listed or is
    // already paid back changes nothing.
    if (power <= 0 || !listed.contains(enemy) || listed.at(enemy).isPaid) return;
    AllianceEnemies::Enemy& entry = realm.of<AllianceEnemies>(aid).enemies[enemy];
    entry.taken[member] += power;
    // All members' shares count together: with a target of 3500, one who took 2000 and one who
    // took 1500 settle it.
    if (entry.completedPower() >= entry.targetPower) {
        // Closes the entry to further strikes, so the prizes come once. It stays listed until it
        // expires or the enemy raids again and it begins anew.
        entry.isPaid = true;
        for (const Uid lord : realm.players())
            if (allianceIdOf(realm, lord) == aid && entry.taken.contains(lord))
                awardPrizes(realm, lord, "CounterSystem_text_prize", rewardFor(entry.targetPower), PrizeKind::Regular);
        tellOfPaidDebt(realm, aid, enemy);
    }
    tellAllianceList(realm, aid);
}

/// Each attacker answers for as much as fell to him.
const FightListener watchGates([](Realm& realm, const Fought& fought) {
    if (!isRaid(realm, fought) || fought.battle.withoutLosses) return;
    const Uid victim = fought.occasion.subject;
    const int64_t lost = fought.result.of(victim).powerLost, victimsAlliance = allianceIdOf(realm, victim);
    int64_t killed = 0;
    // A set, since a lord may have several outcomes in one battle but should be noted once.
    std::set<Uid> attackers;
    for (const battle::Outcome& attacker : fought.result.attackers) killed += attacker.killed, attackers.insert(attacker.owner);
    for (const Uid lord : attackers) {
        const battle::Outcome outcome = fought.result.of(lord);
        // The victim's loss is shared by kills: of 10000 lost, who killed 200 of 800 answers for
        // 2500. With no kills at all the share is 0, which also avoids dividing by zero.
        const Loss loss{killed ? lost * outcome.killed / killed : 0, outcome.plunder};
        // Only lords with an account keep a list of their own.
        if (realm.hasAccount(victim)) noteOwnEnemy(realm, lord, victim, loss);
        for (const int64_t aid : playersAlliances(realm)) {
            if (aid == victimsAlliance) noteEnemyOfAlliance(realm, aid, lord, victim, loss);
            // For the attacker's alliance the same loss counts as revenge, if the victim stands on
            // its list. strikeBack drops it otherwise.
            if (aid == allianceIdOf(realm, lord)) strikeBack(realm, aid, lord, victim, loss.power);
        }
    }
});

// --- What went on before the player came

void beginList(Realm& realm, int64_t aid) {
    constexpr size_t enemies = 6;
    constexpr int range = 400;
    // An existing list is left as it is, so logging in again or another player's joining doesn't
    // invent new enemies.
    if (!allianceAtFounding(realm, aid) || realm.has<AllianceEnemies>(aid)) return;
    const std::vector<Uid> members = membersOf(realm, aid);
    std::vector<Uid> strangers = lordsNear(realm, existing(findAlliance(realm, aid)).leader(), range);
    // Leaves simulated lords outside the alliance whose castles are high enough for raiders.
    std::erase_if(strangers, [&](Uid lord) {
        return !isSimulated(lord) || allianceIdOf(realm, lord) == aid || castleLevelOf(realm, lord) < leastRaidersCastle;
    });
    Dice dice(realm.seed(), "oldEnemies", aid);
    dice.shuffle(strangers);
    auto& list = realm.of<AllianceEnemies>(aid).enemies;
    for (const Uid enemy : strangers | std::views::take(enemies)) {
        AllianceEnemies::Enemy& entry = list[enemy];
        // A few per cent of the enemy's own power, but never below the least target. At 5 per cent
        // of 200000 it is 10000, which makes a hostility of 11.
        const int64_t power = std::max<int64_t>(leastTarget, powerOf(realm, enemy) * dice.roll(2, 9) / 100);
        // At most 12 days back, so no invented entry has reached its 15 days when the list begins.
        entry = {.time = realm.now() - dice.roll(span::hour, 12 * span::day),
                 .hostile = 1 + power / powerOfAPoint,
                 .tile = tileOf(realm, enemy),
                 .targetPower = power};
        // A draw that hits a player or somebody already listed is dropped without another, so
        // there may be fewer victims than draws, or none.
        for (int64_t i = dice.roll(1, 5); i > 0; --i)
            if (const Uid victim = dice.pick(members); isSimulated(victim) && !std::ranges::count(entry.victims, victim))
                entry.victims.push_back(victim);
        // Four draws of at most 20 per cent make 80, so no entry starts with its target already
        // reached.
        for (int64_t i = dice.roll(0, 4); i > 0; --i)
            if (const Uid member = dice.pick(members); isSimulated(member)) entry.taken[member] += power * dice.roll(2, 20) / 100;
    }
    watchExpiry(realm, aid);
}
const AtLogin recallEnemies("allianceEnemies", [](Realm& realm) { beginList(realm, allianceIdOf(realm, realm.uid())); });
void forgiveAllies(Realm& realm, Uid lord) {
    const auto isForgiven = [&](const auto& enemy) { return areAllies(realm, lord, enemy.first); };
    // Looks in the read-only record first, so a lord with nobody to forgive gets no change and no
    // message.
    if (!std::ranges::any_of(realm.read<OwnEnemies>(lord).enemies, isForgiven)) return;
    std::erase_if(realm.of<OwnEnemies>(lord).enemies, isForgiven);
    tellOwnList(realm, lord);
}
/// A new member learns of them, and is no enemy any more.
const MembershipListener learnOfEnemies([](Realm& realm, const MembershipListener::Change& change) {
    if (!change.joined) return;
    // Goes through all players of the alliance, the new member among them if he is one, so old
    // grudges end on both sides.
    for (const Uid lord : realm.players())
        if (allianceIdOf(realm, lord) == change.aid) forgiveAllies(realm, lord);
    // A player may be the first to need this alliance's list, so it is begun for him. For a
    // simulated member there is only something to do if he stands on it.
    if (realm.hasAccount(change.lord)) beginList(realm, change.aid);
    else if (!realm.read<AllianceEnemies>(change.aid).enemies.contains(change.lord)) return;
    realm.of<AllianceEnemies>(change.aid).enemies.erase(change.lord);
    tellAllianceList(realm, change.aid);
});

// --- What the lords do

std::vector<Uid> listedEnemies(const Realm& realm) {
    std::vector<Uid> lords;
    for (const Uid lord : realm.read<AllianceEnemies>(allianceIdOf(realm, realm.uid())).enemies | std::views::keys) lords.push_back(lord);
    for (const Uid lord : realm.player<OwnEnemies>().enemies | std::views::keys) lords.push_back(lord);
    // Other players' cities must not be moved by a habit, so only simulated lords remain.
    std::erase_if(lords, std::not_fn(isSimulated));
    return lords;
}
void flee(Realm& realm, Uid enemy) {
    constexpr int far = 60;
    const CityPlace here = cityPlaceOf(realm, enemy);
    // Up to 60 tiles either way, held at 0 at the map's low edges: from 20 a roll of -50 leads to
    // 0, not to -30.
    const Tile there{int(std::max<int64_t>(0, here.tile.x + realm.roll(-far, far))),
                     int(std::max<int64_t>(0, here.tile.y + realm.roll(-far, far)))};
    // The lists keep the tile they had noted, and it is this difference that checkCanUpdate finds.
    moveCityNear(realm, enemy, here.mapId, there);
    tellAllianceList(realm, allianceIdOf(realm, realm.uid()));
    tellOwnList(realm, realm.uid());
}
const Habit enemiesFlee("enemiesFlee", {.who = listedEnemies, .every = 8h}, flee);

const LordEvent callIsAnswered("callForHelpAnswered", [](Realm& realm, Uid lord, int64_t enemy) {
    auto& enemies = realm.of<OwnEnemies>(lord).enemies;
    const auto entry = enemies.find(enemy);
    // Minutes have passed since the call, so the enemy may have been forgotten, forgiven or
    // crowded out of the list. Then nobody is sent.
    const Uid ally = entry == enemies.end() ? 0 : sendAllyAgainst(realm, lord, enemy);
    if (!ally) return;
    // Set only when an ally has really gone, so after a failed answer the lord may call again the
    // same day.
    entry->second.avenged = realm.now();
    tellInPassing(realm, lord, "CounterSystem_text_comes",
                  {{"name", cardOf(realm, ally).nickName}, {"enemy", cardOf(realm, enemy).nickName}});
});
// The enemy has to be in the lord's own list, or at() throws. callAgainstEnemy makes sure of it
// beforehand.
void awaitHelp(Realm& realm, Uid lord, Uid enemy) {
    const int64_t avenged = realm.read<OwnEnemies>(lord).enemies.at(enemy).avenged;
    // One answer a day for each enemy, and no second one while the first is still on its way. The
    // call itself is sent in either case.
    if (numberOf(Period::Day, avenged) != numberOf(Period::Day, realm.now()) && !callIsAnswered.when(realm, lord, enemy))
        callIsAnswered.at(realm, realm.now() + realm.roll(span::minute, 5 * span::minute), lord, enemy);
}

/// An ally whom somebody on the list has attacked.
const Habit alliesCall("alliesCallForHelp", {.who = Circle::Allies, .every = 3h}, [](Realm& realm, Uid ally) {
    for (const auto& [enemy, entry] : realm.read<AllianceEnemies>(allianceIdOf(realm, ally)).enemies)
        if (!entry.isPaid && std::ranges::count(entry.victims, ally)) {
            callAgainstEnemy(realm, ally, enemy);
            return;
        }
});

// Fills in only what holds for the lord himself at present. The callers add what their list knows
// of him.
CounterEnemy describeEnemy(const Realm& realm, Uid enemy) {
    const PlayerCard card = cardOf(realm, enemy);
    return {.uid = enemy,
            .nickName = card.nickName,
            .abbr = card.allianceAbbr,
            .iconID = card.iconID,
            .avatar = card.avatar,
            .castleLv = castleLevelOf(realm, enemy)};
}

/// Only the alliance's list knows what a simulated ally has lost.
engine::Value callAgainst(const Realm& realm, Uid lord, Uid enemy) {
    CounterEnemy entry = describeEnemy(realm, enemy);
    entry.coordinate = tileOf(realm, enemy);
    // Stands if the caller has no entry of his own, since the alliance's list doesn't count
    // attacks.
    entry.attackTimes = 1;
    if (const auto& own = realm.read<OwnEnemies>(lord).enemies; own.contains(enemy)) {
        const OwnEnemies::Enemy& known = own.at(enemy);
        entry.hostile = known.hostile, entry.attackTimes = known.attackTimes, entry.losePower = known.losePower, entry.resInfo = known.lost;
    } else if (const auto& listed = realm.read<AllianceEnemies>(allianceIdOf(realm, lord)).enemies; listed.contains(enemy)) {
        entry.hostile = listed.at(enemy).hostile;
        // The entry doesn't say who lost how much, so the target is split evenly: 3500 among two
        // victims gives 1750. The 1 covers entries without any victim, which beginList can leave.
        entry.losePower = listed.at(enemy).targetPower / std::max<int64_t>(1, std::ssize(listed.at(enemy).victims));
    }
    engine::Value lost;
    for (const auto& [id, count] : entry.resInfo) lost.set(std::to_string(id), count);
    return {{"uid", entry.uid},
            {"nickName", entry.nickName},
            {"abbr", entry.abbr},
            {"iconID", entry.iconID},
            {"avatar", entry.avatar},
            {"hostile", entry.hostile},
            {"coordinate", engine::Value{{"x", entry.coordinate.x}, {"y", entry.coordinate.y}}},
            {"castleLv", entry.castleLv},
            {"attackTimes", entry.attackTimes},
            {"losePower", entry.losePower},
            {"resInfo", lost}};
}

const Cheat pastAttacks("enemies", "COUNT", "so many neighbours have attacked his city in the last days",
                        [](Realm& realm, int count) -> ErrCode {
                            constexpr int near = 400;
                            std::vector<Uid> strangers = lordsNear(realm, realm.uid(), near);
                            std::erase_if(strangers, [&](Uid lord) {
                                return !isSimulated(lord) || areAllies(realm, lord, realm.uid()) ||
                                       castleLevelOf(realm, lord) < leastRaidersCastle;
                            });
                            // Asking for more neighbours than there are is refused as a whole,
                            // before any attack is noted.
                            if (count < 1 || count > std::ssize(strangers)) return Cheat::misused;
                            for (const Uid lord : strangers | std::views::take(count)) {
                                const Loss loss{std::max<int64_t>(leastTarget, powerOf(realm, lord) * realm.roll(2, 20) / 100),
                                                {{gIDDef::FOOD, realm.roll(1000, 900'000)}, {gIDDef::WOOD, realm.roll(1000, 900'000)}}};
                                // Goes the same way as a real raid, so limits, messages and expiry
                                // apply here too.
                                noteOwnEnemy(realm, lord, realm.uid(), loss);
                                if (const int64_t aid = allianceIdOf(realm, realm.uid()))
                                    noteEnemyOfAlliance(realm, aid, lord, realm.uid(), loss);
                            }
                            return Cheat::done;
                        });
const Cheat counterPower("counterPower", "POWER", "he has taken so much power from the newest of his alliance's enemies",
                         [](Realm& realm, int64_t power) -> ErrCode {
                             const auto enemies = enemiesOfAlliance(realm, realm.uid());
                             if (power < 1 || enemies.empty()) return Cheat::misused;
                             // The list is sorted with the newest first, so front() is the one
                             // meant.
                             strikeBack(realm, allianceIdOf(realm, realm.uid()), realm.uid(), enemies.front().uid, power);
                             return Cheat::done;
                         });
const Cheat moveEnemies("enemiesMove", "", "all his enemies move their cities", [](Realm& realm) -> ErrCode {
    for (const Uid enemy : listedEnemies(realm)) flee(realm, enemy);
    return Cheat::done;
});
}  // namespace

// Added up on each call instead of being stored, so it can't drift from the members' shares. It
// may exceed the target.
int64_t AllianceEnemies::Enemy::completedPower() const {
    int64_t power = 0;
    for (const auto& [member, took] : taken) power += took;
    return power;
}

std::vector<CounterEnemy> enemiesOfAlliance(const Realm& realm, Uid lord) {
    std::vector<CounterEnemy> enemies;
    for (const auto& [uid, entry] : realm.read<AllianceEnemies>(allianceIdOf(realm, lord)).enemies) {
        CounterEnemy& enemy = enemies.emplace_back(describeEnemy(realm, uid));
        enemy.hostile = entry.hostile;
        enemy.coordinate = entry.tile;
        enemy.time = entry.time;
        // Capped for display: 4200 taken towards 3500 shows as 3500.
        enemy.completedPower = std::min(entry.completedPower(), entry.targetPower);
        enemy.targetPower = entry.targetPower;
        enemy.completeRewards = rewardFor(entry.targetPower);
        for (const Uid victim : entry.victims) {
            const PlayerCard card = cardOf(realm, victim);
            enemy.attackList.push_back({victim, card.iconID, card.avatar, card.nickName});
        }
    }
    // Newest first. The counterPower cheat relies on this order.
    std::ranges::stable_sort(enemies, std::greater(), &CounterEnemy::time);
    return enemies;
}

std::vector<CounterEnemy> enemiesOf(const Realm& realm, Uid lord) {
    std::vector<CounterEnemy> enemies;
    for (const auto& [uid, entry] : realm.read<OwnEnemies>(lord).enemies) {
        CounterEnemy& enemy = enemies.emplace_back(describeEnemy(realm, uid));
        enemy.hostile = entry.hostile;
        enemy.coordinate = entry.tile;
        enemy.time = entry.time;
        enemy.attackTimes = entry.attackTimes;
        enemy.isTop = entry.isTop;
        enemy.losePower = entry.losePower;
        enemy.resInfo = entry.lost;
    }
    // Pinned enemies come first, and within both groups whoever attacked last.
    std::ranges::stable_sort(enemies, std::greater(), [](const CounterEnemy& enemy) { return std::pair(enemy.isTop, enemy.time); });
    return enemies;
}

std::vector<CounterRecord> counterRecordOf(const Realm& realm, Uid lord, Uid enemy) {
    std::vector<CounterRecord> records;
    const auto& enemies = realm.read<AllianceEnemies>(allianceIdOf(realm, lord)).enemies;
    // Without an entry for this enemy the record is simply empty, which isn't an error.
    if (const auto entry = enemies.find(enemy); entry != enemies.end())
        for (const auto& [member, power] : entry->second.taken) {
            const PlayerCard card = cardOf(realm, member);
            records.push_back({member, card.nickName, card.iconID, card.avatar, power});
        }
    return records;
}

bool isEnemySeen(const Realm& realm, Uid lord, Uid enemy) {
    const auto& enemies = realm.read<AllianceEnemies>(allianceIdOf(realm, lord)).enemies;
    const auto& seen = realm.read<OwnEnemies>(lord).seen;
    const auto entry = enemies.find(enemy);
    // The mark holds the entry's time, not just the enemy. When a paid entry begins anew it gets
    // another time, the two no longer match, and it shows as new again.
    return entry == enemies.end() || entry->second.isPaid || (seen.contains(enemy) && seen.at(enemy) == entry->second.time);
}

void seeEnemies(Realm& realm, Uid lord, const std::vector<Uid>& enemies) {
    const auto& listed = realm.read<AllianceEnemies>(allianceIdOf(realm, lord)).enemies;
    auto& seen = realm.of<OwnEnemies>(lord).seen;
    // Drops marks of enemies who have left the list, so they don't pile up.
    std::erase_if(seen, [&](const auto& entry) { return !listed.contains(entry.first); });
    for (const Uid enemy : enemies)
        if (listed.contains(enemy)) seen[enemy] = listed.at(enemy).time;
    realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::COUNTER_SYS, .justPoint = true});
}

void forgetEnemy(Realm& realm, Uid lord, Uid enemy) {
    // Affects his own list only, the alliance's entry stays. The next raid by this enemy starts a
    // fresh one.
    realm.of<OwnEnemies>(lord).enemies.erase(enemy);
    tellOwnList(realm, lord);
}

void pinEnemy(Realm& realm, Uid lord, Uid enemy) {
    auto& enemies = realm.of<OwnEnemies>(lord).enemies;
    // Each call reverses the pin, and an enemy who isn't listed is ignored.
    if (const auto entry = enemies.find(enemy); entry != enemies.end()) entry->second.isTop = !entry->second.isTop;
    tellOwnList(realm, lord);
}

void updateEnemyTile(Realm& realm, Uid lord, Uid enemy, EnemyList list) {
    const Tile tile = tileOf(realm, enemy);
    if (list == EnemyList::Own) {
        auto& enemies = realm.of<OwnEnemies>(lord).enemies;
        // Without this test the index operator would add an empty entry for somebody who never
        // attacked.
        if (enemies.contains(enemy)) enemies[enemy].tile = tile;
        return tellOwnList(realm, lord);
    }
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return;
    auto& enemies = realm.of<AllianceEnemies>(aid).enemies;
    if (enemies.contains(enemy)) enemies[enemy].tile = tile;
    tellAllianceList(realm, aid);
}

ErrCode callAgainstEnemy(Realm& realm, Uid lord, Uid enemy) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    // A player can only call against somebody on his own list. Simulated lords keep none, so they
    // are let through, and callAgainst turns to the alliance's list for them.
    if (realm.hasAccount(lord) && !realm.read<OwnEnemies>(lord).enemies.contains(enemy)) return allianceErrors::enemyIsGone;
    tellCallForHelp(realm, lord, callAgainst(realm, lord, enemy));
    // Only a player's call is answered by this event, and the check above guarantees the entry it
    // reads.
    if (realm.hasAccount(lord)) awaitHelp(realm, lord, enemy);
    return gErrDef::Err_None;
}
