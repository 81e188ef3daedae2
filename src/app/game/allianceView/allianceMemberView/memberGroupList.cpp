/*
 * Lays out groups of members as a folding list with a head for each group and two cards to a row.
 * show() stores the groups, redraw() turns them into section sizes, and the list calls back with a
 * place, which is an index into groups_. The groups must therefore stay in the order last handed
 * to the list.
 */
#include "app/game/allianceView/allianceMemberView/memberGroupList.h"

#include "app/common/nodes/mirroring.h"
#include "app/constdef/allianceDef.h"
#include "app/game/allianceView/allianceManners.h"

namespace {
constexpr size_t cardsInRow = 2;
constexpr float leaderCardScale = 1.1f;

float cardScaleIn(const MemberGroup& group) { return group.rank == gAllianceRank::R5 ? leaderCardScale : 1; }

/// Made when it is first needed: many rows hold only one.
engine::Node& cardOfRow(engine::Node& row, size_t column) {
    // At most one card is added per call, so columns must be asked for from 0 upward.
    if (column >= row.children().size()) row.add(allianceManners::makeCell<allianceMemberSingle>()).setAnchor({0.5f, 0});
    return *row.children()[column];
}
}  // namespace

MemberGroupList::MemberGroupList(engine::VirtualList& list)
    : list_(list, {.headHeight = allianceMemberListSingle::height,
                   .makeHead = [] { return allianceManners::makeCell<allianceMemberListSingle>(); },
                   .makeRow = [] { return engine::create<engine::Node>(); },
                   .fillHead = [this](engine::Node& head, int place) { fillHead(head, place); },
                   .fillRow = [this](engine::Node& row, int place,
                                     int line) { fillRow(row, groups_[size_t(place)], size_t(line) * cardsInRow); }}) {}

void MemberGroupList::show(std::vector<MemberGroup> groups) {
    groups_ = std::move(groups);
    redraw();
}

void MemberGroupList::redraw() {
    std::vector<FoldingList::Section> sections;
    // Rows are rounded up: 5 members need (5 + 1) / 2 = 3 rows, and an empty group needs none.
    for (const MemberGroup& group : groups_)
        sections.push_back({.open = group.isLaunched,
                            .rows = int((group.members.size() + cardsInRow - 1) / cardsInRow),
                            .rowHeight = allianceMemberSingle::size.h * cardScaleIn(group)});
    list_.show(std::move(sections));
}

void MemberGroupList::fillHead(engine::Node& head, int place) {
    auto& view = head.attach<allianceMemberListSingle>();
    view.initData(groups_[size_t(place)]);
    // The handler keeps the place and looks the group up at the click, since show() may have
    // replaced the vector by then.
    view.setClickCallBack([this, place] {
        MemberGroup& group = groups_[size_t(place)];
        group.isLaunched = !group.isLaunched;
        folded(group);
        redraw();
    });
}

void MemberGroupList::fillRow(engine::Node& row, const MemberGroup& group, size_t first) const {
    constexpr float columnX[cardsInRow] = {480, 160}, middle = 320;
    const float scale = cardScaleIn(group);
    row.setSize({2 * middle, allianceMemberSingle::size.h * scale});
    // A row may hold cards from an earlier filling; hiding them first keeps a second card from
    // showing beside an odd last member.
    for (const auto& card : row.children()) card->setVisible(false);
    for (size_t column = 0; column < cardsInRow && first + column < group.members.size(); ++column) {
        engine::Node& card = cardOfRow(row, column);
        card.setVisible(true);
        card.setScale(scale);
        card.setPosition({group.rank == gAllianceRank::R5 ? middle : VeskDFPosX(columnX[column]), 0});
        auto& view = card.attach<allianceMemberSingle>();
        view.setHandle(chosen);
        view.initData(group.rank, group.members[first + column], group.aid);
    }
}
