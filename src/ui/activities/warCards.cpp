// The cards of wars and leagues.
#include "base/constants/atlantisWarDef.h"
#include "base/constants/conquestWarDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/activityTimeRead.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "ui/activities/cardMakers.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/playerFacts.h"

namespace clientEventMgr {
namespace {
CardSource renamed(CardSource source, const std::string& name) {
    source.des = source.name = name;
    return source;
}

const CardBuilder kingdomBattle(ids::KINGDOM_BATTLE, [](int64_t eid) -> Card {
    if (VeskDGetCtrl<conquestWarCtrl>().getConquestWarState() == gConquestWarState::LOCK) return {};
    return cardOf(infoOf(eid), gActivityState::OPEN, showMsg(i18n("common_text_2184")));
});

const CardBuilder ruinsWar(ids::RUINS_WAR, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return {};
    CardSource source = infoOf(eid);
    const int64_t ends = serverTime() + timeLeftOf(eid).value_or(0), begins = ends - activityAnswers::number("remainsTeamCtrl.seasonTime");
    source.des = i18n("activity_text_seasonLasts", {{"begins", VeskDConvertTimeToYear(begins)}, {"ends", VeskDConvertTimeToYear(ends)}});
    const std::string title = i18n("activity_text_season", {{"season", activityAnswers::number("remainsTeamCtrl.season")}});
    return countingCard(source, gActivityState::OPEN, timeLeftOf(eid), showMsg(title));
});

const CardBuilder radianceWar(ids::RADIANCE_WAR_ACTIVITY, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return {};
    const bool isFought = activityAnswers::holds("radianceWarUtil.isWarFinish");
    return countingCard(infoOf(eid), isFought ? gActivityState::CALCULATE : gActivityState::OPEN,
                        activityAnswers::of("radianceWarUtil.getWarStatusTime"), showTime(isFought ? "common_text_3721" : endsIn));
});

// --- The pyramid

bool isPyramidOpenToHim() {
    return !VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration() && VeskDGetCastleLv() >= CASTLE_LV15_LIMITED &&
           VeskDGetCtrl<pyramidWarCtrl>().pyramidWarOpenState() == gPyramidWarOpenState::OPEN;
}

Card pyramidCard(const CardSource& source, const pyramidClientModule::Description& line) {
    constexpr int state = gActivityState::OPEN;
    if (line.key.empty()) return cardOf(source, state);
    if (line.additionalKey.empty() && !line.seconds) return cardOf(source, state, showMsg(i18n(line.key)));
    const auto timeFactory = [line](const std::string& time) {
        return line.additionalKey.empty() ? i18n(line.key, {{"time", time}})
                                          : i18n(line.key) + "\n" + i18n(line.additionalKey, {{"time", time}});
    };
    return countingCard(source, state, line.seconds, showTimeBy(timeFactory));
}

const CardBuilder pyramidBattle(ids::PYRAMID_BATTLE, [](int64_t eid) -> Card {
    if (!isPyramidOpenToHim()) return {};
    const int regular = VeskDGetCtrl<pyramidWarCtrl>().regularSeasonState();
    if (regular != gRegularSeasonState::NOT_OPEN && regular != gRegularSeasonState::FINISH)
        return pyramidCard(infoOf(eid), pyramidClientModule::getDesFromState());
    const int playoffs = VeskDGetCtrl<pyramidWarCtrl>().pinnacleSeasonState();
    if (playoffs == gPinnacleSeasonState::NOT_OPEN || playoffs == gPinnacleSeasonState::FINISH) return {};
    return pyramidCard(renamed(infoOf(eid), i18n("common_text_3301")), pyramidClientModule::getDesFromPostSeasonState());
});

const CardBuilder pyramidPlayoffs(ids::PYRAMID_BATTLE_PBL, [](int64_t eid) -> Card {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int state = league.pinnacleSeasonState();
    if (!isPyramidOpenToHim() || state == gPinnacleSeasonState::NOT_OPEN || state == gPinnacleSeasonState::NOT_OPEN_OLD) return {};
    if (state == gPinnacleSeasonState::WAIT_OPEN && !league.isPinnacleNear()) return {};
    const auto line = pyramidClientModule::getDesFromPostSeasonState();
    return pyramidCard(infoOf(eid), {.key = line.key, .seconds = line.seconds});
});

// --- The legends' wars

Card legendCard(const CardSource& source, int state, int64_t phase, std::optional<int64_t> seconds) {
    if (VeskDGetCastleLv() < CASTLE_LV15_LIMITED || !isOpenOrPrepare(state)) return {};
    if (state == gActivityState::PREPARE) return countingCard(source, state, seconds, showTime(beginsIn));
    Card card = countingCard(source, state, seconds, phase == ACTIVITY_STATE::ACTIVE ? showTime(endsIn) : EventLeftTime{});
    return phase == ACTIVITY_STATE::ACTIVE || phase == ACTIVITY_STATE::SETTLE ? card : std::nullopt;
}

const CardBuilder legendWars({ids::LEGEND_LORD, ids::KING_STAR_BATTLE}, [](int64_t eid) {
    const Activity war = shown().getParamByID(eid);
    const bool showsStars = eid == ids::KING_STAR_BATTLE && war.state == gActivityState::OPEN && war.curState == ACTIVITY_STATE::SETTLE;
    return legendCard(showsStars ? renamed(infoOf(eid), i18n("kingstarbattle_text_24")) : infoOf(eid), war.state, war.curState,
                      timeLeftOf(eid));
});

const CardBuilder hegemon(ids::LEGEND_HEGEMON, [](int64_t eid) {
    return legendCard(infoOf(eid), int(activityAnswers::number("hegemonCtrl.status")), activityAnswers::number("hegemonCtrl.curState"),
                      activityAnswers::of("hegemonCtrl.leftTime"));
});

// --- Atlantis and the nebula

EventLeftTime seasonLine(int64_t season, const std::string& next = i18n("atlantiswar_text_nextPhase")) {
    return showTimeBy([season, next](const std::string& time) {
        return i18n("atlantiswar_text_0035", {{"var", season}, {"next", next}, {"time", time}});
    });
}

std::optional<int64_t> secondsUntil(std::optional<int64_t> time) { return time ? std::optional(*time - serverTime()) : std::nullopt; }

const CardBuilder atlantisWar(ids::ATLANTIS_WAR_ACTIVITY, [](int64_t eid) -> Card {
    if (!judgeIsOpen(eid)) return {};
    const auto& war = VeskDGetCtrl<atlantisActivityCtrl>();
    const int season = war.getSeason();
    const CardSource source = infoOf(eid);
    const std::string name = i18n("activity_text_seasonName", {{"season", season}, {"name", source.name}});
    const int state = war.getActivityCurState();
    const bool isOver = state == ATLANTIS_WAR_STATE::FINISH, fights = state == ATLANTIS_WAR_STATE::BATTLE;
    const int64_t until = isOver || fights ? war.getNextEndTime() : war.getBattleBeginTime();
    const std::string next = isOver   ? i18n("atlantiswar_text_closing")
                             : fights ? i18n(war.isFoughtOut() ? "atlantiswar_text_results" : "atlantiswar_text_battleEnd")
                                      : i18n("atlantiswar_text_battle", {{"time", war.getBattleTimeStr()}});
    return countingCard(renamed(source, name), gActivityState::OPEN, until - serverTime(), seasonLine(season, next));
});

const CardBuilder nebulaWar(ids::NEBULA_REGION_ACTIVITY, [](int64_t eid) -> Card {
    const auto war = shown().getShowDataByID(eid);
    if (!war) return {};
    CardSource source = infoOf(eid);
    source.des = activityTimeRead::getActivityDesByID(eid);
    return countingCard(source, war->state, timeLeftOf(eid), seasonLine(war->round));
});

CardSource undescribed(CardSource source) {
    source.des.reset();
    return source;
}

const CardBuilder supremacyRoad(ids::SUPREMACY_ROAD_ACTIVITY, [](int64_t eid) -> Card {
    const int state = stateOf(eid);
    if (state == gActivityState::CLOSE) return {};
    return countingCard(undescribed(infoOf(eid)), state, activityAnswers::of("nebulaWarUtil.getSupremacyRoadRemainTime"),
                        showTime(judgeIsOnShow(state)));
});

const CardBuilder nebulaKing(ids::NEBULA_KING_ACTIVITY, [](int64_t eid) -> Card {
    const Activity data = shown().getActivityData(eid);
    if (!isOpenOrPrepare(data.state)) return {};
    const CardSource source = undescribed(infoOf(eid));
    if (data.state == gActivityState::PREPARE) return countingCard(source, data.state, timeLeftOf(eid), showTime(beginsIn));
    if (data.doStage >= std::ssize(data.stagetimes))
        return countingCard(source, gActivityState::CALCULATE, timeLeftOf(eid), showTime("Nebulaking_text_21"));
    const std::string stage = i18n("activity_text_stage", {{"stage", activityAnswers::number("nebulaKingCtrl.stage")}});
    const auto line = [stage](const std::string& time) { return i18n("Nebulaking_text_20", {{"name", stage}, {"time", time}}); };
    return countingCard(source, data.state, secondsUntil(activityAnswers::of("nebulaKingCtrl.getStageTime")), showTimeBy(line));
});
}  // namespace
}  // namespace clientEventMgr
