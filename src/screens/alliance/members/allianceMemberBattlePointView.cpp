/*
 * Ranks the alliance's members by battle points and shows them in three places: the podium, a list
 * of those below it, and the player's own row. getSortedList runs once, before the constructor's
 * body, and the three show methods read its result from ranking_. Places are therefore fixed when
 * the panel opens.
 */
#include "screens/alliance/members/allianceMemberBattlePointView.h"

#include "base/constants/allianceDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "state/player/gametop.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceMemberBattlePointView)

namespace {
// Collects the members of all ranks but R0, sorts them with the highest totalFc first, and numbers
// them from 1.
std::vector<RankingRow> getSortedList() {
    const auto& alliance = VeskDGetCtrl<allianceMgr>();
    std::vector<RankingRow> rows;
    for (const auto& [rank, members] : alliance.getMemberList(alliance.getOwnAid()))
        for (const AllianceMember& member : members)
            if (rank != gAllianceRank::R0) rows.push_back({.player = member.card, .score = formatnumberthousands(member.card.totalFc)});
    // Sorts by the number and not by score, which is text: as text, 9 would come before 10 from
    // the top. Being stable, it leaves members with equal points in the order they were collected.
    std::ranges::stable_sort(rows, std::greater{}, [](const RankingRow& row) { return row.player.totalFc; });
    for (int place = 1; RankingRow & row : rows) {
        // Numbers are given after the sort and aren't shared: two members with equal points at the
        // top get 1 and 2.
        row.rank = place++;
        row.player.kid = gametop::getMapID();
        row.lineOneName = formatPlayerName(row.player.allianceAbbr, row.player.nickName);
    }
    return rows;
}
}  // namespace

allianceMemberBattlePointView::allianceMemberBattlePointView() : touchBaseView("allianceMemberBattlePointView"), ranking_(getSortedList()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_btn_21"));
    showPodium();
    showList();
    showOwnRow();
}

void allianceMemberBattlePointView::showPodium() {
    widget<commonTopThreeRankNode>("CCS_commonTopThreeRankNode_podium").initData(ranking_);
    // A place beyond the number of members shows its empty node. With two members, places 1 and 2
    // hide theirs and the later ones show it.
    for (int place = 1; place <= RANK_TOP_SPECIAL; ++place)
        child("Node_empty_" + std::to_string(place)).setVisible(place > std::ssize(ranking_));
    child("text_noData").setVisible(ranking_.empty());
}

void allianceMemberBattlePointView::showList() {
    static constexpr float rowHeight = 100;
    auto& list = child<engine::VirtualList>("ScrollView_attack");
    // The podium already holds the first RANK_TOP_SPECIAL members. With fewer members than that
    // the difference is negative, so it is held at 0.
    list.setSource({.count = [this] { return std::max(0, int(ranking_.size()) - RANK_TOP_SPECIAL); },
                    .measure =
                        [width = list.size().w](int) {
                            return engine::Size{width, rowHeight};
                        },
                    .make =
                        [](int) {
                            auto row = makeCell<commonRankingSingle>();
                            // Brings the row to the height that measure reports: one 125 high
                            // would be scaled by 100 / 125 = 0.8.
                            row->setScale(rowHeight / row->size().h);
                            return row;
                        },
                    .fill =
                        [this](engine::Node& cell, int index) {
                            // Index 0 is the first member below the podium. The row is a copy, so
                            // the name without the alliance's abbreviation stays out of ranking_,
                            // where the player's own row still reads the full one.
                            RankingRow row = ranking_[size_t(index + RANK_TOP_SPECIAL)];
                            row.lineOneName = row.player.nickName;
                            cell.attach<commonRankingSingle>().initData(row);
                        }});
    list.refresh();
}

void allianceMemberBattlePointView::showOwnRow() {
    auto& view = widget<commonRankingSingle>("CCS_commonRankingSingle_my");
    const auto own = std::ranges::find(ranking_, gametop::getPlayerID(), [](const RankingRow& row) { return row.player.uid; });
    // A player who isn't in the ranking, for instance one of rank R0, has his row hidden. This
    // comes before the return, which would otherwise leave an unfilled row on show.
    view.node().setVisible(own != ranking_.end());
    if (own == ranking_.end()) return;
    RankingRow row = *own;
    // Set on the copy for this row alone; the rows of the list go without it.
    row.selfRank = row.rank;
    view.initData(row);
    engine::part(view.node(), "CCS_commonHead_head").attach<commonHead>().setTouchEnabled(false);
}
