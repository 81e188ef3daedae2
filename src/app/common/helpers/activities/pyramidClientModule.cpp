#include "app/common/helpers/activities/pyramidClientModule.h"

#include "app/common/helpers/activities/activityScreens.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/playerFacts.h"
#include "app/common/text/i18n.h"
#include "app/constdef/activityDef.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/mapDef.h"
#include "app/constdef/pyramidWarDef.h"
#include "state/activities/activityAnswers.h"
#include "state/player/lordInfoCtrl.h"
#include "state/worldmap/worldMapDefine.h"

namespace pyramidClientModule {
namespace {
constexpr std::string_view hub = "pyramidBattleView";

/// Empty when he may.
std::string whyNotToThePyramid() {
    const int64_t ground =
        activityAnswers::of("lordInfoCtrl.getPlayerBattleGround").value_or(VeskDGetCtrl<lordInfoCtrl>().getPlayerBattleGround());
    if (ground == gPlayerBattleGround::PYRAMID) return i18n("common_text_3311");
    if (ground == gPlayerBattleGround::CONQUEST_WAR_ENEMY_KINGDOM) return i18n("common_text_3312");
    if (worldMapDefine::isInWar()) return i18n("common_text_3302");
    if (activityAnswers::number("pyramidWarCtrl.regularSeasonState") == gRegularSeasonState::NOT_OPEN) return i18n("devilvalley_text_08");
    if (activityAnswers::number("pyramidWarCtrl.pyramidWarOpenState") == gPyramidWarOpenState::NOT_OPEN) return i18n("common_text_2486");
    if (VeskDGetCastleLv() < CASTLE_LV15_LIMITED) return i18n("common_text_3868", {{"lv", CASTLE_LV15_LIMITED}});
    return "";
}

std::string_view leagueScreen() {
    using namespace gPinnacleSeasonState;
    constexpr std::string_view apply = "alliancePBLApplyView", draw = "alliancePBLDrawView", match = "alliancePBLMatchView";
    const int64_t season = activityAnswers::number("pyramidWarCtrl.pinnacleSeasonState");
    const int64_t legion =
        activityAnswers::of("pyramidWarCtrl.pinnacleSeasonAllianceState").value_or(gPinnacleSeasonAllianceState::NOT_APPLY);
    const bool signsUp = season == APPLY_ING_A || season == GROUP_LIST_WILL_SHOW || season == GROUP_LIST_WAITING ||
                         (season == WAIT_APPLY_NEXT && legion == gPinnacleSeasonAllianceState::PINNACLE_SIGN_UP);
    switch (activityAnswers::number("pyramidWarCtrl.curMatchType")) {
        case gPinnacleMatchType::GROUP_MATCH:
            return signsUp ? apply : draw;
        case gPinnacleMatchType::BREAKOUT_MATCH:
            return season == WAIT_LOT && legion == gPinnacleSeasonAllianceState::FINISH ? match : draw;
        case gPinnacleMatchType::CHAMPION_MATCH:
            return match;
        default:
            return apply;
    }
}
}  // namespace

void popSelectMenu(const std::function<void()>& fun) {
    if (const std::string obstacle = whyNotToThePyramid(); !obstacle.empty()) VeskDShowMsgTip(obstacle);
    else if (fun) fun();
    else checkAndShow(hub);
}

void popPBLView() { checkAndShow(leagueScreen()); }

void checkAndShow(std::string_view view) {
    if (VeskDSearchPanelFromManagerByName(view)) return;
    clientEventMgr::openScreenOf(view == hub ? gActivityCenterUIEnum::PYRAMID_BATTLE : gActivityCenterUIEnum::PYRAMID_BATTLE_PBL, view);
}
}  // namespace pyramidClientModule
