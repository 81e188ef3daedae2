#pragma once
#include "screens/alliance/members/allianceMemberListSingle.h"
#include "screens/alliance/members/allianceMemberSingle.h"
#include "ui/widgets/lists/FoldingList.h"

/// Groups of members that fold, their cards two in a row.
class MemberGroupList {
public:
    explicit MemberGroupList(engine::VirtualList& list);
    void show(std::vector<MemberGroup> groups);
    void redraw();

    engine::Fn<const MemberGroup&> folded;  // or unfolded, by a tap on its head
    allianceMemberSingle::Handler chosen;   // instead of the member's dialog

private:
    void fillHead(engine::Node& head, int place);
    void fillCard(engine::Node& card, const MemberGroup& group, int member) const;

    std::vector<MemberGroup> groups_;
    FoldingList list_;
};
