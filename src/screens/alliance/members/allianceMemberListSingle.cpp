#include "screens/alliance/members/allianceMemberListSingle.h"

#include "base/lists.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/player/gametop.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceMemberListSingle)

namespace {
std::vector<AllianceMember> sortMemberList(std::vector<AllianceMember> members) {
    const Uid own = gametop::getPlayerID();
    std::ranges::stable_sort(members, {}, [own](const AllianceMember& each) { return std::pair(each.card.uid != own, each.online != 0); });
    return members;
}

/// A post whose holder a search or the map has left out is not vacant: it is left out with him.
std::vector<AllianceMember> everyPost(const std::vector<AllianceMember>& holders, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(Realm::seen(), aid);
    std::vector<AllianceMember> posts;
    for (int post = gAllianceOfficial::COMMANDER; post <= gAllianceOfficial::RECRUITER; ++post) {
        const auto* holder = findIn(holders, post, &AllianceMember::official);
        if (holder) posts.push_back(*holder);
        else if (!alliance || !alliance->holderOf(post)) posts.push_back({.official = post});
    }
    return posts;
}

bool tellsWhoIsOnline(const MemberGroup& group) {
    if (!group.rank) return true;
    return group.rank > gAllianceRank::R0 && group.aid == VeskDGetCtrl<allianceMgr>().getOwnAid() &&
           VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::VIEW_MEMBER_ONLINE_INFO);
}

std::string headCountOf(const MemberGroup& group) {
    const auto total = std::ranges::count_if(group.members, [](const AllianceMember& each) { return each.card.uid != 0; });
    if (!tellsWhoIsOnline(group)) return std::to_string(total);
    const auto online = std::ranges::count_if(group.members, [](const AllianceMember& each) { return each.card.uid && !each.online; });
    return "(" + i18n("common_text_155", {{"member", online}, {"total", total}}) + ")";
}
}  // namespace

MemberGroup MemberGroup::ofRank(int rank, std::vector<AllianceMember> members, int64_t aid) {
    return {.rank = rank,
            .aid = aid,
            .members = rank == gAllianceRank::OFFICIAL ? everyPost(members, aid) : sortMemberList(std::move(members))};
}

MemberGroup MemberGroup::ofCandidates(std::string title, std::vector<AllianceMember> members) {
    return {.title = std::move(title), .aid = VeskDGetCtrl<allianceMgr>().getOwnAid(), .members = sortMemberList(std::move(members))};
}

std::string titleOfRank(int rank, int64_t aid) {
    if (rank == gAllianceRank::R0) return i18n("common_text_665");
    if (std::string own = VeskDGetCtrl<allianceMgr>().getRankName(rank, aid); !own.empty()) return own;
    return rank == gAllianceRank::OFFICIAL ? i18n("alliance_office_title_02") : i18n("common_text_205", {{"rank", rank}});
}

allianceMemberListSingle::allianceMemberListSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceMemberListSingle")) {}

void allianceMemberListSingle::initData(const MemberGroup& group) {
    constexpr float behindBadge = 552, withoutBadge = 600, countGap = 20;
    icon_.setVisible(group.rank.has_value());
    if (group.rank) icon_.setFrame(allianceDesRead::getIcon(*group.rank));
    title_.setText(group.rank ? titleOfRank(*group.rank, group.aid) : group.title);
    count_.setText(headCountOf(group));
    const float start = group.rank ? behindBadge : withoutBadge;
    title_.setPosition({VeskDFPosX(start), title_.position().y});
    count_.setPosition({VeskDFPosX(start - title_.drawnSize().w - countGap), count_.position().y});
    showFoldArrow(arrow_, group.isLaunched);
}

void allianceMemberListSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }
