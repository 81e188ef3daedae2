#include "screens/alliance/members/memberGroupList.h"

#include "base/constants/allianceDef.h"
#include "ui/widgets/lists/listRows.h"

static float cardScaleIn(const MemberGroup& group) {
    constexpr float ofLeader = 1.1f;
    return group.rank == gAllianceRank::R5 ? ofLeader : 1;
}

MemberGroupList::MemberGroupList(engine::VirtualList& list)
    : list_(list, {.headHeight = allianceMemberListSingle::height,
                   .makeHead = [] { return makeCell<allianceMemberListSingle>(); },
                   .makeRow = [] { return makeCell<allianceMemberSingle>(); },
                   .fillHead = [this](engine::Node& head, int place) { fillHead(head, place); },
                   .fillRow = [this](engine::Node& card, int place, int member) { fillCard(card, groups_[size_t(place)], member); },
                   .cardsApart = allianceMemberSingle::size.w}) {}

void MemberGroupList::show(std::vector<MemberGroup> groups) {
    groups_ = std::move(groups);
    redraw();
}

void MemberGroupList::redraw() {
    std::vector<FoldingList::Section> sections;
    for (const MemberGroup& group : groups_)
        sections.push_back({.open = group.isLaunched,
                            .rows = int(group.members.size()),
                            .rowHeight = allianceMemberSingle::size.h * cardScaleIn(group),
                            .columns = group.rank == gAllianceRank::R5 ? 1 : 2});
    list_.show(std::move(sections));
}

void MemberGroupList::fillHead(engine::Node& head, int place) {
    auto& view = head.attach<allianceMemberListSingle>();
    view.initData(groups_[size_t(place)]);
    view.setClickCallBack([this, place] {
        MemberGroup& group = groups_[size_t(place)];
        group.isLaunched = !group.isLaunched;
        folded(group);
        redraw();
    });
}

void MemberGroupList::fillCard(engine::Node& card, const MemberGroup& group, int member) const {
    card.setScale(cardScaleIn(group));
    auto& view = card.attach<allianceMemberSingle>();
    view.setHandle(chosen);
    view.initData(group.rank, group.members[size_t(member)], group.aid);
}
