#include "screens/league/pinnacle/alliancePBLMarkView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(alliancePBLMarkView)

using engine::Text;

alliancePBLMarkView::alliancePBLMarkView() : touchBaseView("alliancePBLMarkView") {
    child<engine::Button>("Button_close").setTitle(i18n("common_text_204"));
    bindBtnClose();
    initData();
}

void alliancePBLMarkView::initData() {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_3333"));
    const auto mark = VeskDGetCtrl<pyramidWarCtrl>().getOwnMark();
    if (!mark) return;
    const bool isPinnacle = mark->battleSeasonType == gSeasonType::PINNACLE_SEASON;
    allianceDesRead::getFlagWithParticle(mark->flag, child("Node_flag"));
    frame.setTitleName(i18n(isPinnacle ? "peakRace_text_101" : "regularSeason_text_101"));
    child<Text>("Text_des_1").setText(i18n(isPinnacle ? "pyramid_text_69" : "regularSeason_text_102"));
    child<Text>("Text_des_2").setText(i18n(isPinnacle ? "pyramid_text_74" : "regularSeason_text_103"));

    const bool isInFinals = mark->pinnacleCompetitionGroup > 0;
    const int place = isInFinals ? mark->pinnacleCompetitionGroup : mark->pinnacleArea;
    const int group = isInFinals ? mark->pinnacleCompetitionGroup : mark->pinnacleBreakoutGroup;
    Text& where = child<Text>("Text_group");
    where.setVisible(isPinnacle && place > 0);
    where.setText(i18n("pyramid_text_70", {{"num", place}, {"name", pyramidWarltCtrl::getGroupName(group)}}));

    child<Text>("Text_name").setText(leagueEntry::nameOfLegion(mark->abbr, mark->legionName));
}
