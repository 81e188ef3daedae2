/*
 * Shows the points of the battle in three lists behind tabs, one visible at a time. A tab click
 * runs choose, which stores rankType_, swaps the lists and asks the chosen one for data. From then
 * on rankType_ decides which list new points renew and which rules explain shows. When opened from
 * outside the battlefield, the panel sets the lists up with -1 as the kingdom and also follows
 * changes of the war data with its countdown.
 */
#include "screens/seasonalBattle/points/atlantisBattlePointRank.h"

#include "base/calendar.h"
#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/seasonalBattle/points/atlantisPointHelpView.h"
#include "screens/seasonalBattle/points/battlePointLists.h"
#include "screens/seasonalWar/roundKingdoms.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(atlantisBattlePointRank)

atlantisBattlePointRank::atlantisBattlePointRank()
    : basePanel("atlantisBattlePointRank"),
      curState_(VeskDGetCtrl<atlantisActivityCtrl>().getActivityCurState()),
      time_(VeskDCreateTimerLabel(child<engine::Text>("Text_remainTime"))) {
    isHidePrePanel = false;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("atlantiswar_text_0127"));
    onPress(child<engine::Button>("Button_Question"), [this] { explain(); });
    for (const char* film : {"zhandoujifen11", "zhandoujifen22", "zhandoujifen33"}) {
        auto& movie = child<engine::Movie>(film);
        movie.setBlend(engine::Blend::Additive);
        showMovie(movie, true);
    }
}

void atlantisBattlePointRank::open(const engine::Value& record) {
    // A missing flag means inside the battlefield; the lists then get no kingdom id from here.
    inOutWar_ = record.value("inOutWar", false);
    if (inOutWar_) {
        constexpr int64_t ofAllKingdoms = -1;
        kingdoms_.initWithKid(ofAllKingdoms);
        players_.initWithKid(ofAllKingdoms);
        titles_.initWithKid(ofAllKingdoms);
    }
}

void atlantisBattlePointRank::onEnterPanel() {
    auto& tabs = widget<commonTabBtnEX>("CCS_commonTabBtnEX");
    tabs.setContentSize({600, 50});
    tabs.setChoosePng("btn_shmc_01_highlight.png");
    tabs.setUnChoosePng("bg_transparent.png");
    tabs.hideLineAndBg();
    const auto chosen = [this](int tab, const std::string&) { choose(tab); };
    tabs.initView({.defaultClick = Kingdoms,
                   .tabsetArray = {{i18n("common_text_479"), Kingdoms, chosen, 24},
                                   {i18n("pyramid_btn_35"), Players, chosen, 24},
                                   {i18n("lord_title_01"), Titles, chosen, 24}}});
    showTime();
}

void atlantisBattlePointRank::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) {
        if (answer.key != SeasonAnswer::reqStateDataRsp) return;
        // The exchange stores the new state and yields the old one, so the panel closes when
        // PREPARE begins but stays if it was opened during PREPARE.
        const int before = std::exchange(curState_, VeskDGetCtrl<atlantisActivityCtrl>().getActivityCurState());
        if (curState_ == ATLANTIS_WAR_STATE::PREPARE && before != curState_) closePanel();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_POINTS>(this, [this](auto&) {
        // The two hidden lists are left alone, since choose asks for their data when their tab is
        // clicked.
        if (rankType_ == Kingdoms) kingdoms_.renew();
        else (rankType_ == Players ? players_ : titles_).renew();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH_WARDATA>(this, [this](auto&) {
        if (inOutWar_) showTime();
    });
}

/// Whoever turns to a list gets it anew.
void atlantisBattlePointRank::choose(int tab) {
    constexpr float apart = 200;
    rankType_ = tab;
    kingdoms_.node().setVisible(tab == Kingdoms);
    players_.node().setVisible(tab == Players);
    titles_.node().setVisible(tab == Titles);
    // Players - tab gives 1, 0 and -1 for the three tabs, so the glow is meant for 200, 0 or -200
    // before VeskDFSign is applied.
    glow_.setPosition({VeskDFSign(apart * float(Players - tab)), glow_.position().y});
    if (tab == Kingdoms) kingdoms_.requestMore();
    else if (tab == Players) players_.requestMore(true);
    else titles_.requestMore(true);
}

/// The points can be read until the next pairing, when there is no end to wait for.
void atlantisBattlePointRank::showTime() {
    const auto war = VeskDGetCtrl<atlantisWarCtrl>().getWarData();
    // Missing war data counts as no time left. An end at 5000 and a system time of 4400 leave 600.
    const int64_t left = war ? war->warEndTime - serviceFunctions::systemTime() : 0;
    // This can run again during a countdown, so the old one is removed before the text is set.
    // With nothing left, the fixed text stays and no countdown starts.
    time_.removeTime();
    time_.setString(i18n("Anchor_text_21"));
    child("Text_TimeTitle").setVisible(left > 0);
    if (left > 0) time_.beginTime(double(left));
    // Centred last, since the title shown or hidden above changes what the row holds.
    VeskDToCenter(timeRow_, 10, VeskDFIsRA());
}

void atlantisBattlePointRank::explain() const {
    // The titles have a rule panel of their own, opened at the title type now chosen in the list.
    // The other two lists share one help view and differ in its texts.
    if (rankType_ == Titles) {
        VeskDOpenPanel("atlantisTitleRuleView", {{"index", titles_.getCurTitleType()}});
        return;
    }
    const bool ofKingdoms = rankType_ == Kingdoms;
    const auto rules = engine::create<atlantisPointHelpView>();
    rules->initData({.detailStr = i18n(ofKingdoms ? "atlantiswar_text_0128" : "atlantiswar_text_0131"),
                     .title = i18n(ofKingdoms ? "atlantiswar_text_0247" : "atlantiswar_text_0246"),
                     .rankType = rankType_});
    rules->show();
    rules->closeWithAsker();
}
