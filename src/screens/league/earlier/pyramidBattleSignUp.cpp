#include "screens/league/earlier/pyramidBattleSignUp.h"

#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(pyramidBattleSignUp)

static pyramidWarCtrl& leagueToJoin() { return VeskDGetCtrl<pyramidWarCtrl>(); }

pyramidBattleSignUp::pyramidBattleSignUp() : seasonSignUp("pyramidBattleSignUp") {
    child<engine::Text>("Text_tip").setText(i18n("common_text_3325"));
    signUp_.setTitle(i18n("common_text_3315"));
    onPress(signUp_, [this] { signUp(); });
    signsUpWhile([] { return leagueToJoin().regularSeasonState() == gRegularSeasonState::APPLY_ING; });
    req4Info();
}

void pyramidBattleSignUp::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_APPLYTIMEBACK>(this, [this](auto& answer) { showCounts(answer.info.retdata); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPSUCCESS>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        succeed();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPFAIL>(this, [this](auto&) { req4Info(); });
}

bool pyramidBattleSignUp::checkRight() {
    const auto& league = leagueToJoin();
    if (!maySignUpForSeason("common_text_3252", league.regularSeasonState() == gRegularSeasonState::APPLY_ING,
                            league.regularSeasonAllianceState() == gRegularSeasonAllianceState::APPLY_ED))
        return false;
    const bool canApply = league.isCanApplyByAid(VeskDGetCtrl<allianceMgr>().getOwnAid());
    if (canApply && league.isAllianceOldEnough()) return true;
    VeskDShowMsgTip(i18n(canApply ? "common_text_3253" : "common_text_3254"));
    return false;
}

void pyramidBattleSignUp::req4Info() {
    maxAlliance_ = leagueToJoin().getRegularSeasonApplyMaxAllianceNum();
    constexpr bool isFirst = false;  // the times stand there without it
    VeskDAskForPage(
        node(), [] { leagueToJoin().regularSeasonGetApplyInfoReq(); }, isFirst);
}

void pyramidBattleSignUp::showCounts(const std::map<int, int>& counts) {
    VeskDCloseLoading(&node());
    if (counts.empty()) return;
    for (const auto& row : rows_)
        if (const auto count = counts.find(row->returnIndexNum()); count != counts.end())
            row->setAllianceCount(count->second, maxAlliance_);
    jointNumBack_ = true;
}

void pyramidBattleSignUp::checkInTime() {
    const auto& league = leagueToJoin();
    const int state = league.regularSeasonState();
    showTimeLeft(state == gRegularSeasonState::APPLY_ING && league.regularSeasonAllianceState() == gRegularSeasonAllianceState::NOT_APPLY,
                 league.getLeftTime(state));
}

void pyramidBattleSignUp::choose(PyramidBattleSignUpSingle& chosen) {
    for (const auto& row : rows_) row->setValue(row.get() == &chosen);
    signUp_.setBright(true);
}

void pyramidBattleSignUp::signUp() {
    if (!jointNumBack_) return req4Info();  // the last answer was lost
    const auto* chosen = findIf(rows_, [](const auto& row) { return row->returnSelect(); });
    if (!chosen) return VeskDShowMsgTip(i18n("common_text_3330"));
    if ((*chosen)->getAllianceCount() >= maxAlliance_) return VeskDShowMsgTip(i18n("common_text_3256"));
    confirm([this, number = (*chosen)->returnIndexNum()] {
        if (!checkRight()) return checkInTime();  // signing up may be over by now
        VeskDShowLoading(&node());
        leagueToJoin().regularSeasonApplyReq(number);
    });
}
