#include "state/alliance/rules/recruiting.h"

#include "base/constants/constValue.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/player.h"
#include "base/settings.h"
#include "engine/time/clock.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/price.h"
#include "state/alliance/rules/settings.h"
#include "state/alliance/rules/standing.h"
#include "state/chat/rules/happenings.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"

namespace {
void answerApplication(Realm& realm, Uid applicant);
void answerInvitation(Realm& realm, Uid lord, int64_t aid);
const Event applicationAnswered("allianceApplicationAnswered", answerApplication);
const LordEvent invitationAnswered("allianceInvitationAnswered", answerInvitation);
const LordEvent noticeRead("allianceNoticeRead", [](Realm& realm, Uid lord, int64_t aid) { seekAdmission(realm, lord, aid); });

int64_t withinMinutes(Realm& realm) { return realm.now() + realm.roll(span::minute, 3 * span::minute); }

/// The alliance's card locks its cancel button by the device's clock.
void noteApplyTimeOnDevice(Realm& realm, Uid lord, bool isPending) {
    if (lord != realm.uid()) return;
    realm.afterSaving([isPending] { VeskDConfigSet(Config::allianceInfoView_applyTime, isPending ? int64_t(engine::wallSeconds()) : 0); });
}

void endApplication(Realm& realm, Uid lord) {
    const int64_t aid = realm.read<AllianceSeeker>(lord).appliedTo;
    if (!aid) return;
    realm.of<AllianceSeeker>(lord).appliedTo = 0;
    std::erase(realm.of<Recruiting>(aid).applicants, lord);
    applicationAnswered.cancel(realm, lord);
    noteApplyTimeOnDevice(realm, lord, false);
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_MEMBER_UPDATE{});
}

void turnAway(Realm& realm, Uid applicant) {
    endApplication(realm, applicant);
    tellInPassing(realm, applicant, "alliance_society_rejected");
    realm.postTo(applicant, MESSAGE_ALLIANCE_APPLY_REJECT{});
}

ErrCode checkApplicant(const Realm& realm, Uid officer, Uid applicant) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::RECRUIT)) return err;
    return realm.read<AllianceSeeker>(applicant).appliedTo == allianceIdOf(realm, officer) ? gErrDef::Err_None
                                                                                           : allianceErrors::noApplication;
}

void welcome(Realm& realm, Uid lord, int64_t aid) {
    const bool isHisFirst = realm.hasAccount(lord) && !realm.read<AllianceSeeker>(lord).hasBeenMember;
    addMember(realm, aid, lord);
    tellOfNewMember(realm, aid, lord, std::ranges::count(realm.read<AllianceSeeker>(lord).left, aid) > 0);
    const std::string name = existing(findAlliance(realm, aid)).fullName;
    if (!isHisFirst) return tellInPassing(realm, lord, "alliance_text_joined", {{"name", name}});
    constexpr int64_t gold = gConstValue::ALLIANCE_FIRST_JOIN_SEND_GOLD;
    gain(realm, lord, {{gIDDef::GOLD, gold}});
    tellInPassing(realm, lord, "alliance_society_welcome", {{"name", name}, {"gold", gold}});
}

void admitBy(Realm& realm, Uid officer, Uid lord, int64_t aid, int logType) {
    welcome(realm, lord, aid);
    writeAllianceLog(
        realm, aid,
        {.tp = logType, .cuser = cardOf(realm, officer).nickName, .uuser = cardOf(realm, lord).nickName, .cid = officer, .uid = lord});
}

void answerApplication(Realm& realm, Uid applicant) {
    const int64_t aid = realm.read<AllianceSeeker>(applicant).appliedTo;
    const Uid officer = simulatedHolderOf(realm, aid, gAPermission::RECRUIT);
    if (!officer || temperOf(realm, aid).refuses || acceptApplicant(realm, officer, applicant)) turnAway(realm, applicant);
}

/// One lord in four would rather stay alone.
void answerInvitation(Realm& realm, Uid lord, int64_t aid) {
    const bool isWilling = Dice(realm.seed(), "sociable", lord, numberOf(Period::Day, realm.now())).chance(0.75);
    if (!holdsInvitationFor(realm, aid, lord)) return;
    if (!isWilling || joinAlliance(realm, lord, aid)) realm.of<Recruiting>(aid).invited.erase(lord);
}

/// However he came or went: what he had asked for ends, and the screens hear of it.
const MembershipListener settleRecruiting([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined) endApplication(realm, change.lord);
    AllianceSeeker& seeker = realm.of<AllianceSeeker>(change.lord);
    seeker.hasBeenMember = true;
    if (change.joined && seeker.expelledFrom == change.aid) seeker.expelledFrom = 0;
    if (!change.joined && !std::ranges::count(seeker.left, change.aid)) seeker.left.push_back(change.aid);
    if (realm.read<Recruiting>(change.aid).invited.contains(change.lord)) realm.of<Recruiting>(change.aid).invited.erase(change.lord);
    if (!findAlliance(realm, change.aid))
        for (const Uid applicant : std::vector(realm.read<Recruiting>(change.aid).applicants)) turnAway(realm, applicant);

    if (change.lord == realm.uid() || change.aid == allianceIdOf(realm, realm.uid()))
        realm.post(MESSAGE_ALLIACNE_MEMBER_UPDATE{.reload = change.lord != realm.uid()});
    realm.postTo(change.lord, MESSAGE_LORDINFO_UPDATE_BASE{});
});

ErrCode checkCharter(const Realm& realm, Uid lord, const AllianceCharter& charter) {
    if (allianceIdOf(realm, lord)) return allianceErrors::hasAlliance;
    if (warMapOf(realm, lord)) return allianceErrors::atWar;
    if (const ErrCode err = refusalOfName(realm, charter.name)) return err;
    if (const ErrCode err = refusalOfAbbr(realm, charter.abbr)) return err;
    if (charter.language && !std::ranges::count(allianceLanguages(), *charter.language)) return gErrDef::Err_ILLEGAL_PARAMS;
    return checkAllianceText(charter.slogan);
}
}  // namespace

std::vector<Uid> invitedBy(const Realm& realm, int64_t aid) {
    std::vector<Uid> lords;
    for (const auto& [lord, officer] : realm.read<Recruiting>(aid).invited) lords.push_back(lord);
    if (temperOf(realm, aid).invites)
        for (const Uid player : realm.players())
            if (!realm.read<AllianceSeeker>(player).hasBeenMember) lords.push_back(player);
    return lords;
}

bool holdsInvitationFor(const Realm& realm, int64_t aid, Uid lord) { return std::ranges::count(invitedBy(realm, aid), lord) != 0; }

int applicantsAwaiting(const Realm& realm, Uid officer) {
    const bool decides = hasPermission(realm, officer, gAPermission::RECRUIT);
    return decides ? int(realm.read<Recruiting>(allianceIdOf(realm, officer)).applicants.size()) : 0;
}

bool meetsConditionsOf(const Realm& realm, Uid lord, const AllianceRecord& alliance) {
    return castleLevelOf(realm, lord) >= alliance.joinLevel && powerOf(realm, lord) >= alliance.joinPower;
}

ErrCode checkAdmission(const Realm& realm, Uid lord, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    if (alliance->kid != kingdomOf(realm, lord)) return gErrDef::Err_NOT_IN_THIS_KINGDOM;
    if (allianceIdOf(realm, lord)) return allianceErrors::hasAlliance;
    if (warMapOf(realm, lord)) return allianceErrors::atWar;
    if (realm.read<AllianceStanding>(aid).isMigrating) return allianceErrors::migrating;
    if (isFull(realm, aid)) return allianceErrors::full;
    return holdsInvitationFor(realm, aid, lord) || meetsConditionsOf(realm, lord, *alliance) ? gErrDef::Err_None
                                                                                             : gErrDef::Err_PRECOND_NOT_REACH;
}

int64_t foundingPriceFor(const Realm& realm, Uid lord) {
    return castleLevelOf(realm, lord) >= CASTLE_LV6_LIMITED ? 0 : gConstValue::ALLIANCE_CREATE_ALLIANCE_GOLD;
}

ErrCode createAlliance(Realm& realm, Uid lord, const AllianceCharter& charter) {
    if (const ErrCode err = checkCharter(realm, lord, charter)) return err;
    if (const ErrCode err = takeAllianceFee(realm, lord, foundingPriceFor(realm, lord))) return err;
    AllianceRecord& alliance = changeAlliance(realm, foundAlliance(realm, lord, charter.abbr, charter.name));
    alliance.manifesto = charter.slogan;
    alliance.language = charter.language.value_or(alliance.language);
    realm.postTo(lord, MESSAGE_ALLIACNE_CREATE_SUCCESS{charter.name});
    return gErrDef::Err_None;
}

/// Whoever comes because all newcomers may was invited by nobody: he has joined by himself.
ErrCode joinAlliance(Realm& realm, Uid lord, int64_t aid) {
    if (const ErrCode err = checkAdmission(realm, lord, aid)) return err;
    if (const auto& invited = realm.read<Recruiting>(aid).invited; invited.contains(lord)) {
        admitBy(realm, invited.at(lord), lord, aid, gALogType::AGREE_INVITE_JOIN_ALLIANCE);
        return gErrDef::Err_None;
    }
    if (existing(findAlliance(realm, aid)).isPrivate && !holdsInvitationFor(realm, aid, lord)) return allianceErrors::mustApply;
    welcome(realm, lord, aid);
    writeAllianceLog(realm, aid, {.tp = gALogType::JOIN_ALLIANCE, .user = cardOf(realm, lord).nickName});
    return gErrDef::Err_None;
}

ErrCode applyToAlliance(Realm& realm, Uid lord, int64_t aid) {
    if (const ErrCode err = checkAdmission(realm, lord, aid)) return err;
    if (realm.read<AllianceSeeker>(lord).appliedTo == aid) return allianceErrors::hasApplied;
    if (!existing(findAlliance(realm, aid)).isPrivate) return gErrDef::Err_ILLEGAL_PARAMS;
    if (std::ssize(realm.read<Recruiting>(aid).applicants) >= gConstValue::ALLIANCE_APPLY_LIMIT) return allianceErrors::full;

    if (const int64_t older = realm.read<AllianceSeeker>(lord).appliedTo) cancelApplication(realm, lord, older);
    realm.of<AllianceSeeker>(lord).appliedTo = aid;
    realm.of<Recruiting>(aid).applicants.push_back(lord);
    // Where a player may decide, the others leave it to him for a day.
    bool waitsForPlayer = false;
    for (const Uid player : realm.players()) {
        if (allianceIdOf(realm, player) != aid || !hasPermission(realm, player, gAPermission::RECRUIT)) continue;
        waitsForPlayer = true;
        tellInPassing(realm, player, "alliance_society_applied", {{"names", cardOf(realm, lord).nickName}});
    }
    applicationAnswered.at(realm, waitsForPlayer ? realm.now() + span::day : withinMinutes(realm), lord);
    noteApplyTimeOnDevice(realm, lord, true);
    realm.postTo(lord, MESSAGE_ALLIACNE_APPLY_JOIN{aid});
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    return gErrDef::Err_None;
}

ErrCode cancelApplication(Realm& realm, Uid lord, int64_t aid) {
    if (!aid || realm.read<AllianceSeeker>(lord).appliedTo != aid) return allianceErrors::noApplication;
    endApplication(realm, lord);
    realm.postTo(lord, MESSAGE_ALLIACNE_CANCEL_APPLY_JOIN{aid});
    return gErrDef::Err_None;
}

static bool wasExpelledFrom(const Realm& realm, Uid lord, int64_t aid) { return realm.read<AllianceSeeker>(lord).expelledFrom == aid; }

ErrCode seekAdmission(Realm& realm, Uid lord, int64_t aid) {
    if (wasExpelledFrom(realm, lord, aid)) return allianceErrors::notInvited;
    const ErrCode err = joinAlliance(realm, lord, aid);
    return err == allianceErrors::mustApply ? applyToAlliance(realm, lord, aid) : err;
}

ErrCode acceptApplicant(Realm& realm, Uid officer, Uid applicant) {
    if (const ErrCode err = checkApplicant(realm, officer, applicant)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (realm.read<AllianceStanding>(aid).isMigrating) return allianceErrors::migrating;
    if (isFull(realm, aid)) return allianceErrors::full;
    admitBy(realm, officer, applicant, aid, gALogType::AGREE_APPLY_JOIN_ALLIANCE);
    return gErrDef::Err_None;
}

ErrCode rejectApplicant(Realm& realm, Uid officer, Uid applicant) {
    if (const ErrCode err = checkApplicant(realm, officer, applicant)) return err;
    turnAway(realm, applicant);
    return gErrDef::Err_None;
}

ErrCode inviteToAlliance(Realm& realm, Uid officer, Uid lord) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::RECRUIT)) return err;
    const AllianceRecord& alliance = existing(findAlliance(realm, allianceIdOf(realm, officer)));
    const int64_t aid = alliance.aid;
    if (kingdomOf(realm, lord) != alliance.kid) return gErrDef::Err_NOT_IN_THIS_KINGDOM;
    if (allianceIdOf(realm, lord)) return allianceErrors::theyHaveAlliance;
    if (isFull(realm, aid)) return allianceErrors::full;
    if (holdsInvitationFor(realm, aid, lord)) return allianceErrors::alreadyInvited;
    if (std::ssize(invitedBy(realm, aid)) >= gConstValue::ALLIANCE_INVITE_LIMIT) return allianceErrors::tooManyInvitations;

    realm.of<Recruiting>(aid).invited[lord] = officer;
    if (isSimulated(lord)) invitationAnswered.at(realm, withinMinutes(realm), lord, aid);
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_MEMBER_UPDATE{});
    return gErrDef::Err_None;
}

/// Who may still come for a notice.
static std::vector<Uid> noticeReadersOf(const Realm& realm, int64_t aid) {
    std::vector<Uid> readers = Circle::Unallied(realm);
    std::erase_if(readers, [&](Uid lord) {
        return wasExpelledFrom(realm, lord, aid) || checkAdmission(realm, lord, aid) || realm.read<AllianceSeeker>(lord).appliedTo ||
               noticeRead.when(realm, lord, aid);
    });
    return readers;
}

ErrCode whyNoInvitation(const Realm& realm, Uid officer) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::RECRUIT)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    if (isFull(realm, aid)) return allianceErrors::full;
    return noticeReadersOf(realm, aid).empty() ? allianceErrors::nobodyToInvite : gErrDef::Err_None;
}

ErrCode publishInvitation(Realm& realm, Uid officer) {
    constexpr size_t mostReaders = 3;
    if (const ErrCode err = whyNoInvitation(realm, officer)) return err;
    if (const ErrCode err = takeAllianceFee(realm, officer, gConstValue::ALLIANCE_NOTICEINVITEGOLD)) return err;

    const int64_t aid = allianceIdOf(realm, officer);
    std::vector<Uid> readers = noticeReadersOf(realm, aid);
    realm.dice().shuffle(readers);
    readers.resize(std::min(readers.size(), mostReaders));
    for (const Uid reader : readers) noticeRead.at(realm, withinMinutes(realm), reader, aid);
    realm.postTo(officer, MESSAGE_ALLIANCE_NOTICE_INVITE_SUCCESS{});
    return gErrDef::Err_None;
}
