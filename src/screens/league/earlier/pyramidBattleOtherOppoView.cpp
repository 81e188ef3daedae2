#include "screens/league/earlier/pyramidBattleOtherOppoView.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/league/earlier/leagueFigures.h"
#include "state/alliance/allianceDesRead.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/ctGridScroll.h"

REGISTER_VIEW(pyramidBattleOtherOppoView)

using engine::Node;

static constexpr const char* matchCardTag = "PyramidBattleOtherOppoView";

static void showSideOfMatch(basePanel& screen, Node& row, const std::string& side, const LeagueAlliance& alliance) {
    const std::pair<const char*, std::string> lines[] = {
        {"Rank", i18n("common_text_3409", {{"rank", leagueFigures::place(alliance.rank, "common_text_480")}})},
        {"Gailv", i18n("common_text_3340", {{"gailv", leagueFigures::percent(alliance.winrate)}})},
        {"Int", i18n("common_text_3339", {{"point", alliance.honor}})},
        {"Alliance", i18n("common_text_925", {{"conten", leagueFigures::nameOf(alliance)}})},
        {"King", leagueFigures::homeOf(alliance)}};
    for (const auto& [name, line] : lines) engine::part<engine::Text>(row, "Text_" + side + name).setText(line);
    auto& flag = engine::part<engine::Image>(row, "Image_" + side + "Flag");
    flag.setFrame(allianceDesRead::getFlagIcon(alliance.flag));
    engine::onTap(flag, [&screen, aid = alliance.aid](engine::Touch&) {
        VeskDPlaySound();
        askForAllianceCard(screen, aid, matchCardTag);
    });
    engine::setTouch(flag, engine::Touch::Pass);
}

pyramidBattleOtherOppoView::pyramidBattleOtherOppoView()
    : basePanel("pyramidBattleOtherOppoView"), list_(child("Top_Size_ScrollView_content").attach<ctGridScroll>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_oppos").setTitle(i18n("common_text_3316"));
    model_.setVisible(false);
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetMatchTotalInfoReq(); });
}

void pyramidBattleOtherOppoView::onMessageListener() {
    openAllianceCardsAskedFor(*this, matchCardTag);
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OTHEROPPOINFOBACK>(this, [this](auto& answer) { initView(answer.info); });
}

void pyramidBattleOtherOppoView::initView(const std::vector<Match>& matches) {
    list_.init<Match>(
        matches, model_,
        [this](Node& row, const Match& match) {
            showSideOfMatch(*this, row, "left", match[0]);
            showSideOfMatch(*this, row, "right", match[1]);
        },
        model_.size());
    list_.begin2Run();
}
