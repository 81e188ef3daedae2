#include "state/arena/fighters.h"

#include <algorithm>

#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "engine/object/bounded.h"
#include "state/activities/timetable.h"
#include "state/arena/arenaltCtrl.h"
#include "state/arena/ladders.h"
#include "state/army/army.h"
#include "state/army/troopIds.h"
#include "state/battle/fights.h"
#include "state/city/city.h"
#include "state/city/grownHarvest.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/lords.h"
#include "state/realm/lots.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/marches/limits.h"

using Place = ArenaFighter::Place;

namespace {
constexpr int opponentsOffered = 5, mostRewards = 20, mostFights = 50;
constexpr int arenas[] = {gArenaBattleType::ARENA_LOCAL, gArenaBattleType::AREAN_GLOBAL};

const Place& placeOf(const Realm& realm, Uid lord, int arena) { return realm.read<ArenaFighter>(lord).in(arena); }
Place& changePlace(Realm& realm, Uid lord, int arena) { return realm.of<ArenaFighter>(lord).in(arena); }

std::vector<TroopCount> listed(const battle::Troops& troops) {
    std::vector<TroopCount> list;
    for (const auto& [id, count] : troops) list.push_back({id, count});
    return list;
}

int64_t rewardTimeAfter(int64_t time) {
    const int64_t today = time - time % span::day + arenaRules::rewardHour * span::hour;
    return today > time ? today : today + span::day;
}

// --- What happens by itself

void lookAround(Realm& realm, Uid lord, int64_t arena);
const LordEvent lordsCome("arenaLordsCome", lookAround);
const LordEvent rewardIsDue("arenaReward", [](Realm& realm, Uid lord, int64_t arena) {
    arenaRules::earnReward(realm, lord, int(arena));
    rewardIsDue.at(realm, rewardTimeAfter(realm.now()), lord, arena);
});

/// About five times a day.
void awaitLords(Realm& realm, Uid lord, int64_t arena) {
    constexpr int64_t soonest = 3 * span::hour, latest = 33 * span::hour / 5;
    lordsCome.at(realm, realm.now() + realm.roll(soonest, latest), lord, arena);
}
/// The last month of an absence is fought out: after that nobody's place moves far.
void lookAround(Realm& realm, Uid lord, int64_t arena) {
    constexpr int fightsOfOthers = 8;
    constexpr int64_t foughtOut = 30 * span::day;
    if (const int64_t from = realm.present() - foughtOut; realm.now() < from) return lordsCome.at(realm, from, lord, arena);
    if (arenaRules::rankOf(realm, lord, int(arena))) {
        arenaLadder::letLordsFight(realm, int(arena), placeOf(realm, lord, int(arena)).section, fightsOfOthers);
        arenaRules::attackPlayer(realm, lord, int(arena));
    }
    awaitLords(realm, lord, arena);
}

const Turn newChallenges(Period::Day, [](Realm& realm) {
    if (nextTurn(Period::Day, realm.now()) <= realm.present() || !realm.has<ArenaFighter>(realm.uid())) return;
    for (const int arena : arenas)
        if (arenaRules::rankOf(realm, realm.uid(), arena)) arenaRules::tellNews(realm, realm.uid(), arena, gArenaTipEnum::haveAttackChange);
    postOnce<MESSAGE_SERVER_ARENA_MYINFOCHANGE>(realm);
});

/// A castle that outgrows its section leaves both ladders.
struct KnownSection {
    static constexpr std::string_view name = "arenaSection";
    int section = 0;
    KEPT(section)
};
const AfterChange<City> growth([](Realm& realm, Uid lord) {
    const int section = arenaLadder::sectionOf(realm, lord);
    if (!realm.hasAccount(lord) || section == realm.read<KnownSection>(lord).section) return;
    realm.of<KnownSection>(lord).section = section;
    if (std::ranges::any_of(arenas, [&](int arena) { return arenaRules::rankOf(realm, lord, arena) > 0; }))
        tellInPassing(realm, lord, "arena_text_outgrown");
    for (const int arena : arenas) {
        if (!placeOf(realm, lord, arena).section) continue;
        Place& place = changePlace(realm, lord, arena);
        if (place.season == arenaLadder::seasonOf(realm, arena)) arenaLadder::of(realm, arena, place.section).remove(realm, lord);
        place.section = 0;
        place.opponents.clear();
    }
    postOnceTo<MESSAGE_SERVER_ARENA_GROUPCHANGE>(realm, lord);
});

// --- Fights

/// A team as it was sent, for the report.
ArenaPlayer sentBy(ArenaPlayer player, const battle::Force& force) {
    player.armyInfo = listed(force.troops);
    player.fightCapacity = battle::powerOf(force.troops);
    player.heroInfo = force.heroes;
    player.armsInfo = force.arms;
    return player;
}

FightReport fightOut(Realm& realm, int arena, std::pair<ArenaPlayer, battle::Force> attacker,
                     std::pair<ArenaPlayer, battle::Force> defender) {
    battle::Battle bout{.attackers = {attacker.second}, .defenders = {defender.second}, .withoutLosses = true};
    const battle::Result result = fight(realm, {"arena", arena}, std::move(bout));
    const auto side = [](const auto& who, const battle::Outcome& outcome) {
        return FightReport::Side{sentBy(who.first, who.second), listed(outcome.fallen), battle::powerOf(outcome.fallen)};
    };
    return {side(attacker, result.attackers.front()), side(defender, result.defenders.front()), result.attackersWon, realm.now()};
}

void remember(Realm& realm, Uid lord, int arena, ArenaFight fight) {
    const int64_t row = realm.newId("arenaFights");
    realm.of<ArenaFight>(row) = std::move(fight);
    auto& fights = changePlace(realm, lord, arena).fights;
    fights.insert(fights.begin(), row);
    for (; fights.size() > mostFights; fights.pop_back()) realm.drop<ArenaFight>(fights.back());
}

/// Three different cards: the first one is won.
std::vector<ItemStack> drawCards(Realm& realm, bool hasWon) {
    std::vector<arenaltCtrl::Card> deck = arenaltCtrl::cards();
    std::erase_if(deck, [&](const arenaltCtrl::Card& card) { return card.forVictory != hasWon; });
    std::vector<ItemStack> drawn;
    for (constexpr size_t shown = 3; drawn.size() < shown && !deck.empty();) {
        const auto& card = drawLot(realm.dice(), deck, &arenaltCtrl::Card::weight);
        drawn.push_back(card.award);
        deck.erase(deck.begin() + (&card - deck.data()));
    }
    return drawn;
}

ErrCode checkEntry(const Realm& realm, Uid lord, int arena) {
    if (!arenaLadder::sectionOf(realm, lord)) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    if (buildingLevelOf(realm, lord, BUILDID::DRILL_GROUDS) < CASTLE_LV16_LIMITED) return gErrDef::Err_BUILDING_LV_LOCK;
    return arenaLadder::isUnlocked(realm, arena) ? gErrDef::Err_None : gErrDef::ERR_ACTIVITY_NOT_OPEN;
}

ErrCode checkTeam(const Realm& realm, Uid lord, const std::vector<TroopCount>& troops, const HeroList& heroes, const ArmsInfo& arms) {
    battle::Troops left = arenaRules::ownTroopsOf(realm, lord);
    int64_t sent = 0;
    for (const auto& [id, count] : troops) {
        if (count < 1 || (left[id] -= count) < 0) return gErrDef::Err_ILLEGAL_PARAMS;
        sent += count;
    }
    if (sent < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkLineUp(realm, lord, heroes, arms)) return err;
    return sent > marchCapacityOf(realm, lord, heroes, arms) ? gErrDef::Err_ILLEGAL_PARAMS : gErrDef::Err_None;
}
}  // namespace

// --- Asking

int arenaRules::rankOf(const Realm& realm, Uid lord, int arena) {
    const Place& place = placeOf(realm, lord, arena);
    if (!place.section || !arenaLadder::isRunning(realm, arena) || place.season != arenaLadder::seasonOf(realm, arena)) return 0;
    return arenaLadder::of(realm, arena, place.section).find(realm, lord).value_or(Ranked{}).place;
}

int arenaRules::challengesLeft(const Realm& realm, Uid lord, int arena) {
    const auto& today = placeOf(realm, lord, arena).today.at(realm.now());
    return ARENA_DAY_SEND_COUNTS + today.bought - today.fought;
}

battle::Troops arenaRules::ownTroopsOf(const Realm& realm, Uid lord) {
    battle::Troops troops = wholeArmyOf(realm, lord);
    std::erase_if(troops, [](const auto& kind) { return kind.second <= 0 || serviceFunctions::isTrapID(kind.first); });
    return troops;
}

battle::Troops arenaRules::defenceOf(const Realm& realm, Uid lord, int arena) {
    const battle::Troops owned = ownTroopsOf(realm, lord);
    battle::Troops troops;
    for (const auto& [id, count] : placeOf(realm, lord, arena).troops)
        if (owned.contains(id)) troops[id] = std::min(count, owned.at(id));
    return troops;
}

std::vector<int64_t> arenaRules::favouredTypes(const Realm& realm, int arena) {
    constexpr int64_t types = gSoldierType::SOLDIER_TYPE_CHEBING;
    return {1 + (numberOf(Period::Week, realm.now()) + 2 * arena) % types};
}

ArenaPlayer arenaRules::playerOn(const Realm& realm, int arena, int rank, int64_t who, bool withTeam) {
    if (arenaLadder::isRobot(who)) {
        const arenaLadder::Robot robot = arenaLadder::robotOf(realm, who);
        ArenaPlayer player{.uid = who, .kid = robot.kid, .iconID = robot.head, .robotFlag = true, .castleLv = robot.castle, .rank = rank};
        player.nickName = arenaltCtrl::robotName(robot.number);
        player.fightCapacity = battle::powerOf(robot.troops);
        if (withTeam) player.armyInfo = listed(robot.troops);
        return player;
    }
    const PlayerCard card = cardOf(realm, who);
    const bool isPlayer = realm.hasAccount(who);
    const battle::Troops troops = isPlayer ? defenceOf(realm, who, arena) : arenaLadder::teamOf(realm, who);
    ArenaPlayer player{.uid = who,
                       .kid = card.kid,
                       .nickName = card.nickName,
                       .abbr = card.allianceAbbr,
                       .iconID = card.iconID,
                       .avatar = card.avatar,
                       .fightCapacity = battle::powerOf(troops),
                       .castleLv = card.cityLevel,
                       .rank = rank};
    if (!withTeam) return player;
    player.armyInfo = listed(troops);
    player.heroInfo = isPlayer ? withLevels(realm, who, placeOf(realm, who, arena).heroes) : bestHeroesOf(realm, who, false);
    player.armsInfo = isPlayer ? placeOf(realm, who, arena).arms : bestArmsOf(realm, who, false);
    return player;
}

std::vector<ArenaPlayer> arenaRules::opponentsOf(const Realm& realm, Uid lord, int arena) {
    std::vector<ArenaPlayer> opponents;
    if (!rankOf(realm, lord, arena)) return opponents;
    const Place& place = placeOf(realm, lord, arena);
    const Leaderboard ladder = arenaLadder::of(realm, arena, place.section);
    for (const int64_t who : place.opponents)
        if (const auto stands = ladder.find(realm, who)) opponents.push_back(playerOn(realm, arena, stands->place, who));
    std::ranges::sort(opponents, {}, &ArenaPlayer::rank);
    return opponents;
}

std::optional<ArenaPlayer> arenaRules::leaderOf(const Realm& realm, int arena, int section) {
    if (!arenaLadder::isRunning(realm, arena)) return {};
    const auto first = arenaLadder::of(realm, arena, section).at(realm, 1);
    return first ? std::optional(playerOn(realm, arena, 1, first->who)) : std::nullopt;
}

battle::Force arenaRules::forceOf(const Realm& realm, int arena, int64_t who, battle::Troops troops, const HeroList& heroes,
                                  const ArmsInfo& arms) {
    battle::Force force = arenaLadder::isRobot(who) ? battle::Force{.owner = who, .troops = std::move(troops)}
                                                    : musterForce(realm, who, std::move(troops), heroes, arms);
    for (const auto& restraint : arenaltCtrl::getRestraintList(arena)) force.effects[restraint.effectType] += restraint.Buffdigit;
    for (const int64_t type : favouredTypes(realm, arena))
        force.effects[gBuffEffect::ofClass(gBuffEffect::INFANTRY_ATTACK_BOOST, int(type))] += arenaltCtrl::favouredBonus;
    if (realm.hasAccount(who))
        for (const auto& [effect, value] : placeOf(realm, who, arena).blessings) force.effects[effect] += value;
    return force;
}

// --- Telling

void arenaRules::tellNews(Realm& realm, Uid lord, int arena, int news) {
    Place& place = changePlace(realm, lord, arena);
    place.news.insert(news);
    place.seen.erase(news);
    postOnceTo<MESSAGE_SERVER_ARENA_TIPCHANGE>(realm, lord);
}

void arenaRules::renewStanding(Realm& realm, Uid lord, int arena) {
    offerOpponents(realm, lord, arena);
    tellStanding(realm, lord, arena);
}

void arenaRules::tellStanding(Realm& realm, Uid lord, int arena) {
    if (lord != realm.uid()) return;
    postOnce<MESSAGE_SERVER_ARENA_MYINFOCHANGE>(realm);
    static std::map<int, uint64_t> waiting;  // since which generation
    if (waiting.contains(arena) && waiting[arena] == realm.generation()) return;
    waiting[arena] = realm.generation();
    realm.afterSaving([lord, arena] {
        waiting.erase(arena);
        const Realm& seen = Realm::seen();
        VeskDSendMessage(MESSAGE_SERVER_ARENA_REFRESHENEMY{arena, opponentsOf(seen, lord, arena)});
        VeskDSendMessage(MESSAGE_SERVER_ARENA_REFRESHTOPRANK{arena, leaderOf(seen, arena, placeOf(seen, lord, arena).section)});
    });
}

// --- Acting

ErrCode arenaRules::enter(Realm& realm, Uid lord, int arena) {
    if (const ErrCode err = checkEntry(realm, lord, arena)) return err;
    const int section = arenaLadder::sectionOf(realm, lord);
    if (!arenaLadder::isRunning(realm, arena) || rankOf(realm, lord, arena)) return gErrDef::Err_None;
    Place& place = changePlace(realm, lord, arena);
    place.season = arenaLadder::seasonOf(realm, arena);
    place.section = section;
    arenaLadder::prepared(realm, arena, section).join(realm, lord);
    realm.of<KnownSection>(lord).section = section;
    offerOpponents(realm, lord, arena);
    if (!lordsCome.when(realm, lord, arena)) awaitLords(realm, lord, arena);
    if (!rewardIsDue.when(realm, lord, arena)) rewardIsDue.at(realm, rewardTimeAfter(realm.now()), lord, arena);
    postOnceTo<MESSAGE_SERVER_ARENA_MYINFOCHANGE>(realm, lord);
    return gErrDef::Err_None;
}

/// From just above him to a fifth of the ladder away, or to its top. Only the first five are offered others below them.
void arenaRules::offerOpponents(Realm& realm, Uid lord, int arena) {
    const int rank = rankOf(realm, lord, arena);
    Place& place = changePlace(realm, lord, arena);
    place.opponents.clear();
    if (!rank) return;
    const Leaderboard ladder = arenaLadder::of(realm, arena, place.section);
    const int reach = engine::bounded(rank - 1, opponentsOffered, ladder.size(realm) / 5);
    int below = rank;
    for (int i = 0; i < opponentsOffered; ++i) {
        const int above = rank - int(realm.roll(i * reach / opponentsOffered + 1, (i + 1) * reach / opponentsOffered));
        if (const auto opponent = ladder.at(realm, above >= 1 ? above : ++below)) place.opponents.push_back(opponent->who);
    }
}

ErrCode arenaRules::setDefence(Realm& realm, Uid lord, int arena, const std::vector<TroopCount>& troops, const HeroList& heroes,
                               const ArmsInfo& arms) {
    if (const ErrCode err = checkEntry(realm, lord, arena)) return err;
    if (const ErrCode err = checkTeam(realm, lord, troops, heroes, arms)) return err;
    Place& place = changePlace(realm, lord, arena);
    place.troops = troops;
    place.heroes = heroes;
    place.arms = arms;
    return gErrDef::Err_None;
}

ErrCode arenaRules::buyChallenge(Realm& realm, Uid lord, int arena) {
    if (!rankOf(realm, lord, arena) || challengesLeft(realm, lord, arena) > 0) return gErrDef::Err_ILLEGAL_PARAMS;
    const int64_t price = arenaltCtrl::getBuyCon(placeOf(realm, lord, arena).today.at(realm.now()).bought);
    if (countOf(realm, lord, gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, lord, {{gIDDef::GOLD, price}});
    ++changePlace(realm, lord, arena).today.change(realm.now()).bought;
    return gErrDef::Err_None;
}

ErrCode arenaRules::drawBlessings(Realm& realm, Uid lord, int arena) {
    constexpr int most = 9999;
    constexpr size_t drawnAtOnce = 2;
    const int drawn = placeOf(realm, lord, arena).today.at(realm.now()).blessings;
    if (const ErrCode err = checkEntry(realm, lord, arena)) return err;
    if (drawn >= most) return gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
    const int64_t price = std::max<int64_t>(0, arenaltCtrl::getCostGoldByTypeAndTimes(arena, drawn + 1).Gold);
    if (countOf(realm, lord, gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
    if (price) spend(realm, lord, {{gIDDef::GOLD, price}});
    Place& place = changePlace(realm, lord, arena);
    ++place.today.change(realm.now()).blessings;
    place.blessings.clear();
    std::vector<arenaltCtrl::Blessing> kinds = arenaltCtrl::blessings();
    realm.dice().shuffle(kinds);
    for (size_t i = 0; i < std::min(drawnAtOnce, kinds.size()); ++i)
        place.blessings.push_back({kinds[i].effectType, realm.roll(kinds[i].least, kinds[i].most)});
    return gErrDef::Err_None;
}

ErrCode arenaRules::challenge(Realm& realm, Uid lord, const ArenaChallenge& wish, MESSAGE_SERVER_ARENA_RESULTBACK& answer) {
    const int arena = wish.battleType, rank = rankOf(realm, lord, arena);
    const Place& place = placeOf(realm, lord, arena);
    if (!arenaLadder::isRunning(realm, arena)) return gErrDef::ERR_ACTIVITY_NOT_OPEN;
    if (!rank || place.section != wish.blockID) return gErrDef::Err_ARENA_DATA_CHANGED;
    if (defenceOf(realm, lord, arena).empty()) return gErrDef::Err_PRECOND_NOT_REACH;
    if (challengesLeft(realm, lord, arena) < 1) return gErrDef::Err_ARENA_CHALLENGE_TIMES_NOT_ENOUGH;
    const Leaderboard ladder = arenaLadder::of(realm, arena, place.section);
    const auto target = ladder.find(realm, wish.uid);
    if (!target) return gErrDef::Err_ARENA_NOT_FIND_PLAYER;
    if (target->place != wish.rank) return gErrDef::Err_ARENA_RANK_CHANGE;
    if (std::ranges::find(place.opponents, wish.uid) == place.opponents.end()) return gErrDef::Err_ARENA_DATA_CHANGED;
    if (const ErrCode err = checkTeam(realm, lord, wish.dispatchArmyList, wish.heroMergeList, wish.armsInfo)) return err;

    battle::Troops sent;
    for (const auto& [id, count] : wish.dispatchArmyList) sent[id] += count;
    const ArenaPlayer opponent = playerOn(realm, arena, target->place, wish.uid);
    battle::Troops theirs;
    for (const auto& [id, count] : opponent.armyInfo) theirs[id] = count;
    answer.report = fightOut(
        realm, arena, {playerOn(realm, arena, rank, lord), forceOf(realm, arena, lord, std::move(sent), wish.heroMergeList, wish.armsInfo)},
        {opponent, forceOf(realm, arena, wish.uid, std::move(theirs), opponent.heroInfo, opponent.armsInfo)});

    answer.bWin = answer.report.atkWin;
    answer.isRankUp = answer.bWin && target->place < rank;
    answer.rank = answer.isRankUp ? target->place : rank;
    if (answer.isRankUp) ladder.swap(realm, lord, wish.uid);
    answer.randFlipAward = grownReward(realm, lord, drawCards(realm, answer.bWin), smallCastle);
    if (!answer.randFlipAward.empty()) gain(realm, lord, {answer.randFlipAward.front()});
    ++changePlace(realm, lord, arena).today.change(realm.now()).fought;
    remember(realm, lord, arena, {rank, answer.rank, true, answer.report});
    countDeed(realm, lord, gDeed::ARENA_FIGHT, arena);
    return gErrDef::Err_None;
}

void arenaRules::attackPlayer(Realm& realm, Uid lord, int arena, std::optional<int64_t> force) {
    const int rank = rankOf(realm, lord, arena);
    if (!rank) return;
    const Leaderboard ladder = arenaLadder::of(realm, arena, placeOf(realm, lord, arena).section);
    const int size = ladder.size(realm), reach = std::max(size / 10, opponentsOffered);
    const int from =
        rank < size ? int(realm.roll(rank + 1, std::min(size, rank + reach))) : int(realm.roll(std::max(1, rank - reach), rank - 1));
    const auto attacker = ladder.at(realm, from);
    if (!attacker || attacker->who == lord) return;

    const battle::Troops defence = defenceOf(realm, lord, arena);
    const int64_t ownForce = battle::powerOf(defence);
    ArenaPlayer rival = playerOn(realm, arena, from, attacker->who);
    const int64_t rivalsForce = std::max<int64_t>(1, rival.fightCapacity);
    constexpr int64_t leastMood = 600, bestMood = 1600;  // per mille of his own defence that he brings
    const int64_t share = force && ownForce ? ownForce * *force / rivalsForce : realm.roll(leastMood, bestMood);
    battle::Troops troops;
    for (const auto& [id, count] : rival.armyInfo) troops[id] = std::max<int64_t>(1, count * share / 1000);

    const Place& place = placeOf(realm, lord, arena);
    ArenaFight fight{.oldRank = rank, .newRank = rank};
    fight.report = fightOut(realm, arena, {rival, forceOf(realm, arena, attacker->who, std::move(troops), rival.heroInfo, rival.armsInfo)},
                            {playerOn(realm, arena, rank, lord), forceOf(realm, arena, lord, defence, place.heroes, place.arms)});
    if (fight.report.atkWin && from > rank) {
        ladder.swap(realm, lord, attacker->who);
        fight.newRank = from;
    }
    const int news = fight.newRank > rank ? gArenaTipEnum::rankFall : fight.report.atkWin ? 0 : gArenaTipEnum::underAttackAndWin;
    remember(realm, lord, arena, std::move(fight));
    if (news) tellNews(realm, lord, arena, news);
    renewStanding(realm, lord, arena);
}

// --- Rewards of the ranks

std::optional<int64_t> arenaRules::nextRewardTime(const Realm& realm, int arena) {
    const int64_t next = rewardTimeAfter(realm.now());
    if (!arenaLadder::isRunning(realm, arena)) return {};
    if (arena == gArenaBattleType::AREAN_GLOBAL && timetable::standingOf(realm, globalArenaPhases).phase().ends <= next) return {};
    return next;
}

void arenaRules::earnReward(Realm& realm, Uid lord, int arena) {
    const int rank = rankOf(realm, lord, arena);
    if (!rank) return;
    auto& rewards = changePlace(realm, lord, arena).rewards;
    rewards.push_back({rank, realm.now()});
    if (rewards.size() > mostRewards) rewards.erase(rewards.begin());
    tellNews(realm, lord, arena, gArenaTipEnum::haveReward);
    postOnceTo<MESSAGE_SERVER_ARENA_REWARDTIME>(realm, lord);
    postOnceTo<MESSAGE_SERVER_ARENA_MYINFOCHANGE>(realm, lord);
}

static std::vector<ItemStack> takeRewards(Realm& realm, Uid lord, int arena) {
    const auto table = arenaltCtrl::getRewardByType(arena, arenaLadder::sectionOf(realm, lord));
    std::map<ItemId, int64_t> sums;
    for (const auto& reward : std::exchange(changePlace(realm, lord, arena).rewards, {}))
        for (const ItemStack& item : arenaltCtrl::awardOfRank(table, reward.rank)) sums[item.id] += item.count;
    std::vector<ItemStack> items;
    for (const auto& [id, count] : sums) items.push_back({id, count});
    return items;
}

std::vector<ItemStack> arenaRules::claimRewards(Realm& realm, Uid lord, int arena) {
    std::vector<ItemStack> items = takeRewards(realm, lord, arena);
    if (!items.empty()) gainShown(realm, lord, items);
    return items;
}

void arenaRules::payUnclaimed(Realm& realm, int arena) {
    for (const Uid lord : realm.players()) {
        if (placeOf(realm, lord, arena).rewards.empty()) continue;
        awardPrizes(realm, lord, "common_text_prizesOfArena", takeRewards(realm, lord, arena));
        changePlace(realm, lord, arena).news.erase(gArenaTipEnum::haveReward);
        postOnceTo<MESSAGE_SERVER_ARENA_TIPCHANGE>(realm, lord);
    }
}
