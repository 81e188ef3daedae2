#include "state/alliance/rules/standing.h"

#include "base/constants/mapDef.h"
#include "base/records/territory.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/recruiting.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"

namespace {
template <class Record>
auto& detailsOf() {
    static std::vector<void (*)(const Realm&, Record&)> details;
    return details;
}

std::optional<Alliance::Title> titleUntil(const Realm& realm, int64_t end) {
    return realm.now() < end ? std::optional(Alliance::Title{end}) : std::nullopt;
}
}  // namespace

AllianceDetail::AllianceDetail(void (*fill)(const Realm&, Alliance&)) { detailsOf<Alliance>().push_back(fill); }
MemberDetail::MemberDetail(void (*fill)(const Realm&, AllianceMember&)) { detailsOf<AllianceMember>().push_back(fill); }

void addAlliancePoints(Realm& realm, int64_t aid, int64_t points) {
    realm.of<AllianceStanding>(aid).points += points;
    if (aid == allianceIdOf(realm, realm.uid())) postOnce<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(realm);
}

std::optional<Alliance> describeAlliance(const Realm& realm, int64_t aid) {
    std::optional<Alliance> alliance = allianceCardOf(realm, aid);
    if (!alliance) return {};
    const AllianceStanding& standing = realm.read<AllianceStanding>(aid);
    if (aid == allianceIdOf(realm, realm.uid())) alliance->bonus = standing.points;
    else alliance->notice.clear();
    alliance->isMigration = standing.isMigrating;
    alliance->territoryColorId = standing.territoryColor;
    alliance->rankNames = standing.rankNames;
    alliance->invited = invitedBy(realm, aid);
    alliance->bestAlliance = titleUntil(realm, standing.bestUntil);
    alliance->mobiBestAlliance = titleUntil(realm, standing.mobiBestUntil);
    alliance->playoffPlace = standing.playoffPlace;
    for (const auto fill : detailsOf<Alliance>()) fill(realm, *alliance);
    return alliance;
}

std::optional<int64_t> warMapOf(const Realm& realm, Uid lord) {
    const int64_t mapId = cityPlaceOf(realm, lord).mapId;
    return mapId && kingdomClassOf(mapId) != gKingdomClassType::normal ? std::optional(mapId) : std::nullopt;
}

AllianceMember describeMember(const Realm& realm, Uid lord) {
    const AllianceRecord::Member seat = membershipOf(realm, lord);
    const AllianceSeeker& seeker = realm.read<AllianceSeeker>(lord);
    AllianceMember member{.card = cardOf(realm, lord),
                          .rank = seat.rank,
                          .official = seat.post,
                          .online = std::min(awayFor(realm, lord), std::max<int64_t>(0, realm.now() - seat.joined)),  // he came himself
                          .mapId = warMapOf(realm, lord),
                          .joinTime = seat.joined,
                          .isfirstjoin = seat.rank == gAllianceRank::R0 && !seeker.hasBeenMember,
                          .day = donationOf(realm, lord, gARankType::DAY),
                          .week = donationOf(realm, lord, gARankType::WEEK),
                          .total = donationOf(realm, lord, gARankType::HISTORY)};
    if (member.card.kid == kingdomOf(realm, lord)) member.card.sourceKid = 0;  // whoever has settled here is at home
    if (seeker.appliedTo) member.curApplyAid = seeker.appliedTo;
    for (const auto fill : detailsOf<AllianceMember>()) fill(realm, member);
    return member;
}
