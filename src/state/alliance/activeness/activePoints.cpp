#include "state/alliance/activeness/activePoints.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/lists.h"
#include "state/alliance/activeness/activeness.h"
#include "state/alliance/activeness/simulatedWork.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"

namespace {
int64_t takesPartAfter(int64_t joined) { return joined + ALLIANCE_ACTIVE_JOINALLIANCE_TIME * span::hour; }

ActiveScores ranked(ActiveScores all) {
    std::erase_if(all, [](const ActiveScore& each) { return each.points <= 0; });
    std::ranges::stable_sort(all, std::greater(), &ActiveScore::points);
    return all;
}
}  // namespace

/// Members of the first day have worked for its level from the beginning, in the place of others too.
int64_t addedToLevel(const Realm& realm, const AllianceRecord& alliance, Uid lord, int64_t joined, int64_t time) {
    return pointsEarnedBy(realm, lord, joined < realm.founded() ? alliance.founded : takesPartAfter(joined), time);
}

int64_t takesPartFrom(const Realm& realm, Uid lord) { return takesPartAfter(membershipOf(realm, lord).joined); }

int64_t activePointsSince(const Realm& realm, Uid lord, int64_t joined, Period period, int64_t time) {
    if (isSimulated(lord)) {
        const int64_t begins = period == Period::Ever ? 0 : beginningOf(period, numberOf(period, time));
        return pointsEarnedBy(realm, lord, std::max(begins, takesPartAfter(joined)), time);
    }
    const ActiveMember& member = realm.read<ActiveMember>(lord);
    return period == Period::Day ? member.today.at(time).points : period == Period::Week ? member.week.at(time) : member.points;
}
int64_t activePointsOfMember(const Realm& realm, Uid lord, Period period, int64_t time) {
    return activePointsSince(realm, lord, membershipOf(realm, lord).joined, period, time);
}

int64_t activePointsOfAlliance(const Realm& realm, int64_t aid, Period period, int64_t time) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance) return 0;
    const ActiveBoard& board = realm.read<ActiveBoard>(aid);
    int64_t points = period == Period::Day ? board.leftToday.at(time) : period == Period::Week ? board.leftThisWeek.at(time) : board.points;
    for (const auto& [lord, member] : alliance->members)
        if (period != Period::Ever) points += activePointsSince(realm, lord, member.joined, period, time);
        else if (isSimulated(lord)) points += addedToLevel(realm, *alliance, lord, member.joined, time);
    return points;
}

ActiveScores scoresOfMembers(const Realm& realm, int64_t aid, Period period, int64_t time) {
    ActiveScores all;
    for (const Uid lord : membersOf(realm, aid)) all.push_back({lord, activePointsOfMember(realm, lord, period, time)});
    return ranked(std::move(all));
}
ActiveScores scoresOfAlliances(const Realm& realm, int64_t kid, Period period, int64_t time) {
    ActiveScores all;
    for (const int64_t aid : alliancesOf(realm, kid)) all.push_back({aid, activePointsOfAlliance(realm, aid, period, time)});
    return ranked(std::move(all));
}
int placeIn(const ActiveScores& scores, int64_t who) {
    const auto found = std::ranges::find(scores, who, &ActiveScore::who);
    return found == scores.end() ? 0 : int(found - scores.begin()) + 1;
}

/// With his own entry, also where he has no points.
template <class EntryOf>
static ActiveRanking rankingOf(const ActiveScores& scores, int64_t own, EntryOf entryOf) {
    ActiveRanking ranking;
    for (const ActiveScore& each : scores) {
        ranking.rankInfo.push_back(entryOf(each.who));
        ranking.rankInfo.back().rank = int(ranking.rankInfo.size());
        ranking.rankInfo.back().point = each.points;
    }
    if (const int place = placeIn(scores, own)) ranking.selfInfo = ranking.rankInfo[size_t(place) - 1];
    else if (own) ranking.selfInfo = entryOf(own);
    return ranking;
}

ActiveRanking rankActiveMembers(const Realm& realm, Uid lord, Period period) {
    const int64_t aid = allianceIdOf(realm, lord);
    return rankingOf(scoresOfMembers(realm, aid, period, realm.now()), lord, [&](Uid member) {
        const PlayerCard card = cardOf(realm, member);
        return ActiveRank{.aid = aid, .uid = member, .nickName = card.nickName, .iconID = card.iconID, .avatar = card.avatar};
    });
}

ActiveRanking rankActiveAlliances(const Realm& realm, Uid lord, Period period) {
    const ActiveScores scores = scoresOfAlliances(realm, kingdomOf(realm, lord), period, realm.now());
    return rankingOf(scores, allianceIdOf(realm, lord), [&](int64_t aid) {
        const AllianceRecord& alliance = existing(findAlliance(realm, aid));
        return ActiveRank{.flag = alliance.flag,
                          .aid = aid,
                          .allianceAbbr = alliance.abbr,
                          .allianceName = alliance.fullName,
                          .leaderName = cardOf(realm, alliance.leader()).nickName};
    });
}
