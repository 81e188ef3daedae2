/*
 * Stands between the arena's screens and its rules. The getters read the player's saved place in
 * an arena and the timetable directly, and change nothing. The req and click methods pass a piece
 * of work to ask, which checks the arena number, sends the work on as a request and tidies up
 * after an error; the work calls arenaRules or arenaLadder and posts its answer as a message.
 * Local and global arena share this code and differ only by battleType, which selects the
 * fighter's record and the ladder.
 */
#include "state/arena/arenaCtrl.h"

#include <cmath>

#include "base/constants/arenaDef.h"
#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "state/activities/timetable.h"
#include "state/arena/arenaltCtrl.h"
#include "state/arena/fighters.h"
#include "state/arena/ladders.h"
#include "state/realm/answers.h"

namespace {
// Names both values instead of testing a range, so another battle type is refused wherever it
// lies.
bool isArena(int battleType) { return battleType == gArenaBattleType::ARENA_LOCAL || battleType == gArenaBattleType::AREAN_GLOBAL; }
// Success has to be the zero code: ask and the calls to the rules treat any other value as a
// failure.
constexpr ErrCode accepted = gErrDef::Err_None, refused = gErrDef::Err_ILLEGAL_PARAMS;

/// Errors that the arena's own screen words.
bool isWordedThere(ErrCode err) { return gErrDef::Err_ARENA_CHALLENGE_TIMES_NOT_ENOUGH <= err && err <= gErrDef::Err_ARENA_RANK_CHANGE; }

// Builds the short line of the record list. The row number goes along as its identity, and
// req4detailReport takes it back as the index of the full report.
ArenaRecord recordOf(const ArenaFight& fight, int64_t row) {
    // The player is taken by value, so the armies are cleared from a copy and the stored report
    // keeps them. The list stays small that way.
    const auto withoutTeam = [](ArenaPlayer player) {
        player.armyInfo.clear();
        return player;
    };
    const FightReport& report = fight.report;
    return {int(row),
            fight.oldRank,
            fight.newRank,
            fight.hasAttacked,
            report.atkWin,
            withoutTeam(report.atk.player),
            withoutTeam(report.def.player),
            report.time};
}

/// Attack, defence and life of each class, in per mille, as the battle counts them.
MESSAGE_SERVER_ARENA_ATTRIBUTE bonusesOf(const battle::Effects& effects) {
    using namespace gBuffEffect;
    // An effect that he does not have counts as 0, so the sums below need no special cases.
    const auto of = [&](int64_t effect) { return effects.contains(effect) ? effects.at(effect) : 0; };
    MESSAGE_SERVER_ARENA_ATTRIBUTE bonuses;
    for (const auto& kind : gArmyClassRefId) {
        const std::string tag(kind.tag);
        // Effects of a class are named by their infantry version, and ofClass turns that into the
        // one for the class at hand.
        const auto own = [&](int infantryEffect) { return of(ofClass(infantryEffect, kind.armyClassType)); };
        const int64_t attack = of(TROOP_ATTACK_BOOST) + own(INFANTRY_ATTACK_BOOST) - of(TROOP_ATTACK_REDUCE), damage = of(DAMAGE_BOOST);
        // The two boosts multiply instead of adding up: (1 + attack) * (1 + damage) - 1 in per
        // mille. With 200 and 100 that is 200 + 100 + 20 = 320, as 1.2 * 1.1 = 1.32. The division
        // is done last, so small products are not lost before it.
        bonuses.akPlus[tag] = attack + damage + attack * damage / 1000;
        bonuses.dfPlus[tag] = of(TROOP_DEFENSE_BOOST) + own(INFANTRY_DEFENSE_BOOST) - of(TROOP_DEFENSE_REDUCE);
        bonuses.hpPlus[tag] = of(TROOP_HP_BOOST) + own(INFANTRY_HP_BOOST);
    }
    return bonuses;
}
}  // namespace

// --- State

ArenaInfo arenaCtrl::getBattleInfo(int battleType) const {
    // Without a lord, or for an unknown arena, the caller gets this default record, not an error.
    ArenaInfo info;
    const Uid uid = realm().uid();
    if (!uid || !isArena(battleType)) return info;
    const auto& place = player<ArenaFighter>().in(battleType);
    // Fills the whole ArenaPlayer part at once, so it has to come first: a field of that part set
    // earlier would be overwritten. The place is passed as 0 here, and the true rank is written on
    // the next line.
    static_cast<ArenaPlayer&>(info) = arenaRules::playerOn(realm(), battleType, 0, uid);
    info.rank = info.myRank = arenaRules::rankOf(realm(), uid, battleType);
    // A negative remainder is shown as none left.
    info.remainTimes = std::max(0, arenaRules::challengesLeft(realm(), uid, battleType));
    info.buyTimes = place.today.at(realm().now()).bought;
    info.refreshBuffTimes = place.today.at(realm().now()).blessings;
    info.arenaGroup = arenaLadder::sectionOf(realm(), uid);
    // The global arena's phase and lock are filled in for the local arena too, so both records
    // tell the same about them.
    const timetable::Standing global = timetable::standingOf(realm(), globalArenaPhases);
    info.arenaStatus = global.state();
    info.serverUnlock = !global.parameter(globalArenaLock);
    info.arenaBuff = arenaRules::favouredTypes(realm(), battleType);
    info.personalBuff = place.blessings;
    info.rewards = place.rewards;
    return info;
}
arenaCtrl::Overview arenaCtrl::getBattleInfo() const {
    return {getBattleInfo(gArenaBattleType::ARENA_LOCAL), getBattleInfo(gArenaBattleType::AREAN_GLOBAL)};
}

std::optional<int64_t> arenaCtrl::getGlobalQueueTimer() const {
    const auto phase = timetable::standingOf(realm(), globalArenaPhases).phase();
    // A phase without an end has nothing to count down to, which the caller can tell from a
    // countdown that has reached 0.
    if (!phase.ends) return {};
    // While the arena is closed, the time of preparation is added, so the countdown runs to the
    // end of that. If the phase ends in 100 seconds and preparing takes 300, it shows 400.
    const int64_t prepares = phase.kind == gActivityState::CLOSE ? arenaLadder::globalPrepares : 0;
    return std::max<int64_t>(0, phase.ends + prepares - realm().now());
}

int64_t arenaCtrl::getRewardTime(int battleType) const {
    const auto next = arenaRules::nextRewardTime(realm(), battleType);
    // The rules give a moment, and this turns it into seconds from now; 0 also stands for no
    // reward to come.
    return next ? *next - realm().now() : 0;
}

// --- News

arenaCtrl::Tip arenaCtrl::getTipState(int battleType) const {
    // The position in this table is the kind of news, so the order must match gArenaTipEnum, and a
    // new kind needs its icon at the matching place.
    static constexpr const char* icons[] = {"", "icon_arena_challenge.png", "icon_exclamation.png", "icon_equip_arrow_01.png",
                                            "icon_arena_reward.png"};
    int kind = 0;
    const auto& place = player<ArenaFighter>().in(battleType);
    // The highest kind that he has not yet seen wins; kinds beyond the table are passed over,
    // which keeps the index below valid. With news 1 and 3, of which 3 is seen, the result is 1.
    for (const int news : place.news)
        if (!place.seen.contains(news) && news < std::ssize(icons)) kind = std::max(kind, news);
    return {kind, icons[kind]};
}
// Leaves out what was seen from outside, unlike getTipState, so a mark inside the arena lasts
// until its own page is looked at.
bool arenaCtrl::getAllTipState(int kind, int battleType) const { return player<ArenaFighter>().in(battleType).news.contains(kind); }

/// Seen from outside, news stay on the arena's own screen. Nothing there tells of new challenges.
void arenaCtrl::clickTip(int battleType) {
    using namespace gArenaTipEnum;
    // Spares a request when no tip is showing.
    if (!getTipState(battleType).kind) return;
    ask("clickTip", {battleType}, [=](Realm& realm) {
        auto& place = realm.player<ArenaFighter>().in(battleType);
        place.news.erase(haveAttackChange);
        // Comes after the erasure, so that haveAttackChange is not recorded as seen; otherwise
        // getTipState would pass over the next news of that kind.
        place.seen = place.news;
        realm.post(MESSAGE_SERVER_ARENA_TIPCHANGE{});
        return accepted;
    });
}
void arenaCtrl::lookedAt(std::string_view name, int battleType, std::vector<int> kinds) {
    // Sends nothing unless at least one of these kinds is waiting, so opening a page again costs
    // no request.
    if (std::ranges::none_of(kinds, [&](int kind) { return getAllTipState(kind, battleType); })) return;
    ask(name, {battleType}, [=](Realm& realm) {
        for (const int kind : kinds) realm.player<ArenaFighter>().in(battleType).news.erase(kind);
        realm.post(MESSAGE_SERVER_ARENA_TIPCHANGE{});
        return accepted;
    });
}
void arenaCtrl::clickRecordTip(int battleType) {
    // Defence won and rank lost are both told by the list of records, so one look clears the two
    // together.
    lookedAt("clickRecordTip", battleType, {gArenaTipEnum::underAttackAndWin, gArenaTipEnum::rankFall});
}
void arenaCtrl::clickRewardTip(int battleType) { lookedAt("clickRewardTip", battleType, {gArenaTipEnum::haveReward}); }

// --- Looking

void arenaCtrl::ask(std::string_view name, std::vector<int64_t> args, Realm::Work work) {
    // The first argument has to be the arena, so callers must put battleType in front and never
    // pass an empty list. It is read here, before args is moved away.
    const bool isThere = isArena(int(args.front()));
    request(name, std::move(args), [isThere, work = std::move(work)](Realm& realm) {
        const ErrCode err = isThere ? work(realm) : refused;
        // Takes away the waiting sign after a failure, when the expected answer will not come.
        // Work that succeeds posts its own answer.
        if (err) realm.post(MESSAGE_SERVER_ARENA_CLOSELOADING{});
        return err;
    });
}

void arenaCtrl::req4battleInfo(int battleType) {
    ask("req4battleInfo", {battleType}, [=](Realm& realm) {
        const Uid uid = realm.uid();
        // Opening the screen is also what enters him, and it must succeed before his opponents and
        // the leader of his section are asked for.
        if (const ErrCode err = arenaRules::enter(realm, uid, battleType)) return err;
        realm.post(MESSAGE_SERVER_ARENA_BATTLEINFO{battleType, arenaRules::opponentsOf(realm, uid, battleType),
                                                   arenaRules::leaderOf(realm, battleType, arenaLadder::sectionOf(realm, uid))});
        return accepted;
    });
}

void arenaCtrl::req2refreshEnemy(int battleType) {
    ask("req2refreshEnemy", {battleType}, [=](Realm& realm) {
        // Opponents are offered only to a lord with a rank; the new offer is made first and then
        // read back for the answer.
        if (!arenaRules::rankOf(realm, realm.uid(), battleType)) return refused;
        arenaRules::offerOpponents(realm, realm.uid(), battleType);
        realm.post(MESSAGE_SERVER_ARENA_REFRESHENEMY{battleType, arenaRules::opponentsOf(realm, realm.uid(), battleType)});
        return accepted;
    });
}

void arenaCtrl::req4battleGrounds(int battleType) {
    ask("req4battleGrounds", {battleType}, [=](Realm& realm) {
        MESSAGE_SERVER_ARENA_BATTLEGROUNDS answer{battleType, {}};
        // When the arena is not running the list stays empty but is still sent, so the screen gets
        // its answer. A section in which nobody holds the first place is left out of it.
        if (arenaLadder::isRunning(realm, battleType))
            for (const auto& section : arenaltCtrl::getSubSectionList())
                if (const auto first = arenaLadder::prepared(realm, battleType, section.grading).at(realm, 1))
                    answer.rankList[section.grading] = arenaRules::playerOn(realm, battleType, 1, first->who, false);
        realm.post(std::move(answer));
        return accepted;
    });
}

void arenaCtrl::req4battleRanks(int battleType, int blockID) {
    ask("req4battleRanks", {battleType, blockID}, [=](Realm& realm) {
        // Refuses a section that does not exist before its ladder is prepared.
        if (!arenaltCtrl::sectionGraded(blockID)) return refused;
        MESSAGE_SERVER_ARENA_GROUPRANK answer{blockID, battleType, {}};
        // Asks for one page from place 1 up to the largest int, which is the whole ladder of the
        // section in a single answer.
        if (arenaLadder::isRunning(realm, battleType))
            for (const Ranked& row : arenaLadder::prepared(realm, battleType, blockID).page(realm, 1, std::numeric_limits<int>::max()))
                answer.rankList.push_back(arenaRules::playerOn(realm, battleType, row.place, row.who, false));
        realm.post(std::move(answer));
        return accepted;
    });
}

void arenaCtrl::req4rankArmyInfo(int battleType, int blockID, int rank, const ArenaPlayer& asked, const std::string& tag) {
    ask("req4rankArmyInfo", {battleType, blockID, rank, asked.uid}, [=, uid = asked.uid](Realm& realm) {
        // The place is looked up afresh by uid, since the rank on the asker's screen may have
        // changed meanwhile; that rank goes into the request's arguments but the work does not use
        // it. A lord who no longer stands in this section gives an error.
        const auto stands = arenaLadder::of(realm, battleType, blockID).find(realm, uid);
        if (!stands) return gErrDef::Err_ARENA_NOT_FIND_PLAYER;
        const ArenaPlayer player = arenaRules::playerOn(realm, battleType, stands->place, uid);
        // The tag is handed back unchanged, so that whoever asked can tell which question this
        // answers.
        realm.post(MESSAGE_SERVER_ARENA_SEEARMYINFO{tag, player, player.armyInfo});
        return accepted;
    });
}

void arenaCtrl::req4battleReport(int battleType) {
    ask("req4battleReport", {battleType}, [=](Realm& realm) {
        // Through a const reference the reading versions of player and read are chosen, as looking
        // at the records changes nothing.
        const Realm& seen = realm;
        MESSAGE_SERVER_ARENA_RECORDLIST answer;
        for (const int64_t row : seen.player<ArenaFighter>().in(battleType).fights)
            answer.recordList.push_back(recordOf(seen.read<ArenaFight>(row), row));
        realm.post(std::move(answer));
        return accepted;
    });
}

void arenaCtrl::req4detailReport(int battleType, int index) {
    ask("req4detailReport", {battleType, index}, [=](Realm& realm) {
        const Realm& seen = realm;
        const auto& fights = seen.player<ArenaFighter>().in(battleType).fights;
        // Only fights in his own list for this arena may be opened. The check goes before the
        // read, so a row number that is not in the list is never looked up.
        if (std::ranges::find(fights, index) == fights.end()) return refused;
        realm.post(MESSAGE_SERVER_ARENA_DETAILREPORT{seen.read<ArenaFight>(index).report});
        return accepted;
    });
}

// Differs from req4battleInfo only by a capital letter, but answers with the bonuses of his
// defence and does not enter him.
void arenaCtrl::req4BattleInfo(int battleType) {
    ask("req4BattleInfo", {battleType}, [=](Realm& realm) {
        const Realm& seen = realm;
        const auto& place = seen.player<ArenaFighter>().in(battleType);
        const Uid uid = realm.uid();
        const battle::Troops troops = arenaRules::defenceOf(seen, uid, battleType);
        // The effects are those of the full defending force, worked out from the soldiers, heroes
        // and arms together, so a change to any of them can alter the answer.
        realm.post(bonusesOf(arenaRules::forceOf(seen, battleType, uid, troops, place.heroes, place.arms).effects));
        return accepted;
    });
}

// --- Acting

void arenaCtrl::req2setMyArmy(int battleType, const std::vector<TroopCount>& troops, const HeroList& heroes, const ArmsInfo& arms) {
    // The work holds its own copies of the team, so it does not depend on the caller's objects.
    // Whether the team is allowed is left to setDefence, and its error is passed on.
    ask("req2setMyArmy", {battleType}, [=](Realm& realm) {
        const ErrCode err = arenaRules::setDefence(realm, realm.uid(), battleType, troops, heroes, arms);
        if (!err) realm.post(MESSAGE_SERVER_ARENA_SETARMYLIST{});
        return err;
    });
}

void arenaCtrl::reqChallengePlayer(const ArenaChallenge& challenge) {
    ask("reqChallengePlayer", {challenge.battleType, challenge.uid, challenge.rank, challenge.blockID}, [=](Realm& realm) {
        MESSAGE_SERVER_ARENA_RESULTBACK answer;
        const ErrCode err = arenaRules::challenge(realm, realm.uid(), challenge, answer);
        if (!err) {
            // The result of the fight is posted before the standing is renewed, so the screen
            // hears of the fight before its consequences.
            realm.post(std::move(answer));
            arenaRules::renewStanding(realm, realm.uid(), challenge.battleType);
            return accepted;
        }
        // The screen gets the exact error here in any case. The code returned below is marked by
        // toldByItsScreen if the screen has words for it, and is passed on unchanged if not.
        realm.post(MESSAGE_SERVER_ARENA_FIGHTERR{err});
        arenaRules::tellStanding(realm, realm.uid(), challenge.battleType);  // what he saw may be out of date
        return isWordedThere(err) ? toldByItsScreen(err) : err;
    });
}

void arenaCtrl::req2buyCounts(int battleType) {
    ask("req2buyCounts", {battleType}, [=](Realm& realm) {
        if (const ErrCode err = arenaRules::buyChallenge(realm, realm.uid(), battleType)) return err;
        realm.post(MESSAGE_SERVER_ARENA_BUYSUCCESS{});
        realm.post(MESSAGE_SERVER_ARENA_MYINFOCHANGE{});
        return accepted;
    });
}

void arenaCtrl::req2gainReward(int battleType) {
    ask("req2gainReward", {battleType}, [=](Realm& realm) {
        // Read through const, so a lord with nothing to claim is refused without his record being
        // opened for change.
        if (std::as_const(realm).player<ArenaFighter>().in(battleType).rewards.empty()) return refused;
        MESSAGE_SERVER_ARENA_GAINREWARD answer;
        for (const auto& [id, count] : arenaRules::claimRewards(realm, realm.uid(), battleType)) {
            // The list is created with the first item, so it stays unset, not empty, when claiming
            // yields no items.
            if (!answer.gainItems) answer.gainItems.emplace();
            answer.gainItems->push_back({.id = id, .count = count, .rate = 1});
        }
        realm.post(std::move(answer));
        return accepted;
    });
}

void arenaCtrl::reqRefreshBuff(int battleType) {
    ask("reqRefreshBuff", {battleType}, [=](Realm& realm) {
        // The rules decide whether he may draw again; the message goes out only after success, and
        // getBattleInfo then gives the new blessings.
        const ErrCode err = arenaRules::drawBlessings(realm, realm.uid(), battleType);
        if (!err) realm.post(MESSAGE_SERVER_ARENA_REFRESH_BUFF{});
        return err;
    });
}
