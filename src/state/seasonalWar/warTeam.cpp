#include "state/seasonalWar/warTeam.h"

#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "base/lists.h"
#include "state/constantRead.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/worldMap/marches/errand.h"

using namespace gAtlantisRankType;

namespace {
constexpr int64_t flagCount = 15;
constexpr int highestTroops = 12;

bool isRanked(int memberClass) { return R1 <= memberClass && memberClass <= R3; }

bool isTeamTime(const Realm& realm) {
    const int state = seasonState(realm);
    return state == ATLANTIS_WAR_STATE::SETTEAM || state == ATLANTIS_WAR_STATE::BATTLE;
}

ErrCode checkAdmin(const Realm& realm, Uid officer) {
    if (adminOf(realm, kingdomOf(realm, officer)) != officer) return gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN;
    return seasonState(realm) == ATLANTIS_WAR_STATE::SETTEAM ? gErrDef::Err_None : seasonalErrors::notNow;
}

/// One of the team whom its leaders can name or hold back.
ErrCode checkFollower(const Realm& realm, int64_t kid, Uid lord) {
    if (kingdomOf(realm, lord) != kid) return seasonalErrors::notInTeam;
    if (!isWarrior(realm, lord)) return seasonalErrors::castleTooLow;
    return leadsTeam(realm, lord) ? seasonalErrors::leadsTeam : gErrDef::Err_None;
}

void tellOfClass(Realm& realm, int64_t kid, Uid lord) {
    if (kingdomOf(realm, realm.uid()) == kid) realm.post(MESSAGE_ATLANTISWAR_MEMBERCLASS{lord});
}

/// Who may fight helps whoever may fight, also outside his alliance.
const Comrades inOneTeam([](const Realm& realm, Uid one, Uid other) {
    return isTeamTime(realm) && kingdomOf(realm, one) == kingdomOf(realm, other) && mayInWar(realm, one, WarPrivilege::Reinforce) &&
           memberClassOf(realm, other) != R0;
});

const SeasonListener teams(SeasonListener::Turn::Season, [](Realm& realm, const SeasonStanding& now) {
    if (now.state != ATLANTIS_WAR_STATE::SETTEAM) return;
    for (int64_t kid = 1; kid <= kingdomCount; ++kid) realm.of<WarTeam>(kid).settle(realm, kid);
});

/// A simulated admin of the player's kingdom, while teams matter.
std::vector<Uid> leadingLord(const Realm& realm) {
    const Uid admin = adminOf(realm, kingdomOf(realm, realm.uid()));
    return isSimulated(admin) && isTeamTime(realm) ? std::vector{admin} : std::vector<Uid>{};
}

const Habit rankWarriors("rankWarriors", {.who = leadingLord, .every = 90min}, [](Realm& realm, Uid admin) {
    std::vector<Uid> warriors = warriorsOf(realm, kingdomOf(realm, admin));
    std::erase_if(warriors, [&](Uid lord) { return !isSimulated(lord) || !isRanked(memberClassOf(realm, lord)); });
    if (warriors.empty()) return;
    const Uid lord = realm.dice().pick(warriors);
    const int rank = memberClassOf(realm, lord);
    setMemberClass(realm, admin, lord, rank == R1 ? R2 : rank == R3 ? R2 : realm.roll(0, 1) ? R3 : R1, rank);
});

/// On the day before the battle he holds back some who have long been away.
const Habit holdBackAbsent("holdBackAbsent", {.who = leadingLord, .every = 100min}, [](Realm& realm, Uid admin) {
    constexpr size_t most = 3;
    constexpr int64_t patience = 6 * span::hour;
    const int64_t kid = kingdomOf(realm, admin);
    const auto isAbsent = [&](Uid lord) {
        return isSimulated(lord) && memberClassOf(realm, lord) == R1 && awayFor(realm, lord) > patience;
    };
    const std::vector<Uid> warriors = warriorsOf(realm, kid);
    const auto* absent = findIf(warriors, isAbsent);
    if (absent && realm.read<WarTeam>(kid).heldBack.size() < most) holdBack(realm, admin, *absent);
});
}  // namespace

void WarTeam::found(const Realm& realm, int64_t kid) {
    flag = (kid * 4 - 1) % flagCount + 1;
    settle(realm, kid);
}

void WarTeam::settle(const Realm& realm, int64_t kid) {
    const std::vector<Uid> warriors = warriorsOf(realm, kid);
    admin = warriors.empty() ? 0 : warriors.front();
    std::erase_if(managers, [&](const auto& entry) { return entry.second == admin || !std::ranges::count(warriors, entry.second); });
    heldBack.erase(admin);
    constexpr size_t namedManagers = 4, bestFighters = 12, goodFighters = 26;
    for (size_t i = 1; i < warriors.size(); ++i) {
        const Uid lord = warriors[i];
        const int usual = i < bestFighters ? R3 : R2;
        if (heldBack.contains(lord) || isManager(lord)) continue;
        if (!isSimulated(admin)) {  // a player names his managers, and the ranks that he gave stay
            if (i < goodFighters) classes.try_emplace(lord, usual);
        } else if (i <= namedManagers && !managers.contains(int(i))) managers[int(i)] = lord;
        else if (i < goodFighters) classes[lord] = usual;
        else if (isSimulated(lord)) classes.erase(lord);
    }
}

bool WarTeam::isManager(Uid lord) const {
    return std::ranges::any_of(managers, [=](const auto& entry) { return entry.second == lord; });
}

bool isWarrior(const Realm& realm, Uid lord) { return castleLevelOf(realm, lord) >= ATLANTIS_WAR_CASTLE_LEVEL; }

std::vector<Uid> warriorsOf(const Realm& realm, int64_t kid) {
    std::vector<std::pair<int64_t, Uid>> byPower;
    for (const Uid lord : lordsOf(realm, kid))
        if (isWarrior(realm, lord)) byPower.emplace_back(-powerOf(realm, lord), lord);
    std::ranges::sort(byPower);
    if (byPower.size() > teamPlaces) byPower.resize(teamPlaces);
    std::vector<Uid> warriors;
    for (const auto& [power, lord] : byPower) warriors.push_back(lord);
    return warriors;
}

bool leadsTeam(const Realm& realm, Uid lord) {
    const WarTeam& team = realm.read<WarTeam>(kingdomOf(realm, lord));
    return lord && (team.admin == lord || team.isManager(lord));
}

int memberClassOf(const Realm& realm, Uid lord) {
    if (!isWarrior(realm, lord)) return R0;
    const WarTeam& team = realm.read<WarTeam>(kingdomOf(realm, lord));
    if (leadsTeam(realm, lord)) return Manager;
    if (team.heldBack.contains(lord)) return R0;
    return valueIn(team.classes, lord, R1);
}

bool mayInWar(const Realm& realm, Uid lord, WarPrivilege privilege) {
    const auto& all = atlantisActivityRead::getPrivileges();
    const auto* row = findIn(all, int(privilege), &atlantisActivityRead::Privilege::permission);
    return row && std::ranges::count(row->rank, memberClassOf(realm, lord));
}

CampPlayer campPlayerOf(const Realm& realm, Uid lord) {
    const PlayerCard card = cardOf(realm, lord);
    const WarTeam& team = realm.read<WarTeam>(kingdomOf(realm, lord));
    const Tile city = tileOf(realm, lord);
    return {.uid = lord,
            .nickName = card.nickName,
            .headid = card.iconID,
            .avatar = card.avatar,
            .memberClass = memberClassOf(realm, lord),
            .online = awayFor(realm, lord),
            .totalFc = card.totalFc,
            .cityLevel = card.cityLevel,
            .starLv = card.starLv,
            .x = city.x,
            .y = city.y,
            .time = valueIn(team.heldBack, lord)};
}

WarManagers managersOf(const Realm& realm, int64_t kid) {
    const WarTeam& team = realm.read<WarTeam>(kid);
    WarManagers managers{.flag = team.flag, .adminInfo = cardOf(realm, adminOf(realm, kid))};
    for (const auto& [place, lord] : team.managers) managers.managers[place] = campPlayerOf(realm, lord);
    return managers;
}

ErrCode nameManager(Realm& realm, Uid officer, int place, Uid lord) {
    const int64_t kid = kingdomOf(realm, officer);
    if (const ErrCode err = checkAdmin(realm, officer)) return err;
    if (place < 1 || place > managerPlaces) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkFollower(realm, kid, lord)) return err;
    WarTeam& team = realm.of<WarTeam>(kid);
    const Uid before = std::exchange(team.managers[place], lord);
    team.heldBack.erase(lord);
    team.classes.erase(lord);
    for (const Uid changed : {before, lord})
        if (changed) tellOfClass(realm, kid, changed);
    return gErrDef::Err_None;
}

ErrCode changeKingdomFlag(Realm& realm, Uid officer, int64_t flag) {
    if (const ErrCode err = checkAdmin(realm, officer)) return err;
    if (flag < 1 || flag > flagCount) return gErrDef::Err_ILLEGAL_PARAMS;
    realm.of<WarTeam>(kingdomOf(realm, officer)).flag = flag;
    return gErrDef::Err_None;
}

ErrCode holdBack(Realm& realm, Uid officer, Uid lord) {
    const int64_t kid = kingdomOf(realm, officer);
    if (!leadsTeam(realm, officer)) return gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN;
    if (seasonState(realm) != ATLANTIS_WAR_STATE::SETTEAM) return seasonalErrors::notNow;
    if (const ErrCode err = checkFollower(realm, kid, lord)) return err;
    const WarTeam& team = realm.read<WarTeam>(kid);
    if (team.heldBack.contains(lord)) return seasonalErrors::heldBack;
    if (std::ssize(team.heldBack) >= constantRead::getConstValue("ATLANTISWAR_TEAM_MEMBER_R0", 50)) return seasonalErrors::listFull;
    realm.of<WarTeam>(kid).heldBack[lord] = realm.now();
    tellOfClass(realm, kid, lord);
    return gErrDef::Err_None;
}

ErrCode release(Realm& realm, Uid officer, Uid lord) {
    const int64_t kid = kingdomOf(realm, officer);
    if (!leadsTeam(realm, officer)) return gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN;
    if (!realm.read<WarTeam>(kid).heldBack.contains(lord)) return seasonalErrors::notInTeam;
    realm.of<WarTeam>(kid).heldBack.erase(lord);
    tellOfClass(realm, kid, lord);
    return gErrDef::Err_None;
}

ErrCode setMemberClass(Realm& realm, Uid officer, Uid lord, int toClass, int fromClass) {
    const int64_t kid = kingdomOf(realm, officer);
    if (!mayInWar(realm, officer, WarPrivilege::Lead)) return gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN;
    if (!isTeamTime(realm)) return seasonalErrors::notNow;
    if (kingdomOf(realm, lord) != kid) return seasonalErrors::notInTeam;
    if (memberClassOf(realm, lord) != fromClass) return gErrDef::Err_ATLANTIS_WAR_MEMBER_CLASS_HAS_CHANGED;
    if (!isRanked(fromClass) || !isRanked(toClass) || std::abs(toClass - fromClass) != 1) return gErrDef::Err_ILLEGAL_PARAMS;
    realm.of<WarTeam>(kid).classes[lord] = toClass;
    tellOfClass(realm, kid, lord);
    return gErrDef::Err_None;
}

ErrCode setLowestTroops(Realm& realm, Uid officer, int fromLevel, int toLevel) {
    const int64_t kid = kingdomOf(realm, officer);
    if (!mayInWar(realm, officer, WarPrivilege::Lead)) return gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN;
    if (toLevel < 1 || toLevel > highestTroops) return gErrDef::Err_ILLEGAL_PARAMS;
    if (realm.read<WarTeam>(kid).lowestTroops != fromLevel) return seasonalErrors::changedMeanwhile;
    realm.of<WarTeam>(kid).lowestTroops = toLevel;
    return gErrDef::Err_None;
}
