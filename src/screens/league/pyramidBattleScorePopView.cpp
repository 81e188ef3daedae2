#include "screens/league/pyramidBattleScorePopView.h"

#include "base/constants/mapDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/league/leagueEntry.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/battlefield.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/nodeSets.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(pyramidBattleScorePopView)

using allianceWarltCtrl::PointSource;
using engine::part;
using engine::Text;

static std::string sourceText(const PointSource& source) {
    constexpr int64_t minute = 60;
    switch (source.targetType) {
        case gPyramidwarShopPointAddType::OCCUPY_BUILDING:
            return i18n(source.getPointDesc, {{"var1", numberText(double(source.getPoint[0]) / minute)},
                                              {"var2", i18n("buildDes_name_" + std::to_string(source.event))}});
        case gPyramidwarShopPointAddType::KILL_SOLDIER:
        case gPyramidwarShopPointAddType::SOLDIER_DIE:
            return i18n(source.getPointDesc, {{"var1", source.getPoint[0]}, {"var2", source.event}});
        default:
            return "";
    }
}

/// How a battle is won. The list below tells what it brings for the shop.
static std::string goalText() {
    using namespace gMapBattlefieldSiteTypeDef;
    return i18n("pyramid_text_goal", {{"great", pointsOfMinute(subMapObjTypeBigPyramid)},
                                      {"small", pointsOfMinute(subMapObjTypeSmallPyramid)},
                                      {"other", pointsOfMinute(0)},
                                      {"soldiers", soldiersForPoint}});
}

pyramidBattleScorePopView::pyramidBattleScorePopView() : touchBaseView("pyramidBattleScorePopView") {
    widget<commonPopBox>("CCS_commonPopBox_bg");
    template_.setVisible(false);
    child<Text>("Text_goal").setText(goalText());
    child<Text>("Text_event").setText(i18n("legendaryking_text_50"));
    child<Text>("Text_score").setText(i18n("common_text_3156"));
}

void pyramidBattleScorePopView::open(const engine::Value& record) {
    initData(record.value("seasonType", gSeasonType::REGULAR_SEASON));
    for (const auto& [field, text] : {std::pair("title", "Text_name"), {"goal", "Text_goal"}})
        if (const std::string key = record.value(field, ""); !key.empty()) child<Text>(text).setText(i18n(key));
}

void pyramidBattleScorePopView::initData(int seasonType) {
    if (seasonType == gSeasonType::NONE) return;
    const bool isRegular = seasonType == gSeasonType::REGULAR_SEASON;
    child<Text>("Text_name").setText(i18n(isRegular ? "allianceWar_regularSeason_getPoint_title" : "allianceWar_shopPoint_getPoint_title"));
    child<Text>("Text_ins").setText(leagueEntry::monthlyPoints(seasonType, "allianceWar_shopPoint_sources"));

    auto& list = child("ScrollView_1").attach<commonAutoScrollList>();
    list.setSingleCreate([this] { return shownCopy(template_); });
    list.updateScrollView(template_.size(), allianceWarltCtrl::getShopTaskInfo(seasonType),
                          [](engine::Node& row, const PointSource& source) {
                              part(row, "Image_24").setVisible(row.tag % 2 == 0);
                              part<Text>(row, "Text_event_name").setText(sourceText(source));
                              part<Text>(row, "Text_event_score").setText(formatnumberthousands(source.getPoint[1]));
                          });
}
