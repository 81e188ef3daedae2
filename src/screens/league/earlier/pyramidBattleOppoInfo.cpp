#include "screens/league/earlier/pyramidBattleOppoInfo.h"

#include "base/text/i18n.h"
#include "screens/league/earlier/leagueFigures.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/nodes/ornaments.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(pyramidBattleOppoInfo)

using engine::Text;

pyramidBattleOppoInfo::pyramidBattleOppoInfo() : touchBaseView("pyramidBattleOppoInfo") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3319"));
    auto& matches = child<engine::Button>("Button_otherOppo");
    matches.setTitle(i18n("common_text_3316"));
    VeskDAutoSizeButtonText(matches);
    onPress(matches, [] { VeskDOpenPanel("pyramidBattleOtherOppoView"); });
    child("Text_noTip").setVisible(false);
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetMatchAllianceInfoReq(); });
}

void pyramidBattleOppoInfo::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK>(this, [this](auto& answer) {
        child("Node_info").setVisible(answer.alliance.has_value());
        child("Text_noTip").setVisible(!answer.alliance);
        child<Text>("Text_noTip").setText(i18n("common_text_2185"));
        if (answer.alliance) initView(*answer.alliance);
    });
}

void pyramidBattleOppoInfo::initView(const LeagueAlliance& foe) {
    const std::string members = i18n("common_text_155", {{"member", foe.curmem}, {"total", foe.limitCount}});
    const std::pair<const char*, std::string> lines[] = {
        {"Text_name", leagueFigures::nameOf(foe)},
        {"Text_king", leagueFigures::homeOf(foe)},
        {"Text_alliance", i18n("common_text_926", {{"name", foe.leadername}})},
        {"Text_force", i18n("common_text_555", {{"count", foe.apower}})},
        {"Text_army", i18n("chat_text_14", {{"num", members}})},
        {"Text_rank", i18n("common_text_3042", {{"rank", leagueFigures::place(foe.rank)}})},
        {"Text_rankIntegral", i18n("common_text_3339", {{"point", foe.honor}})},
        {"Text_victory", i18n("common_text_3340", {{"gailv", leagueFigures::percent(foe.winrate)}})}};
    for (const auto& [name, line] : lines) child<Text>(name).setText(line);
    engine::Node& holder = child("Node_flag");
    holder.removeChildren();
    holder.add(VeskDGetAllianceFlagByFid(foe.flag)).setScale(0.7f);
}
