#include "screens/league/playoffs/playoffScreens.h"

#include "base/constants/pyramidWarDef.h"
#include "base/records/alliance.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "screens/league/leagueEntry.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/basePanel.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/widgets/controls/entryButton.h"
#include "ui/widgets/timerLabel.h"

static std::string_view pageOfNow() {
    constexpr std::string_view pages[] = {"pyramidPlayoffsStateView",      "pyramidPlayoffsStateView",      "pyramidPlayoffsView",
                                          "pyramidPlayoffsFinalMatchView", "pyramidPlayoffsFinalMatchView", "pyramidBattleHonourBoard"};
    return pages[pyramidClientModule::getPostSeasonShowState().state - 1];
}

void playoffScreens::open() { VeskDOpenPanel(pageOfNow()); }

void playoffScreens::follow(basePanel& page) {
    VeskdCreateTimer(page.id(), [&page, then = pageOfNow()](float) {
        if (pageOfNow() == then || VeskDCurrentTopPanelFromManager() != &page) return;
        page.closePanel();
        open();
    });
}

void playoffScreens::bindRules(engine::Button& button) { onPress(button, leagueEntry::showPlayoffRules); }

std::string playoffScreens::titleOfGroup(const std::string& letter) {
    return i18n("common_text_4016", {{"rank", i18n("pyramid_text_letter" + letter)}});
}

void playoffScreens::bindPrizes(engine::Button& button) {
    onPress(button, [] {
        const bool isPinnacle = VeskDGetCtrl<pyramidWarCtrl>().curSeasonType() == gSeasonType::PINNACLE_SEASON;
        VeskDOpenPanel(isPinnacle ? "alliancePBLPrizeView" : "pyramidPlayoffsPriceView");
    });
}

void playoffScreens::askForCard(std::string_view screen, int64_t kid, int64_t aid) {
    VeskDPlaySound();
    if (basePanel* waiting = VeskDSearchPanelFromManagerByName(screen)) VeskDShowLoading(&waiting->node());
    VeskDGetCtrl<allianceQuery>().reqAllianceInfo(kid, aid, {.from = std::string(screen)});
}

void playoffScreens::showCards(basePanel& screen) {
    VeskDAddMessage<MESSAGE_ALLIANCE_REQ_INFO_BACK>(&screen, [&screen](auto& answer) {
        VeskDCloseLoading(&screen.node());
        if (answer.clientData.from == screen.className() && answer.alliance)
            VeskDOpenPanel("allianceInfoView", {{"aid", answer.alliance->aid}});
    });
}

ownPlayoffMatch::ownPlayoffMatch(Parts parts, std::string_view screen)
    : parts_(parts), time_(VeskDCreateTimerLabel(parts.time)), next_(VeskDCreateTimerLabel(parts.next)) {
    constexpr engine::Size titleBox{180, 70};
    const std::pair<engine::Button*, std::string_view> titles[] = {
        {&parts_.selectTime, "common_text_4002"}, {&parts_.enter, "common_text_3318"}, {&parts_.manager, "common_text_3317"}};
    for (const auto& [button, title] : titles) {
        button->setTitle(i18n(title));
        VeskDAutoSizeButtonText(*button, titleBox);
    }
    leagueEntry::healByTap(parts_.time);
    onPress(parts_.selectTime, [] { VeskDOpenPanel("pyramidPlayoffsSignUp"); });
    onPress(parts_.manager, [] { VeskDOpenPanel("pyramidBattleManager"); });
    onPress(parts_.enter, [screen] {
        if (basePanel* panel = VeskDSearchPanelFromManagerByName(screen)) leagueEntry::enter(*panel);
    });
}

void ownPlayoffMatch::hide() {
    for (engine::Node* part :
         std::initializer_list<engine::Node*>{&parts_.selectTime, &parts_.enter, &parts_.manager, &parts_.time, &parts_.next})
        part->setVisible(false);
    time_.removeTime();
    next_.removeTime();
}

bool ownPlayoffMatch::showButtons() {
    using namespace gPinnacleSeasonAllianceState;
    const auto state = pyramidClientModule::getPostSeasonShowState().allianceState;
    if (!state) return false;
    const bool fights = *state == RUNNING, prepares = *state == PREPARE;
    parts_.selectTime.setVisible(*state == NOT_APPLY);
    parts_.manager.setVisible(*state == APPLY_ED || prepares || fights);
    parts_.enter.setVisible(prepares || fights);
    if (fights) showEntry(parts_.enter, "common_text_3318", VeskDGetCtrl<pyramidWarCtrl>().getReturnTime());
    else setUsable(parts_.enter, false);
    return parts_.selectTime.visible() || parts_.manager.visible();
}

bool ownPlayoffMatch::countDown() {
    const auto season = pyramidClientModule::getDesFromPostSeasonState();
    if (!season.seconds) return false;
    parts_.time.setVisible(true);
    time_.setTimeLast([key = season.additionalKey](const std::string& time, double) { return i18n(key, {{"time", time}}); });
    time_.beginTime(double(*season.seconds));
    return true;
}

void ownPlayoffMatch::countToMatch() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
    const bool isFought = league.postSeasonAllianceState() == gPinnacleSeasonAllianceState::RUNNING;
    const int64_t until = isFought ? league.getBattleEnd(own) : league.getBattleTime(own);
    if (!parts_.manager.visible() || until <= serverTime()) return;
    parts_.time.setVisible(true);
    time_.setTimeLast([key = isFought ? "common_text_3309" : "common_text_3308"](const std::string& time, double) {
        const engine::Markup left = i18n(key, {{"time", time}});
        return leagueEntry::hasWounded() ? left + "\n" + leagueEntry::woundedWarning() : left;
    });
    time_.beginTime(double(until - serverTime()));
}

bool ownPlayoffMatch::countToNextTimes() {
    constexpr int lastRound = 5;
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
    const int season = league.playoffsState();
    const bool goesOn = !league.findPostSeasonKnockoutGroup(own).empty() && !league.getPostSeasonAidIsKnockout(own);
    const bool hasFought =
        season == gPinnacleSeasonState::WAIT_MATCH_COMPETITION && league.postSeasonAllianceState() == gPinnacleSeasonAllianceState::FINISH;
    if (!goesOn || !hasFought || league.pinnacleRound() >= lastRound) return false;
    parts_.next.setVisible(true);
    next_.setTimeLast([](const std::string& time, double) { return i18n("pyramid_text_nextTimes", {{"time", time}}); });
    next_.beginTime(double(league.getLeftTime(season).value_or(0)));
    return true;
}
