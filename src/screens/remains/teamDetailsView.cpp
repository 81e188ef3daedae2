#include "base/lists.h"
#include "base/records/seasonalWar.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/textParser.h"
#include "state/remains/anchorCtrl.h"
#include "state/remains/remainsWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonRankingSingle.h"

/// One of the two teams that fight the watched battle, its best player first.
class teamDetailsView : public touchBaseView {
public:
    teamDetailsView() : touchBaseView("teamDetailsView"), mapId_(VeskDGetCtrl<anchorCtrl>().getWatchedMap()) {
        scaleActTarget = &child("Center_Node");
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("remains_text_team"));
        single_.setVisible(false);
        list_.setSingleCreate([this] { return shownCopy(single_); });
    }
    void open(const engine::Value& record) override { initAnchorView(record.value("teamId", int64_t{0})); }
    void initAnchorView(int64_t teamId) {
        for (const auto& [camp, team] : VeskDGetCtrl<remainsWarCtrl>().getRemainsWarCampData())
            if (team.teamId == teamId) camp_ = camp;
        if (!camp_) return showPlayers({});
        VeskDAskForPage(node(), [map = mapId_] { VeskDGetCtrl<anchorCtrl>().reqAnchorRwPlayerPointsList(map, true); });
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_TEAM_INFO_POINT_DATA>(this, [this](auto& answer) {
            if (answer.mapId == mapId_) showPlayers(valueIn(answer.playerPointsList, camp_));
        });
    }

private:
    void showPlayers(const std::vector<RemainsPlayer>& players) {
        std::vector<RankingRow> rows;
        for (const RemainsPlayer& player : players)
            rows.push_back({.rank = int(rows.size()) + 1,
                            .player = {.uid = player.uid, .iconID = player.headid, .avatar = player.avatar, .kid = player.fromKid},
                            .lineOneName = textParser::formatPlayerName(player.allianceAbb, player.nickName, player.fromKid),
                            .score = formatnumberthousands(player.point)});
        fitList(list_.node(), single_.size().h * float(rows.size()));
        list_.updateScrollView(single_.size(), std::move(rows), [](engine::Node& row, const RankingRow& player) {
            engine::part(row, "CCS_commonRankingSingle_row").attach<commonRankingSingle>().initData(player);
        });
    }

    int64_t mapId_;
    int camp_ = 0;  // 0: nobody watches such a team
    engine::Node& single_ = child("Node_single");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_team");
};

REGISTER_VIEW(teamDetailsView)
