#include "ui/activities/pyramidClientModule.h"

#include "base/calendar.h"
#include "base/constants/activityDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/activityScreens.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/playerFacts.h"

namespace pyramidClientModule {
namespace {
constexpr std::string_view hub = "pyramidBattleView";

/// Empty when he may.
std::string whyNotToThePyramid() {
    const int ground = VeskDGetCtrl<lordInfoCtrl>().getPlayerBattleGround();
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    if (ground == gPlayerBattleGround::PYRAMID) return i18n("common_text_3311");
    if (ground == gPlayerBattleGround::CONQUEST_WAR_ENEMY_KINGDOM) return i18n("common_text_3312");
    if (worldMapDefine::isInWar()) return i18n("common_text_3302");
    if (league.regularSeasonState() == gRegularSeasonState::NOT_OPEN) return i18n("devilvalley_text_08");
    if (league.pyramidWarOpenState() == gPyramidWarOpenState::NOT_OPEN) return i18n("common_text_2486");
    const int castle = clientEventMgr::castleNeededFor(gActivityCenterUIEnum::PYRAMID_BATTLE);
    return VeskDGetCastleLv() < castle ? i18n("common_text_3868", {{"lv", castle}}) : "";
}
}  // namespace

std::string_view leagueScreen() {
    using namespace gPinnacleSeasonState;
    constexpr std::string_view apply = "alliancePBLApplyView", draw = "alliancePBLDrawView", match = "alliancePBLMatchView";
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int season = league.pinnacleSeasonState();
    const auto own = league.getOwnLegion();
    const int legion = own ? own->pinnacleSeasonAllianceState : gPinnacleSeasonAllianceState::NOT_APPLY;
    const bool signsUp = season == APPLY_ING_A || season == GROUP_LIST_WILL_SHOW || season == GROUP_LIST_WAITING ||
                         (season == WAIT_APPLY_NEXT && legion == gPinnacleSeasonAllianceState::PINNACLE_SIGN_UP);
    switch (league.curMatchType()) {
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

void popSelectMenu(const std::function<void()>& fun) {
    if (const std::string obstacle = whyNotToThePyramid(); !obstacle.empty()) VeskDShowMsgTip(obstacle);
    else if (fun) fun();
    else checkAndShow(hub);
}

void popPBLView() { checkAndShow(leagueScreen()); }

ShowState getShowState() {
    using namespace gRegularSeasonAllianceState;
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int season = league.regularSeasonState(), own = league.regularSeasonAllianceState();
    const auto battle = league.getAllianceLeftTime();
    auto left = league.getLeftTime(season);
    if (league.pyramidWarOpenState() == gPyramidWarOpenState::NOT_OPEN) return {1};
    if (season == gRegularSeasonState::NOT_OPEN) return {0, left};
    if (season == gRegularSeasonState::FINISH) return {10};
    if (own == PREPARE) return {7, battle};
    if (own == RUNNING) return {8, battle};
    if (own == APPLY_ED && season == gRegularSeasonState::APPLY_ING) return {4, left};
    if (own == APPLY_ED) return {7, battle.value_or(0) + PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME};
    if (league.isLastRound(season)) left.reset();
    if (own == NOT_MATCH) return {6, left};
    if (own == gRegularSeasonAllianceState::FINISH) return {9, left};
    if (season == gRegularSeasonState::WAIT_APPLY_NEXT) return {5, left};
    return {VeskDGetCtrl<allianceMgr>().hasJoinAlliance() ? 3 : 2, left};
}

PostSeasonShowState getPostSeasonShowState() {
    using namespace gPinnacleSeasonState;
    constexpr int semifinals = 4;
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int state = league.playoffsState();
    const auto answer = [&](int shown) { return PostSeasonShowState{shown, league.getLeftTime(state), league.postSeasonAllianceState()}; };
    if (state == 0) return {1};
    if (state == WAIT_OPEN) return answer(2);
    if (state == FINISH) return answer(6);
    return answer(std::max(league.pinnacleRound(), semifinals - 1));
}

void checkAndShow(std::string_view view) {
    if (VeskDSearchPanelFromManagerByName(view)) return;
    clientEventMgr::openScreenOf(view == hub ? gActivityCenterUIEnum::PYRAMID_BATTLE : gActivityCenterUIEnum::PYRAMID_BATTLE_PBL, view);
}
}  // namespace pyramidClientModule
