#include "state/league/legions.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/folding.h"
#include "base/text/util_utf8.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/settings.h"
#include "state/alliance/science/sciences.h"
#include "state/kingdom/lords.h"
#include "state/league/battlefield.h"
#include "state/league/league.h"
#include "state/league/leagueErrors.h"
#include "state/realm/postOnce.h"

namespace {
constexpr int64_t councilOfWar = 15;  // the science whose levels open the places

/// The errors with which the screens' name field deals; the alliance's own name is no hindrance.
bool isTaken(const Realm& realm, std::string_view name, int64_t by) {
    const auto same = [&](int64_t legion) {
        const std::string& title = realm.read<LegionRecord>(legion).title;
        return legion == by ? title == name : foldedText(title) == foldedText(name);  // its own may get other capitals
    };
    return std::ranges::any_of(allLegions(realm), same);
}

ErrCode checkRights(const Realm& realm, Uid lord, int64_t legion, int least) {
    if (!realm.has<LegionRecord>(legion)) return gErrDef::Err_ILLEGAL_PARAMS;
    return legionRightsOf(realm, lord, legion) < least ? gErrDef::ERR_NO_PERMISSION : gErrDef::Err_None;
}

void remove(Realm& realm, int64_t id, Uid lord) {
    LegionRecord& legion = realm.of<LegionRecord>(id);
    legion.members.erase(lord);
    if (legion.captain == lord) legion.captain = 0;
    sumUpLegion(realm, id);
}

const MembershipListener leavesHisLegion([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined) {
        if (change.lord == realm.uid()) tellOfLegions(realm, change.aid);  // he may join them now
        return;
    }
    postOnceTo<MESSAGE_SERVER_PYRAMIDBATTLE_ALLIANCEQUIT>(realm, change.lord);
    for (const int64_t legion : legionsOf(realm, change.aid))
        if (realm.read<LegionRecord>(legion).members.contains(change.lord)) remove(realm, legion, change.lord);
});
}  // namespace

int LegionRecord::state() const { return season == gSeasonType::PINNACLE_SEASON ? pinnacleState : regularState; }

std::vector<int64_t> legionsOf(const Realm& realm, int64_t aid) {
    return aid ? realm.owners<LegionRecord>(legionIdAt(aid, 1), legionIdAt(aid, legionPlaces)) : std::vector<int64_t>{};
}
std::vector<int64_t> allLegions(const Realm& realm) { return realm.owners<LegionRecord>(); }

int64_t legionOf(const Realm& realm, Uid lord) {
    for (const int64_t legion : legionsOf(realm, allianceIdOf(realm, lord)))
        if (realm.read<LegionRecord>(legion).members.contains(lord)) return legion;
    return 0;
}

Legion describeLegion(const Realm& realm, int64_t id) {
    const LegionRecord& record = realm.read<LegionRecord>(id);
    Legion legion{.legionId = id, .legionIndex = placeOfLegion(id), .legionName = record.title, .aid = allianceOfLegion(id)};
    if (const AllianceRecord* alliance = findAlliance(realm, legion.aid))
        legion.abbr = alliance->abbr, legion.kid = alliance->kid, legion.flag = alliance->flag;
    legion.number = record.number;
    legion.memberList = record.members;
    legion.lastRoundMember = record.lastRound;
    legion.captainID = record.captain;
    legion.battleFighting = powerOfLegion(realm, id);
    legion.camp = record.camp;
    legion.battleSeasonType = record.season;
    legion.regularSeasonAllianceState = record.regularState;
    legion.pinnacleSeasonAllianceState = record.pinnacleState;
    legion.queue = record.queue;
    if (record.season != gSeasonType::PINNACLE_SEASON) return legion;
    legion.pinnacleArea = record.area;
    legion.pinnacleBreakoutGroup = record.breakoutGroup;
    legion.pinnacleCompetitionGroup = record.competitionGroup;
    legion.pinnacleCompetitionIndex = record.competitionIndex;
    return legion;
}

LegionLock legionLockOf(int place) { return place <= 1 ? LegionLock{} : LegionLock{councilOfWar, place - 1}; }

bool isLegionPlaceOpen(const Realm& realm, int64_t aid, int place) {
    const LegionLock lock = legionLockOf(place);
    return place >= 1 && place <= legionPlaces && (!lock.science || researchedLevelOf(realm, aid, lock.science) >= lock.level);
}

int legionRightsOf(const Realm& realm, Uid lord, int64_t legion) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid || (legion && allianceOfLegion(legion) != aid)) return gLegionRights::NONE;
    if (membershipOf(realm, lord).rank == gAllianceRank::R5) return gLegionRights::LEADER;
    const auto leads = [&](int64_t each) { return (!legion || each == legion) && realm.read<LegionRecord>(each).captain == lord; };
    return std::ranges::any_of(legionsOf(realm, aid), leads) ? gLegionRights::CAPTAIN : gLegionRights::NONE;
}

bool isLedByPlayer(const Realm& realm, int64_t legion) {
    const AllianceRecord* alliance = findAlliance(realm, allianceOfLegion(legion));
    const Uid captain = realm.read<LegionRecord>(legion).captain;
    return alliance && (realm.hasAccount(alliance->leader()) || (captain && realm.hasAccount(captain)));
}

ErrCode checkLegionName(const Realm& realm, std::string_view name, int64_t legion) {
    if (SubStringGetTotalIndex(name) > MAX_NICKNAME_LEN) return gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS;
    const ErrCode err = checkAllianceName(realm, name);
    if (err && err != gErrDef::Err_ALLIANCE_NAME_HAVE) return err;
    return isTaken(realm, name, legion) ? gErrDef::Err_ALLIANCE_NAME_HAVE : gErrDef::Err_None;
}

ErrCode foundLegion(Realm& realm, Uid lord, const std::string& name) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    if (legionRightsOf(realm, lord) < gLegionRights::LEADER) return gErrDef::ERR_NO_PERMISSION;
    const int place = int(legionsOf(realm, aid).size()) + 1;
    if (!isLegionPlaceOpen(realm, aid, place)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkLegionName(realm, name)) return err;

    addLegion(realm, aid, name);
    return gErrDef::Err_None;
}

LegionRecord& addLegion(Realm& realm, int64_t aid, std::string name) {
    LegionRecord& legion = realm.of<LegionRecord>(legionIdAt(aid, int(legionsOf(realm, aid).size()) + 1));
    legion.title = std::move(name);
    // As for all others, the pinnacle season is what it can sign up for now.
    const bool signsUpForPinnacle = leagueState(realm, LeagueTrack::Pinnacle) == gPinnacleSeasonState::APPLY_ING_A;
    legion.season = signsUpForPinnacle ? gSeasonType::NONE : gSeasonType::REGULAR_SEASON;
    legion.regularState = gRegularSeasonAllianceState::NOT_APPLY;
    legion.pinnacleState = gPinnacleSeasonAllianceState::NOT_APPLY;
    tellOfLegions(realm, aid);
    return legion;
}

ErrCode renameLegion(Realm& realm, Uid lord, int64_t legion, const std::string& name) {
    if (const ErrCode err = checkRights(realm, lord, legion, gLegionRights::CAPTAIN)) return err;
    if (const ErrCode err = checkLegionName(realm, name, legion)) return err;
    realm.of<LegionRecord>(legion).title = name;
    tellOfLegions(realm, allianceOfLegion(legion));
    return gErrDef::Err_None;
}

bool mayFightInLeague(const Realm& realm, Uid lord) {
    return castleLevelOf(realm, lord) >= APPOINT_MEM_CITYLV_MIN &&
           realm.now() - membershipOf(realm, lord).joined >= APPOINT_MEM_JOIN_ALLIANCE_TIME_MIN;
}

ErrCode joinLegion(Realm& realm, Uid officer, int64_t legion, Uid member) {
    const ErrCode err = checkRights(realm, officer, legion, gLegionRights::CAPTAIN);
    return err ? err : admitToLegion(realm, legion, member);
}
ErrCode admitToLegion(Realm& realm, int64_t legion, Uid member) {
    const bool isAlly = realm.has<LegionRecord>(legion) && allianceIdOf(realm, member) == allianceOfLegion(legion);
    if (!isAlly || legionOf(realm, member)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!mayFightInLeague(realm, member)) return leagueErrors::tooNew;
    if (realm.read<LegionRecord>(legion).members.size() >= PYRAMID_LEGION_MAX_MEMBER) return leagueErrors::legionFull;
    realm.of<LegionRecord>(legion).members.insert(member);
    sumUpLegion(realm, legion);
    return gErrDef::Err_None;
}

ErrCode leaveLegion(Realm& realm, Uid officer, int64_t legion, Uid member) {
    const ErrCode err = checkRights(realm, officer, legion, gLegionRights::CAPTAIN);
    return err ? err : removeFromLegion(realm, legion, member);
}
ErrCode removeFromLegion(Realm& realm, int64_t legion, Uid member) {
    if (!realm.read<LegionRecord>(legion).members.contains(member)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (isInLeagueBattle(realm, member)) return leagueErrors::fights;
    remove(realm, legion, member);
    return gErrDef::Err_None;
}

ErrCode setLegionCaptain(Realm& realm, Uid lord, int64_t legion, Uid member) {
    if (const ErrCode err = checkRights(realm, lord, legion, gLegionRights::LEADER)) return err;
    if (member && !realm.read<LegionRecord>(legion).members.contains(member)) return gErrDef::Err_ILLEGAL_PARAMS;
    realm.of<LegionRecord>(legion).captain = member;
    tellOfLegions(realm, allianceOfLegion(legion));
    return gErrDef::Err_None;
}

bool hasSignedUpForLeague(const Realm& realm, int64_t aid) {
    return std::ranges::any_of(legionsOf(realm, aid), [&](int64_t id) {
        const LegionRecord& legion = realm.read<LegionRecord>(id);
        return legion.season == gSeasonType::PINNACLE_SEASON || (legion.number && legion.state() != gRegularSeasonAllianceState::FINISH);
    });
}

int64_t powerOfLegion(const Realm& realm, int64_t id) {
    int64_t power = 0;
    for (const Uid member : realm.read<LegionRecord>(id).members) power += powerOf(realm, member);
    return power;
}
void sumUpLegion(Realm& realm, int64_t id) {
    realm.of<LegionRecord>(id).power = powerOfLegion(realm, id);
    tellOfLegions(realm, allianceOfLegion(id));
}

void tellOfLegions(Realm& realm, int64_t aid) {
    if (!aid || aid != allianceIdOf(realm, realm.uid())) return;
    postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(realm);
    postOnce<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(realm);  // for the earlier screens, which know the alliance alone
}
