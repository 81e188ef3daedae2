#include "screens/alliance/members/allianceOfficialAppointView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/members/memberSearchBar.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceOfficialAppointView)

namespace {
/// Those of them who are with the player: from his kingdom while he is abroad, else on his map.
MemberGroup candidatesAtHand(std::string_view titleKey, std::vector<AllianceMember> members) {
    const AllianceMember own = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember());
    std::erase_if(members, [&own](const AllianceMember& each) {
        return own.card.sourceKid ? each.card.sourceKid != own.card.sourceKid : each.mapId != own.mapId;
    });
    return MemberGroup::ofCandidates(i18n(titleKey), std::move(members));
}
}  // namespace

allianceOfficialAppointView::allianceOfficialAppointView() : basePanel("allianceOfficialAppointView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_appoint").setTitle(i18n("alliance_office_title_07"));
    searchBar_.search = [this] { return search(); };
    searchBar_.showAll = [this] { initData(); };
    groups_.chosen = [this](allianceMemberSingle&, const PlayerCard& member) { showAppointView(member); };
}

void allianceOfficialAppointView::initOfficial(int official) {
    curOfficial_ = official;
    initData();
}

void allianceOfficialAppointView::open(const engine::Value& record) {
    initOfficial(record.value("official", gAllianceOfficial::COMMANDER));
}

void allianceOfficialAppointView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_OFFICIAL_APPLY_BACK>(this, [this](auto&) {
        if (!searchBar_.hasSearched()) initData();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_OFFICIAL_APPOINT_BACK>(this, [this](auto&) {
        VeskDCloseLoading();
        closePanel();
    });
}

void allianceOfficialAppointView::initData() {
    const auto& members = VeskDGetCtrl<memberMgr>();
    std::vector<AllianceMember> applicants, others = members.getOtherAppointMemberList(curOfficial_);
    for (const Uid uid : VeskDGetCtrl<allianceMgr>().getApplyListByOfficialID(curOfficial_))
        if (auto member = members.getMember(uid)) applicants.push_back(std::move(*member));

    std::vector<MemberGroup> groups;
    if (!applicants.empty()) groups.push_back(candidatesAtHand("alliance_office_title_03", std::move(applicants)));
    if (!others.empty()) groups.push_back(candidatesAtHand("alliance_office_title_04", std::move(others)));
    groups_.show(std::move(groups));
}

bool allianceOfficialAppointView::search() {
    std::vector<AllianceMember> found = VeskDGetCtrl<memberMgr>().getMemberList();
    std::erase_if(found, [this](const AllianceMember& each) {
        return each.rank < gAllianceRank::R1 || each.rank > gAllianceRank::R4 || !searchBar_.matches(each.card.nickName);
    });
    if (found.empty()) return false;
    groups_.show({candidatesAtHand("alliance_office_title_04", std::move(found))});
    return true;
}

void allianceOfficialAppointView::showAppointView(const PlayerCard& member) const {
    const auto appoint = [uid = member.uid, post = curOfficial_] {
        VeskDGetCtrl<allianceMgr>().reqAppointAllianceOfficial(uid, post);
        VeskDShowLoading();
    };
    const std::string office = allianceDesRead::getOfficialName(curOfficial_);
    allianceManners::confirm(i18n("alliance_office_text_19", {{"name", member.nickName}, {"office", office}}), appoint, "common_text_204");
}
