#include "state/league/earlier.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/folding.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/kingdom/lords.h"
#include "state/league/battlefield.h"
#include "state/league/league.h"
#include "state/league/leagueErrors.h"
#include "state/realm/existing.h"

namespace {
ErrCode checkOfficer(const Realm& realm, Uid officer) {
    if (!allianceIdOf(realm, officer)) return allianceErrors::notMember;
    return membershipOf(realm, officer).rank <= RANK_TOP_SPECIAL ? gErrDef::ERR_NO_PERMISSION : gErrDef::Err_None;
}
}  // namespace

bool maySignUpAlliance(const Realm& realm, int64_t aid) {
    const LegionRecord& legion = realm.read<LegionRecord>(legionIdAt(aid, 1));
    if (!legion.members.empty()) return takesPartInRound(realm, legionIdAt(aid, 1));
    // Signing up gathers the fighters.
    return findAlliance(realm, aid) && legion.season != gSeasonType::PINNACLE_SEASON &&
           leagueState(realm, LeagueTrack::Regular) == gRegularSeasonState::APPLY_ING;
}

ErrCode signUpAlliance(Realm& realm, Uid officer, int number) {
    if (const ErrCode err = checkOfficer(realm, officer)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (realm.now() - existing(findAlliance(realm, aid)).founded < ALLIANCE_CREATETIME_MIN) return leagueErrors::allianceTooNew;
    if (const ErrCode err = checkSignUpTime(realm, number)) return err;
    const LegionRecord& legion = realm.read<LegionRecord>(legionIdAt(aid, 1));
    if (!maySignUpAlliance(realm, aid) || legion.number) return leagueErrors::hasSignedUp;
    const auto isFree = [&](Uid lord) { return mayFightInLeague(realm, lord) && !legionOf(realm, lord); };
    if (legion.members.empty() && std::ranges::none_of(membersOf(realm, aid), isFree)) return leagueErrors::noFighters;
    foundFirstLegion(realm, aid);
    enlistLegion(realm, legionIdAt(aid, 1), number, realm.now());
    return gErrDef::Err_None;
}

Appointment appointmentOf(const Realm& realm, Uid lord) {
    const PlayerCard card = cardOf(realm, lord);
    const int64_t legion = legionIdAt(allianceIdOf(realm, lord), 1);
    const bool isAppointed = realm.read<LegionRecord>(legion).members.contains(lord);
    const int state = isAppointed && isInLeagueBattle(realm, lord)              ? gMemberState::ENTER_BATTLE
                      : isAppointed                                             ? gMemberState::APPOINT_ED
                      : mayFightInLeague(realm, lord) && !legionOf(realm, lord) ? gMemberState::NO_APPOINT
                                                                                : gMemberState::CANNOT_APPOINT;
    // How often he comes to a battle: those who are online more come more often.
    const double joinRate = realm.hasAccount(lord) ? leagueJoinRate(realm, lord) : Dice(realm.seed(), "leagueJoins", lord).fraction();
    return {lord, card.iconID, card.avatar, card.nickName, membershipOf(realm, lord).rank, card.totalFc, joinRate, state};
}

std::vector<Appointment> appointmentsOf(const Realm& realm, int64_t aid) {
    std::vector<Appointment> all;
    for (const Uid member : membersOf(realm, aid)) all.push_back(appointmentOf(realm, member));
    std::ranges::stable_sort(all, std::greater{}, &Appointment::power);
    return all;
}

ErrCode appointFighter(Realm& realm, Uid officer, Uid member) {
    if (const ErrCode err = checkOfficer(realm, officer)) return err;
    return admitToLegion(realm, legionIdAt(allianceIdOf(realm, officer), 1), member);
}
ErrCode dismissFighter(Realm& realm, Uid officer, Uid member) {
    if (const ErrCode err = checkOfficer(realm, officer)) return err;
    return removeFromLegion(realm, legionIdAt(allianceIdOf(realm, officer), 1), member);
}

bool isNamedLike(const AllianceRecord& alliance, std::string_view text) {
    const std::string wanted = foldedText(text);
    const auto holds = [&](const std::string& name) { return foldedText(name).find(wanted) != std::string::npos; };
    return holds(alliance.fullName) || holds(alliance.abbr);
}
