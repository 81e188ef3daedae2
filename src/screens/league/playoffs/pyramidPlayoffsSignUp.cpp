/*
 * Collects the times at which an alliance can play its next match and sends them once the choice
 * is confirmed. Chosen rows gather in selectSingle_, which choose keeps within
 * POST_SEASON_APPLY_TIME_NUMBER, and signUp turns them into numbers. Whether times are wanted is
 * asked of pyramidWarCtrl at each call, so no copy of the season's state is kept here.
 */
#include "screens/league/playoffs/pyramidPlayoffsSignUp.h"

#include "base/constants/allianceDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "state/alliance/memberMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(pyramidPlayoffsSignUp)

static bool playoffsTakeTimes() { return VeskDGetCtrl<pyramidWarCtrl>().playoffsState() == gPinnacleSeasonState::APPLY_ING_A; }
static bool lacksTimes() {
    return playoffsTakeTimes() && VeskDGetCtrl<pyramidWarCtrl>().postSeasonAllianceState() == gPinnacleSeasonAllianceState::NOT_APPLY;
}

pyramidPlayoffsSignUp::pyramidPlayoffsSignUp() : seasonSignUp("pyramidPlayoffsSignUp") {
    child<engine::Text>("Text_tip").setText(i18n("common_text_4006", {{"count", POST_SEASON_APPLY_TIME_NUMBER}}));
    signUp_.setTitle(i18n("common_text_204"));
    for (const auto& row : rows_) row->hideAllianceCount();
    onPress(signUp_, [this] { signUp(); });
    signsUpWhile(lacksTimes);
}

void pyramidPlayoffsSignUp::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPSUCCESS>(this, [this](auto&) { succeed(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPFAIL>(this, [this](auto&) { checkInTime(); });
}

bool pyramidPlayoffsSignUp::checkRight() {
    return maySignUpForSeason("common_text_4003", playoffsTakeTimes(),
                              VeskDGetCtrl<pyramidWarCtrl>().postSeasonAllianceState() == gPinnacleSeasonAllianceState::APPLY_ED);
}

bool pyramidPlayoffsSignUp::isAwaited() { return lacksTimes() && VeskDGetCtrl<memberMgr>().getOwnRank() >= gAllianceRank::R4; }

void pyramidPlayoffsSignUp::checkInTime() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    showTimeLeft(lacksTimes(), league.getLeftTime(league.playoffsState()));
}

/// A fourth one takes the place of the oldest.
void pyramidPlayoffsSignUp::choose(PyramidBattleSignUpSingle& row) {
    // Choosing a row twice undoes it. The test needs the mark as it was before, so the mark is
    // flipped after the list has been changed.
    if (row.returnSelect()) {
        std::erase(selectSingle_, &row);
    } else {
        if (selectSingle_.size() == POST_SEASON_APPLY_TIME_NUMBER) {
            // With room for three, the choices 1, 2, 3 lie as 3, 2, 1. Choosing 4 unmarks 1 and
            // leaves 4, 3, 2.
            selectSingle_.back()->setValue(false);
            selectSingle_.pop_back();
        }
        selectSingle_.insert(selectSingle_.begin(), &row);
    }
    row.setValue(!row.returnSelect());
    signUp_.setBright(selectSingle_.size() == POST_SEASON_APPLY_TIME_NUMBER);
}

void pyramidPlayoffsSignUp::signUp() {
    // Too few times end here with a tip that names the number needed.
    if (selectSingle_.size() != POST_SEASON_APPLY_TIME_NUMBER)
        return VeskDShowMsgTip(i18n("common_text_4004", {{"count", POST_SEASON_APPLY_TIME_NUMBER}}));
    std::vector<int> numbers;
    for (const auto* row : selectSingle_) numbers.push_back(row->returnIndexNum());
    confirm([this, numbers] {
        // The right is asked for again, because the state may have changed before the confirmation
        // came.
        if (checkRight()) VeskDGetCtrl<pyramidWarCtrl>().postSeasonApplyReq(numbers);
    });
}
