#include "base/constants/errDef.h"
#include "base/records/alliance.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/earlier/leagueFigures.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/basePanel.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/ctGridScroll.h"

using engine::part;
using engine::Text;

/// Who won the playoffs of each season, the newest first.
class pyramidBattleHistoryHonour : public basePanel {
public:
    pyramidBattleHistoryHonour();
    void onMessageListener() override;

private:
    struct Row {
        SeasonHonour honour;
        bool isFirst = false;
    };
    void initData(std::vector<SeasonHonour> honours);
    void fillRow(engine::Node& cell, const Row& row);

    bool firstInit_ = false;
    engine::Node& template_ = child("Panel_touch");
    ctGridScroll& list_ = child("Top_Size_ScrollView_main").attach<ctGridScroll>();
};
REGISTER_VIEW(pyramidBattleHistoryHonour)

static constexpr const char* askedByHistory = "PyramidBattleHistoryHonour";

pyramidBattleHistoryHonour::pyramidBattleHistoryHonour() : basePanel("pyramidBattleHistoryHonour") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidHonourHistory").setTitle(i18n("pyramid_btn_01"));
    template_.setVisible(false);
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().getHonourHistoryList(); });
}

void pyramidBattleHistoryHonour::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDPOSTSEASON_HONOURHISTORY>(this, [this](auto& answer) { initData(answer.redata); });
    openAllianceCardsAskedFor(*this, askedByHistory);
    VeskDAddMessage<MESSAGE_ALLIANCE_REQ_INFO_FAIL_BACK>(this, [](auto& answer) {
        // That an alliance is gone is told as every refusal is.
        const bool isKnown = answer.err == gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
        if (answer.clientData.from == askedByHistory && !isKnown) VeskDShowMsgTip("unknow err");
    });
}

void pyramidBattleHistoryHonour::initData(std::vector<SeasonHonour> honours) {
    constexpr engine::Size cell{640, 125};
    std::ranges::stable_sort(honours, std::greater{}, &SeasonHonour::season);
    std::vector<Row> rows;
    for (SeasonHonour& honour : honours) rows.push_back({std::move(honour), rows.empty()});
    if (firstInit_) return list_.setNewTable(std::move(rows));
    firstInit_ = true;
    list_.init<Row>(
        std::move(rows), template_, [this](engine::Node& place, const Row& row) { fillRow(place, row); }, cell);
    list_.begin2Run();
}

void pyramidBattleHistoryHonour::fillRow(engine::Node& cell, const Row& row) {
    constexpr float seasonWidth = 100;
    const LeagueAlliance& alliance = row.honour.aInfo;
    part<Text>(cell, "Text_name").setText(leagueFigures::nameOf(alliance));
    part<Text>(cell, "Text_alliance").setText(i18n("common_text_170", {{"name", alliance.leadername}}));
    part<Text>(cell, "Text_server").setText(VeskDGetKingdomName(alliance.kid));
    part<Text>(cell, "Text_time").setText(VeskDConvertTimeToYear(row.honour.time));
    const std::string season = i18n("pyramid_title_02", {{"num", row.honour.season}});
    auto& index = part<Text>(cell, "Text_index");
    index.setText(row.isFirst ? "(" + i18n("common_text_4345") + ")\n" + season : season);
    VeskDGetAutoHeightLabel(index, seasonWidth);
    allianceDesRead::getFlagWithParticle(alliance.flag, part(cell, "Node_flag"));
    part<engine::Image>(cell, "Image_curBg").setFrame(row.isFirst ? "frame_alliance_pank_06.png" : "frame_alliance_pank_04.png");
    engine::onTap(cell, [this, aid = alliance.aid](engine::Touch&) {
        VeskDPlaySound();
        askForAllianceCard(*this, aid, askedByHistory);
    });
}
