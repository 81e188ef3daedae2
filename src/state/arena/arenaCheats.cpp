/*
 * Developer commands that put the arena into a wanted state for the lord who types them. Each is a
 * static Cheat object that joins a name, its arguments and a help text to a lambda, which checks
 * the words it was given and returns Cheat::misused before it changes anything, or else works on
 * the realm through arenaRules, the ladder or the timetable. Commands that need a standing go
 * through ownLadder first, so a lord without a rank has to run arenaJoin, or enter in the usual
 * way, before them.
 */
#include <algorithm>

#include "base/constants/arenaDef.h"
#include "base/constants/cheatTypeDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "state/activities/timetable.h"
#include "state/arena/fighters.h"
#include "state/arena/ladders.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroes.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/marches/limits.h"

// Each takes a gArenaBattleType last: 1, or nothing, is the local arena, 2 the global one.

namespace {
/// The ladder on which he stands; null without a rank.
std::optional<Leaderboard> ownLadder(const Realm& realm, int arena) {
    // Goes before the lookups below, so that a mistyped arena number is never used to choose a
    // ladder. As a range check it holds only while the local and the global arena are neighbouring
    // values.
    if (arena < gArenaBattleType::ARENA_LOCAL || arena > gArenaBattleType::AREAN_GLOBAL) return {};
    if (!arenaRules::rankOf(realm, realm.uid(), arena)) return {};
    // The ladder is that of his own section, so the commands that swap ranks through it move lords
    // within that section only.
    return arenaLadder::of(realm, arena, arenaLadder::sectionOf(realm, realm.uid()));
}

const Cheat globalTime(gCheatTypeDef::SET_ARENA_GLOBAL_TIME, "TIME", "sets what is left of the global arena's phase",
                       [](Realm& realm, int64_t seconds) -> ErrCode {
                           // Zero is turned away as well as negative values: the shortest time
                           // that can be set is one second, the longest a week.
                           if (seconds < 1 || seconds > span::week) return Cheat::misused;
                           timetable::setTimeLeft(realm, globalArenaPhases, seconds);
                           // Setting the time only changes the timetable; this message tells the
                           // client that the global arena's phase has changed.
                           postOnce<MESSAGE_SERVER_ARENA_GLOBALCHANGE>(realm);
                           return Cheat::done;
                       });

const Cheat lock("arenaLock", "yes|no", "locks the global arena for his kingdom, or opens it",
                 [](Realm& realm, std::string word) -> ErrCode {
                     if (word != "yes" && word != "no") return Cheat::misused;
                     // The comparison is stored as the parameter's value, so "yes" sets the lock
                     // and "no" clears it. arenaCtrl::getBattleInfo reads the same parameter and
                     // shows its opposite as serverUnlock.
                     timetable::setParameter(realm, globalArenaPhases, globalArenaLock, word == "yes");
                     postOnce<MESSAGE_SERVER_ARENA_GLOBALCHANGE>(realm);
                     return Cheat::done;
                 });

/// As many as may go, the best first.
ErrCode enterWithBestTeam(Realm& realm, int arena) {
    const Uid lord = realm.uid();
    // Heroes and arms are chosen before the soldiers, because the march capacity that limits the
    // soldiers is worked out from both.
    const HeroList heroes = bestHeroesOf(realm, lord, false);
    const ArmsInfo arms = bestArmsOf(realm, lord, false);
    std::vector<TroopCount> troops;
    for (const auto& [id, count] : bestTroopsOf(realm, lord, marchCapacityOf(realm, lord, heroes, arms))) troops.push_back({id, count});
    // The defence is set before he enters, and an error here ends the attempt, so he does not
    // enter with a team that was turned down.
    if (const ErrCode err = arenaRules::setDefence(realm, lord, arena, troops, heroes, arms)) return err;
    return arenaRules::enter(realm, lord, arena);
}
const Cheat join("arenaJoin", "[ARENA]", "he enters it, with his best soldiers and heroes as its defence",
                 [](Realm& realm, std::optional<int> arena) -> ErrCode {
                     const int where = arena.value_or(gArenaBattleType::ARENA_LOCAL);
                     const bool isArena = where == gArenaBattleType::ARENA_LOCAL || where == gArenaBattleType::AREAN_GLOBAL;
                     // An ErrCode of zero means success, hence the negation. A wrong arena number
                     // short-circuits before anything is tried, and any error from the rules is
                     // reported as plain misuse, without its own code.
                     return isArena && !enterWithBestTeam(realm, where) ? Cheat::done : Cheat::misused;
                 });

const Cheat rank("arenaRank", "RANK [ARENA]", "sets his rank; whoever held it takes his",
                 [](Realm& realm, int wanted, std::optional<int> arena) -> ErrCode {
                     const auto ladder = ownLadder(realm, arena.value_or(gArenaBattleType::ARENA_LOCAL));
                     // A rank at which nobody stands yields no holder, so he can only trade places
                     // with somebody and the ladder gets no gaps. The same test covers a lord
                     // without a ladder.
                     const auto holder = ladder ? ladder->at(realm, wanted) : std::nullopt;
                     if (!holder) return Cheat::misused;
                     ladder->swap(realm, realm.uid(), holder->who);
                     // Comes after the swap, so that his standing is renewed from the rank he has
                     // just taken, as reqChallengePlayer does after a fight.
                     arenaRules::renewStanding(realm, realm.uid(), arena.value_or(gArenaBattleType::ARENA_LOCAL));
                     return Cheat::done;
                 });

const Cheat attack("arenaAttack", "win|lose [ARENA]", "a lord attacks him there with a team that wins or loses",
                   [](Realm& realm, std::string how, std::optional<int> arena) -> ErrCode {
                       // With 1000 per mille as an equal match, the winning team has six times the
                       // strength of his defence and the losing one a tenth of it.
                       constexpr int64_t overwhelming = 6000, hopeless = 100;  // per mille of his defence
                       const int where = arena.value_or(gArenaBattleType::ARENA_LOCAL);
                       if ((how != "win" && how != "lose") || !ownLadder(realm, where)) return Cheat::misused;
                       arenaRules::attackPlayer(realm, realm.uid(), where, how == "win" ? overwhelming : hopeless);
                       return Cheat::done;
                   });

const Cheat opponentMoves("arenaMove", "[ARENA]", "the opponents whom he sees change their ranks behind his back",
                          [](Realm& realm, std::optional<int> arena) -> ErrCode {
                              const int where = arena.value_or(gArenaBattleType::ARENA_LOCAL);
                              const auto ladder = ownLadder(realm, where);
                              if (!ladder) return Cheat::misused;
                              const auto opponents = arenaRules::opponentsOf(realm, realm.uid(), where);
                              // Swaps neighbours in pairs, going by the list read beforehand,
                              // which the swaps do not alter. With A, B, C, D and E, A trades with
                              // B and C with D.
                              for (size_t i = 1; i < opponents.size(); i += 2) ladder->swap(realm, opponents[i - 1].uid, opponents[i].uid);
                              // An odd count leaves the last one over, so he trades with the
                              // first: in the example E trades with A, who then moves a second
                              // time. An empty list has an even size, so front and back are not
                              // touched.
                              if (opponents.size() % 2) ladder->swap(realm, opponents.front().uid, opponents.back().uid);
                              return Cheat::done;
                          });

const Cheat challenges("arenaChallenges", "LEFT [ARENA]", "sets how many challenges are left today",
                       [](Realm& realm, int left, std::optional<int> arena) -> ErrCode {
                           const int where = arena.value_or(gArenaBattleType::ARENA_LOCAL);
                           if (left < 0 || left > ARENA_DAY_SEND_COUNTS || !ownLadder(realm, where)) return Cheat::misused;
                           // Taken through change and not at, since the day's counts are written
                           // here.
                           auto& today = realm.player<ArenaFighter>().in(where).today.change(realm.now());
                           // What is left is the daily allowance plus what he bought, less what he
                           // fought, solved here for the fights. With an allowance of 5, 2 bought
                           // and 3 wanted, he has fought 4. Purchases stay as they are, and since
                           // LEFT is at most the allowance, the result cannot be negative.
                           today.fought = ARENA_DAY_SEND_COUNTS + today.bought - left;
                           postOnce<MESSAGE_SERVER_ARENA_MYINFOCHANGE>(realm);
                           return Cheat::done;
                       });

const Cheat reward("arenaReward", "[ARENA]", "his rank earns its daily reward now", [](Realm& realm, std::optional<int> arena) -> ErrCode {
    const int where = arena.value_or(gArenaBattleType::ARENA_LOCAL);
    if (!ownLadder(realm, where)) return Cheat::misused;
    // Earns the reward for the rank he holds at this moment, without waiting for the daily time.
    arenaRules::earnReward(realm, realm.uid(), where);
    return Cheat::done;
});
}  // namespace
