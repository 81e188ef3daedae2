#include "state/alliance/allianceRank.h"

#include "state/alliance/memberMgr.h"
#include "state/alliance/rules/answer.h"
#include "state/kingdom/periods.h"

namespace {
int64_t leftOfPeriod(Period period, std::optional<int64_t> answeredAt, int64_t now) {
    return std::max<int64_t>(0, nextTurn(period, answeredAt.value_or(now)) - now);
}
}  // namespace

void allianceRank::reqDonateRank() {
    request("reqDonateRank", {}, [](Realm& realm) {
        realm.afterSaving([now = realm.now()] { VeskDGetCtrl<allianceRank>().answeredAt_ = now; });
        return answerMember<MESSAGE_ALLIACNE_GET_DONATE_RANK_SUCCESS>(realm);
    });
}

const AllianceMember::Donation& allianceRank::donationOf(const AllianceMember& member, int kind) {
    return kind == gARankType::DAY ? member.day : kind == gARankType::WEEK ? member.week : member.total;
}

std::optional<std::vector<AllianceMember>> allianceRank::getDonateRank(int kind) const {
    if (!answeredAt_) return {};
    std::vector<AllianceMember> members = VeskDGetCtrl<memberMgr>().getMemberList();
    std::ranges::stable_sort(members, std::greater(), [kind](const AllianceMember& member) { return donationOf(member, kind).sciPoint; });
    return members;
}

int64_t allianceRank::getDayRankLeftTime() const { return leftOfPeriod(Period::Day, answeredAt_, realm().now()); }
int64_t allianceRank::getWeekRankLeftTime() const { return leftOfPeriod(Period::Week, answeredAt_, realm().now()); }
