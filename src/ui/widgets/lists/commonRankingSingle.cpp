/*
 * Fills the rows of a ranking and the steps of its leaders from the same RankingRow records. Both
 * use showBearer(), which shows a head or a flag and hides the other, so a view can be filled
 * again with another kind of row. The entry movements are separate calls, apart from the filling.
 */
#include "ui/widgets/lists/commonRankingSingle.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/records/chat.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(commonRankingSingle)
REGISTER_VIEW(commonTopThreeRankNode)

/// The head of a player, or the flag of a kingdom.
static void showBearer(const RankingRow& row, commonHead& head, engine::Image& flag) {
    const bool isPlayer = row.model == RankingRow::Player;
    head.node().setVisible(isPlayer);
    flag.setVisible(!isPlayer);
    // Flag 7 gives alliance_flag_07, flag 12 alliance_flag_12.
    if (!isPlayer) return flag.setFrame("alliance_flag_" + std::string(row.flag < 10 ? "0" : "") + std::to_string(row.flag));
    head.setHeadSprite(row.player.iconID, row.player.avatar);
    // Copies the ids, as the row passed in may be gone by the time of the tap.
    head.setHandle([uid = row.player.uid, kid = row.player.kid] { VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{uid, kid}); });
}

commonRankingSingle::commonRankingSingle(engine::Body body) : baseView(furnished(std::move(body), "commonRankingSingle")) {}

void commonRankingSingle::initData(const RankingRow& row) {
    showRankMark(badge_, rank_, row.hasPoints ? row.rank : 0);
    // Without the check for 0, a row of rank 0 would be marked as one's own when selfRank is 0
    // too.
    plate_.setFrame(row.selfRank > 0 && row.rank == row.selfRank ? "row_own" : "row");
    showBearer(row, head_, flag_);
    name_.setText(row.lineOneName);
    score_.setText(row.score);
}

void commonRankingSingle::refreshAction(int index) {
    // The node must stand at its final x by now, since that is read as the goal of the slide. Row
    // 0 takes 0.05 seconds, row 3 takes 0.2.
    const float place = node().position().x, outside = place - engine::screenSize().w;
    const auto slideTo = [this](float x) { node().setPosition({x, node().position().y}); };
    slideTo(outside);
    node().run(engine::tween(0.05f * float(index + 1), outside, place, slideTo).ease(engine::Ease::SineOut));
}

commonTopThreeRankNode::commonTopThreeRankNode(engine::Body body) : baseView(furnished(std::move(body), "commonTopThreeRankNode")) {
    initData({});
}

void commonTopThreeRankNode::initData(const std::vector<RankingRow>& rows) {
    for (int rank = 1; rank <= RANK_TOP_SPECIAL; ++rank) {
        // Looks by rank, so the rows may come in any order; of two with the same rank the first is
        // shown.
        const auto row = std::ranges::find(rows, rank, &RankingRow::rank);
        engine::Node& place = engine::part(node(), "Node_rank_" + std::to_string(rank));
        engine::Node& holder = engine::part(place, "Node_holder");
        holder.setVisible(row != rows.end());
        if (row == rows.end()) continue;
        showBearer(*row, engine::part(holder, "CCS_commonHead_head").attach<commonHead>(),
                   engine::part<engine::Image>(holder, "Image_flag"));
        engine::part<engine::Text>(holder, "Text_name").setText(row->lineOneName);
        engine::part<engine::Text>(holder, "Text_score").setText(row->score);
    }
}

/// The third rises first, the best one last.
void commonTopThreeRankNode::runTopAction() {
    for (int rank = 1; rank <= RANK_TOP_SPECIAL; ++rank) {
        engine::Node& place = engine::part(node(), "Node_rank_" + std::to_string(rank));
        // Scaled to nothing at once, so that it is unseen during its delay. With three places the
        // third waits 0 seconds, the second 0.15 and the first 0.3.
        place.setScale(0);
        place.run(engine::sequence(
            {engine::delay(0.15f * float(RANK_TOP_SPECIAL - rank)), engine::scaleTo(0.3f, {1, 1}).ease(engine::Ease::BackOut)}));
    }
}

void commonTopThreeRankNode::setScoreTitle(std::string_view key) { child<engine::Text>("Text_title").setText(i18n(key)); }
