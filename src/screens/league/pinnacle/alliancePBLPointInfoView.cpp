#include "screens/league/pinnacle/alliancePBLPointInfoView.h"

#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(alliancePBLPointInfoView)

using engine::Text;

alliancePBLPointInfoView::alliancePBLPointInfoView() : touchBaseView("alliancePBLPointInfoView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("pyramid_title_06"));
    child<Text>("Text_rule").setText(i18n("pyramid_text_36"));
    child<Text>("Text_des").setText(i18n("pyramid_text_114"));
    initView();
}

void alliancePBLPointInfoView::initView() {
    struct Row {
        const char* group;
        int victory, defeat;
    };
    constexpr Row rows[] = {{"pyramid_btn_12", 4, 2}, {"pyramid_btn_13", 2, 1}, {"pyramid_btn_14", 2, 1}, {"pyramid_btn_15", 1, 0}};
    for (size_t i = 0; i < std::size(rows); ++i) {
        const std::string place = std::to_string(i + 1);
        child<Text>("Text_group_" + place).setText(i18n(rows[i].group));
        child<Text>("Text_win_" + place).setText(i18n("pyramid_text_37", {{"num", rows[i].victory}}));
        child<Text>("Text_lose_" + place).setText(i18n("pyramid_text_38", {{"num", rows[i].defeat}}));
    }

    const auto legion = VeskDGetCtrl<pyramidWarCtrl>().getOwnPBLLegion();
    std::string own;
    if (legion && legion->pinnacleCompetitionGroup > 0) own = pyramidWarltCtrl::getGroupName(legion->pinnacleCompetitionGroup);
    else if (legion && legion->pinnacleArea > 0) own = pyramidWarltCtrl::getGroupName(legion->pinnacleBreakoutGroup);
    child<Text>("Text_own").setText(own.empty() ? own : i18n("pyramid_text_39") + own);
}
