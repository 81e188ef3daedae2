#include "screens/alliance/mobilization/allianceMobSingle.h"

#include "base/records/chat.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceManners.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/player/gametop.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rankMarks.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(allianceMobSingle)
REGISTER_VIEW(allianceMobMSingle)
REGISTER_VIEW(allianceMobASingle)

using engine::Text;

// --- A task

allianceMobSingle::allianceMobSingle(engine::Body body) : baseView(std::move(body)) {
    onPress(button_, [this] { act(); });
    engine::setTouch(button_, engine::Touch::Pass);
}

void allianceMobSingle::initData(const MobilizationTask& task) {
    task_ = task;
    const bool isDone = task.taskstatus == gMobilizationTaskStatus::TASK_STATUS_COMPLETE;
    const std::string target = formatnumberthousands(mobilizationltCtrl::getTaskTarget(task.tasktypeid));
    const auto des = mobilizationltCtrl::getTaskDesKey(task.tasktypeid);
    const engine::SpanStyle filledIn{.colour = colours::value, .italic = true};
    child<Text>("Text_des")
        .setMarkup(des ? i18n_html(*des,
                                   {{"num", target, filledIn}, {"lv", mobilizationltCtrl::getTaskTargetLV(task.tasktypeid), filledIn}},
                                   {.colour = colours::quiet})
                       : engine::Markup("NA"));
    child<Text>("Text_schedule")
        .setMarkup(i18n_html("common_text_3683",
                             {{"count", task.curnum, {.colour = isDone ? colours::quiet : colours::missing}}, {"total", target}},
                             {.colour = colours::quiet}));
    button_.setTitle(i18n(isDone ? "common_text_1146" : "common_text_477"));
    button_.setFrames(isDone ? "btn_green_small_01.png" : "btn_blue_small_01.png");
    VeskDAutoSizeButtonText(button_, engine::Size{120, 50});
    button_.setVisible(isDone || mobilizationltCtrl::getTaskTurn(task.tasktypeid));
    std::vector<ItemStack> rewards = VeskDGetCtrl<playerMobilizationCtrl>().getTaskReward(task.tasktypeid);
    rewards.push_back({mobilizationltCtrl::mobilizationPoint, mobilizationltCtrl::getTaskInfo(task.tasktypeid).point});
    showRewardTiles(child("Node_items"), rewards, {.fromStart = true, .oneLine = true, .screen = screen_ ? &screen_->node() : nullptr});
}

void allianceMobSingle::refreshAction() {
    turning_.setScale(1);
    turning_.run(engine::sequence({engine::scaleYTo(0.2f, 0), engine::scaleYTo(0.2f, 1)}));
}

void allianceMobSingle::act() {
    if (task_.taskstatus == gMobilizationTaskStatus::TASK_STATUS_COMPLETE) {
        if (screen_) VeskDShowLoading(&screen_->node());
        VeskDGetCtrl<playerMobilizationCtrl>().reqMissionComplete(task_.tasktypeid);
        return refreshAction();
    }
    allianceManners::leadToTask(mobilizationltCtrl::getGuideId(task_.tasktypeid), task_.conditionnum - task_.curnum);
}

// --- Rows of the rankings

allianceMobMSingle::allianceMobMSingle(engine::Body body) : baseView(std::move(body)) {
    engine::Node& area = child("Panel_touch");
    onRowTap(area, [this] { VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{player_.uid, player_.kid}); });
    engine::setTouch(area, engine::Touch::Pass);
}

void allianceMobMSingle::initData(const MobilizationMemberRank& row) {
    player_ = row.uInfo;
    const bool isOwn = player_.uid == gametop::getPlayerID();
    head_.setHeadSprite(player_.iconID, player_.avatar);
    head_.setPlayerID(player_.uid);
    head_.setTouchEnabled(!isOwn);
    showRankMark(child<engine::Sprite>("Sprite_index"), child<Text>("Text_index"), row.rank);
    child<engine::Image>("Image_bg").setFrame(rankPlate(row.rank, isOwn));
    child<engine::Sprite>("Sprite_rank").setFrame(allianceDesRead::getIcon(row.alliancerank));
    child<Text>("Text_name").setText(player_.nickName);
    child<Text>("Text_point").setText(formatnumberthousands(row.score));
}

allianceMobASingle::allianceMobASingle(engine::Body body) : baseView(std::move(body)) {
    engine::Node& area = child("Panel_touch");
    onRowTap(area, [this] {
        if (row_.aid && !row_.leadername.empty()) tapped_(row_.aid);
    });
    engine::setTouch(area, engine::Touch::Pass);
}

void allianceMobASingle::initData(const MobilizationAllianceRank& row) {
    row_ = row;
    showRankMark(child<engine::Sprite>("Sprite_index"), child<Text>("Text_index"), row.rank);
    child<engine::Image>("Image_bg").setFrame(rankPlate(row.rank, row.aid == VeskDGetCtrl<allianceMgr>().getOwnAid()));
    child<Text>("Text_name").setText(serviceFunctions::getKingdomFormatName(formatPlayerName(row.allianceAbbr, row.allianceName), row.kid));
    child<Text>("Text_lord")
        .setText(row.leadername.empty() ? i18n("common_text_480") : i18n("common_text_926", {{"name", row.leadername}}));
    child<Text>("Text_point").setText(formatnumberthousands(row.score));
    allianceDesRead::getFlagWithParticle(row.allianceFlag, child("Node_flag"));
}
