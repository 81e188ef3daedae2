/*
 * Takes the player through quitting or dismissing his alliance: first what forbids it, then a
 * question, then the request. For quitting, the question names one main loss and alsoLost adds a
 * line for each further one. A waiting or running treasure dig takes the place of the usual
 * question and is asked in a message box. The conditions for quitting are tested again after he
 * agrees, and the loading sign follows the request.
 */
#include "screens/alliance/management/leaving.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceManners.h"
#include "state/activities/activityShowCtrl.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/science/allianceScience.h"
#include "state/alliance/territory/allianceBuild.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"

namespace leaving {
namespace {
bool runs(int64_t activity) { return VeskDGetCtrl<activityShowCtrl>().isActivityOpen(activity); }

/// What he would lose of the alliance's treasure.
std::optional<std::string> treasureAtStake() {
    // Rewards that are ready come before digs still under way: with both, the text speaks of the
    // rewards. Empty means the treasure gives no reason to warn.
    const auto& treasure = VeskDGetCtrl<allianceTreasureCtrl>();
    if (treasure.getDigRewardCount() > 0 || treasure.getHelpRewardCount() > 0) return i18n("allitreas_text_39");
    if (treasure.isDigging() || treasure.isHelping()) return i18n("allitreas_text_24");
    return {};
}

std::string quitQuestion() {
    // The first match decides, so just one of these is named. With a yield in hand and
    // DEVIL_VALLEY_ACTIVITY open he reads of the yield, and the activity goes unmentioned.
    if (!VeskDGetCtrl<allianceBuild>().getRes().empty()) return i18n("alliance_stronghold_text_leave");
    if (runs(gActivityTimeActivityID::DEVIL_VALLEY_ACTIVITY)) return i18n("devilvalley_text_62");
    if (runs(gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY)) return i18n("AncienTreasure_text_66");
    return i18n("common_text_809");
}

/// What the question itself doesn't name, a line each.
std::string alsoLost(bool isYieldNamed) {
    using namespace gMobilizationActivityStatus;
    const auto& mobilization = VeskDGetCtrl<playerMobilizationCtrl>();
    const int phase = mobilization.getActivityStatus().status;
    const bool takesPart = mobilization.getUserMobiAliStatus() == gMobilizationAliStatus::STATUS_NORMAL;
    // Every line begins with its own line break, so the result can be put straight after the
    // question, and is empty when nothing more is lost.
    std::string lines;
    if (!isYieldNamed && !VeskDGetCtrl<allianceBuild>().getRes().empty()) lines += "\n" + i18n("alliance_stronghold_text_leaveYield");
    // Counts for a player whose status is STATUS_NORMAL, and while the activity is open or being
    // calculated. In other phases the line is left out.
    if (takesPart && (phase == ACTIVITY_OPEN || phase == ACTIVITY_CALCULATE)) lines += "\n" + i18n("alliance_mobilize_text_leave");
    const auto legion = VeskDGetCtrl<pyramidWarCtrl>().getOwnMark();
    if (legion && legion->regularSeasonAllianceState != gRegularSeasonAllianceState::FINISH)
        lines += "\n" + i18n("alliance_society_leavesLegion");
    if (VeskDGetCtrl<allianceScience>().getProsperityRewardsCount() > 0 || VeskDGetCtrl<allianceActiveCtrl>().getCanReceiveTaskNum() > 0)
        lines += "\n" + i18n("alliance_society_leavesGifts");
    return lines;
}

/// Things may have changed while the question stood.
void sureQuit() {
    auto& alliance = VeskDGetCtrl<allianceMgr>();
    // He may have become leader since the question was put, and a leader is turned away here as he
    // is in askToQuit.
    if (alliance.isLeader()) return VeskDShowMsgTip(i18n("notice_0076"));
    // This time no refusal is let through, not even attacksBuilding, which askToQuit passes over.
    if (const Refusal no = alliance.whyNot(gAPermission::QUIT)) return allianceManners::refuse(no.words());
    alliance.reqQuitAlliance();
    VeskDShowLoading();
}

void sureDismiss() {
    VeskDGetCtrl<allianceMgr>().reqDismissAlliance();
    VeskDShowLoading();
}
}  // namespace

void askToQuit(engine::Node& button) {
    const auto& alliance = VeskDGetCtrl<allianceMgr>();
    if (alliance.isLeader()) return VeskDShowMsgTip(i18n("notice_0076"), std::string_view(), &button);
    const Refusal no = alliance.whyNot(gAPermission::QUIT);
    if (no && no.err != allianceErrors::attacksBuilding) return allianceManners::refuse(no.words());  // that may be over when he agrees
    // Decides both the question and the argument to alsoLost. quitQuestion puts the stronghold's
    // yield first, so true keeps it from being named twice. The treasure text says nothing of it,
    // so false lets alsoLost add it: a waiting reward and a yield give the reward text with the
    // yield on the next line.
    const auto loss = treasureAtStake();
    if (!loss)
        return allianceManners::confirm(
            quitQuestion() + alsoLost(true), [] { sureQuit(); }, "common_text_204");
    VeskDShowMsgBox(*loss + alsoLost(false), i18n("common_text_204"), i18n("common_text_185"), [](int result, commonPromptBox&) {
        if (result == MSGBOX_CALLBACK_YES) sureQuit();
    });
}

void askToDismiss() {
    // Ends without a word to the player, before any reason is looked up.
    if (allianceDesRead::getAllianceConquestWarMigration()) return;
    if (const Refusal no = VeskDGetCtrl<allianceMgr>().whyNot(gAPermission::DISMISS)) return allianceManners::refuse(no.words());
    allianceManners::confirm(
        i18n("common_text_811"), [] { sureDismiss(); }, "common_text_204");
}
}  // namespace leaving
