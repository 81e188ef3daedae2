/*
 * Shows the ranking of the hunt: the panel asks the controller for it on opening, and the answer
 * comes as a message that fills the list and the player's own row below. A tap on a row asks for
 * that player's profile in the same way and opens it when it arrives. The base class does all
 * this, and the rank list adds its title and column heads.
 */
#include "screens/alliance/hunt/allianceHuntRank.h"

#include "base/constants/wholeDefineHunt.h"
#include "base/records/allianceEvents.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "screens/alliance/hunt/nodeBg.h"
#include "screens/player/lordView.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceHuntRank)

huntRanking::huntRanking(const char* layout, int nodeType) : basePanel(layout), nodeType_(nodeType) {
    isHideCurrentSceneView = true;
    // This is the model that showRanking clones for the rows; the clones are made visible, the
    // model stays hidden.
    template_.setVisible(false);
    VeskDAskForPage(node(), [] { VeskDGetCtrl<allianceHuntCtrl>().reqQueryRank(); });
}

void huntRanking::fitToScreen() {
    engine::Node& ground = widget<nodeBg>("CCS_nodeBg_node").node();
    ground.setPosition({ground.position().x, VeskDGetDeltaFitHeight()});
}

void huntRanking::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_RANK_DATA_SUCCESS>(this, [this](auto&) { showRanking(); });
    VeskDAddMessage<MESSAGE_LORDINFO_BY_UID>(this, [this](auto& answer) {
        // Comes before the checks, so that an answer without a lord also ends the waiting.
        VeskDCloseLoading(&node());
        // Another view may have asked for this profile, so the answer must carry the name that
        // showProfile sent along.
        if (!answer.lord || answer.clientData.targetName != className()) return;
        const auto profile = engine::create<lordView>();
        profile->initData(*answer.lord);
        profile->show();
    });
}

void huntRanking::showRanking() {
    const HuntRanking ranking = VeskDGetCtrl<allianceHuntCtrl>().getRankData();
    std::vector<HuntRankRow> rows;
    for (const HuntRival& rival : ranking.rankInfo) rows.push_back({nodeType_, rival});
    // myRank counts from 1: rank 3 takes rows[2], while 0 or a rank beyond the rows leaves the
    // bottom row without an entry.
    const bool isRanked = ranking.myRank > 0 && size_t(ranking.myRank) <= rows.size();
    widget<nodeRankBottom>("CCS_nodeRankBottom_node").init(isRanked ? std::optional(rows[size_t(ranking.myRank) - 1]) : std::nullopt);

    auto& list = child("Size_ScrollView_pm").attach<commonAutoScrollList>();
    list.setSingleCreate([this] {
        const auto row = template_.clone();
        row->setVisible(true);
        auto& item = row->attach<nodeRankItem>();
        // The tapped row is passed in rather than captured, so this one handler fits whatever
        // initData puts into the cell.
        item.setHandle([this](const HuntRankRow& tapped) { showProfile(tapped); });
        prepareRow(item);
        return row;
    });
    list.updateScrollView({640, 120}, rows, [](engine::Node& cell, const HuntRankRow& row) { cell.attach<nodeRankItem>().initData(row); });
}

void huntRanking::showProfile(const HuntRankRow& row) {
    const PlayerCard& player = row.rankData.uinfo;
    // Without a uid there is no profile to ask for, so the tap does nothing.
    if (!player.uid) return;
    VeskDShowLoading(&node());
    VeskDGetCtrl<lordInfoCtrl>().getLordInfoByUid(player.uid, player.sourceKid, {.targetName = std::string(className())});
}

allianceHuntRank::allianceHuntRank() : huntRanking("allianceHuntRank", HUNTING_RANK_NODE_TYPE::RANK) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("common_text_851"));
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setEmblem("btn_alliance_hunt");
    struct Head {
        const char *name, *text;
        float width;
    };
    // Each head gets a fixed box, since the length of its text changes with the language.
    for (const Head& head : {Head{"text_reward", "common_text_2194", 130},
                             {"text_score", "alliance_hunt_text_24", 150},
                             {"text_rank", "common_text_2193", 130},
                             {"text_name", "common_text_264", 100}}) {
        auto& text = child<engine::Text>(head.name);
        text.setText(i18n(head.text));
        VeskDSetTextWidthHeight(text, {head.width, 40});
    }
    child<engine::Text>("Top_text_des").setText(i18n("alliance_hunt_text_18"));
}
