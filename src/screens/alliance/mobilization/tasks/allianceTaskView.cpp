#include "screens/alliance/mobilization/tasks/allianceTaskView.h"

#include <algorithm>

#include "base/constants/errDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/mobilization/tasks/allianceTaskItem.h"
#include "screens/alliance/mobilization/tasks/allianceTaskItemDetail.h"
#include "screens/alliance/mobilization/tasks/taskLogLine.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/follow.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceTaskView)

using engine::part, engine::Text;
using namespace gMobilizationActivityStatus;
using namespace gMobilizationAliStatus;
using namespace gMobilizationTaskStatus;

namespace {
playerMobilizationCtrl& boardCtrl() { return VeskDGetCtrl<playerMobilizationCtrl>(); }
std::string timeUntil(int64_t end) { return VeskDConvertSecondToString(double(std::max<int64_t>(0, end - serverTime()))); }
std::string stageText(int stage) { return i18n("common_text_279") + " " + std::to_string(stage); }
/// Stands right of what is gained, in every language.
std::string ofTotal(int64_t total) { return directionMarks::around(i18n("common_text_155", {{"member", " "}, {"total", total}})); }
}  // namespace

allianceTaskView::allianceTaskView() : basePanel("allianceTaskView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("alliance_mobilize_text_board"));
    child<engine::Button>("Top_Button_Join").setTitle(i18n("common_text_167"));
    child<Text>("text_time_key").setText(i18n("common_text_766", {{"time", " "}}));
    child<Text>("Text_f_score_key").setText(i18n("common_text_623"));
    child<Text>("Text_tips").setText(i18n("common_text_4401"));
    bindControls();

    grid_.setColumns(3);
    grid_.setSource({.count = [this] { return int(board_.size()); },
                     .measure =
                         [](int) {
                             return engine::Size{205, 240};
                         },
                     .make = makeCell<allianceTaskItem>,
                     .fill = [this](engine::Node& cell, int index) { cell.attach<allianceTaskItem>().init({board_[size_t(index)]}); }});
    fillStates();
    init();
    VeskDCreateFireEffectNode(child("frame_bl_lace"), child("frame_br_lace"));
}

void allianceTaskView::bindControls() {
    onPress(child<engine::Button>("btn_award"), [this] {
        if (state_) state_->onClick_btn_award();
    });
    onPress(child<engine::Button>("btn_rank"), [] { VeskDOpenPanel("allianceTaskRankingsView"); });
    onPress(child<engine::Button>("btn_help_tip"), [] { userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_MOBILIZATION); });
    onPress(child<engine::Button>("Top_Button_Join"), [] { VeskDSendMessage(MESSAGE_CHAT_OPEN_UI_ALLIANCE{"From AllianceTask"}); });
    onPress(child<engine::Button>("icon_level"), [] { VeskDOpenPanel("commonInstruction"); });
    onPress(child<engine::Button>("btn_add"), [this] { buyTime(); });
    onPress(child<engine::Button>("Button_unReceive"), [] { VeskDShowMsgTip(i18n("common_text_3635")); });
    onPress(control_, [this] { controlOwnTask(); });
    const auto showOwnTask = [this] {
        const auto detail = engine::create<allianceTaskItemDetail>();
        detail->init({mission_.curmission, gMobilizationTaskType::USER});
        detail->show();
    };
    onPress(child<engine::Button>("Button_receive"), showOwnTask);
    onRowTap(child("Panel_receive"), showOwnTask);
    engine::onTap(child("Panel_26"), [](engine::Touch&) { VeskDOpenPanel("allianceTaskLogView"); });
    child<engine::Button>("Button_log").setPressZoom(false);
    engine::setTouch(child("Button_log"), engine::Touch::Pass);
}

void allianceTaskView::fitToScreen() {
    constexpr float authored = 960, gridHeight = 560, footer = 80, margin = 10;
    const float more = engine::screenSize().h - authored;
    gridHeight_ = gridHeight + more;
    grid_.stopActions();  // it may be on its way back to where it stood
    grid_.setSize({640, gridHeight_ - footer});
    grid_.setPosition({320, gridHeight_});
    for (const char* ground : {"Size_Tile_Image_bg", "Panel_1"}) child(ground).setSize({640, gridHeight_ + margin});
}

void allianceTaskView::onMessageListener() {
    const auto closeAll = [](auto&) { VeskDRemoveAllPanelFromManager(); };
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(this, [this](auto&) {
        updateBuyTimes();
        updateOwnMisson();
        updateGrid();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_UPDATE_STATE>(this, [this](auto&) {
        fillStates();
        init();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_UPDATE_SCORE>(this, [this](auto&) { updateScore(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_NEW_TASK_LOG>(this, [this](auto&) { updateOneLog(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_ADD_TIME_BACK>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.err == gErrDef::Err_None) updateBuyTimes();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_DELETE_BACK>(this, [](auto&) { VeskDCloseLoading(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_ENTER_CALCULATE, MESSAGE_ALLIANCE_TASK_ACTIVITY_CLOSE>(this, closeAll);
    VeskDAddMessage<MESSAGE_ALLIANCE_HIDE_LOGS>(this, [this](auto&) { bringGridBack(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { updateGrid(); });  // his rank: who may delete
    VeskDFollow(
        id(), [] { return boardCtrl().getAllianceScore(); }, [this] { updateScore(); });
    VeskDFollow(
        id(), [] { return boardCtrl().getOperateLog().size(); }, [this] { updateOneLog(); });
}

// --- What it shows depends on the phase, and while the mobilization is open on who looks

void allianceTaskView::fillStates() {
    activityStates_.clear();
    userStates_.clear();
    const auto opensIn = [] {
        return i18n("common_text_3556", {{"time", VeskDConverTimeStr(boardCtrl().getActivityStatus().preparetime)}});
    };
    activityStates_[ACTIVITY_PREPAREING] = {
        .updateView =
            [this, opensIn] {
                for (const char* name : {"Node_uncommon_state", "Top_Tip", "Top_remainTime"}) child(name).setVisible(true);
                child<engine::Button>("icon_level").setFrames(mobilizationltCtrl::getMobilizationIconByLv(1));
                tip_.setText(opensIn());
                stage_.setText(stageText(1));
                startCountdown();
            },
        .updateTime =
            [this] {
                if (const int64_t opens = boardCtrl().getActivityStatus().preparetime)
                    child<Text>("Top_remainTime").setText(timeUntil(opens));
            },
        .onClick_btn_award = [opensIn] { VeskDShowMsgTip(opensIn()); }};
    const auto asUser = [this]() -> State& { return userStates_[boardCtrl().getUserMobiAliStatus()]; };
    activityStates_[ACTIVITY_OPEN] = {.updateView = [asUser] { asUser().updateView(); },
                                      .updateTime = [asUser] { asUser().updateTime(); },
                                      .onClick_btn_award = [asUser] { asUser().onClick_btn_award(); }};

    userStates_[STATUS_NORMAL] = {
        .updateView = [this] { showNormal(); },
        .updateTime = [this] { child<Text>("text_time").setText(timeUntil(boardCtrl().getActivityStatus().calculatetime)); },
        .onClick_btn_award = [] { VeskDOpenPanel("allianceTaskReward"); }};
    const auto began = [] { return i18n("common_text_3559", {{"abbr", boardCtrl().getFirstAlliance()}}); };
    addUserState(STATUS_NOT_CASTLE_NOTENOUGH, {"Top_Tip", "btn_rank", "text_level_bg", "Node_uncommon_state"}, [] {
        return i18n("common_text_3587", {{"level", MOBILIZATION_CASTLE_NEED}});
    });
    addUserState(STATUS_ALLIANCE_UNORGANIZED, {"Top_Tip", "Node_uncommon_state"}, [] {
        return i18n("common_text_3558", {{"num", MOBILIZATION_MEMBER_NEED}});
    });
    addUserState(STATUS_NOT_ORIGIN_ALLIANCE, {"Top_Tip", "btn_rank", "text_level_bg", "Node_uncommon_state"}, began);
    addUserState(STATUS_NOT_ORIGIN_ALLIANCE_AND_NO_ALI, {"Top_Tip", "Node_uncommon_state"}, began);
    addUserState(STATUS_NOT_JOIN_WHEN_START, {"Top_Tip", "Node_uncommon_state", "text_level_bg"}, [] { return i18n("common_text_3557"); });
}

/// He can't take part, and reads why.
void allianceTaskView::addUserState(int standing, std::vector<std::string_view> shown, std::function<std::string()> tip) {
    userStates_[standing] = {.updateView =
                                 [=, this] {
                                     for (const std::string_view name : shown) child(name).setVisible(true);
                                     tip_.setText(tip());
                                     if (standing == STATUS_NOT_JOIN_WHEN_START) {
                                         stage_.setText(stageText(0));
                                         child("Top_Button_Join").setVisible(!VeskDGetCtrl<allianceMgr>().hasJoinAlliance());
                                     }
                                     updateAllianceState();
                                     if (standing != STATUS_ALLIANCE_UNORGANIZED) return;
                                     stage_.setText(stageText(0));
                                     span_.setText(ofTotal(0));
                                     gained_.setText("0");
                                 },
                             .onClick_btn_award = [tip] { VeskDShowMsgTip(tip()); }};
}

void allianceTaskView::init() {
    const auto found = activityStates_.find(boardCtrl().getActivityStatus().status);
    state_ = found == activityStates_.end() ? nullptr : &found->second;
    reset();
    if (state_) state_->updateView();
    constexpr float tipWidth = 570;
    VeskDGetAutoHeightLabel(tip_, tipWidth);
}

void allianceTaskView::reset() {
    for (const char* name :
         {"Top_Button_Join", "ScrollView_events", "Top_Tip", "text_level_bg", "btn_rank", "Top_remainTime", "Node_receive_times",
          "Node_uncommon_state", "Middle_Node", "Bottom_Node", "Node_leftTime", "Size_Tile_Image_bg", "Panel_1"})
        child(name).setVisible(false);
    progress_.setProgressDate({});
    span_.setVisible(true);
    span_.setText(ofTotal(0));
    gained_.setText("0");
}

void allianceTaskView::startCountdown() {
    VeskDManagerRemoveTimer(id(), countdown_);
    state_->updateTime();
    countdown_ = VeskdCreateTimer(id(), [this](float) {
        if (state_) state_->updateTime();
    });
}

void allianceTaskView::showNormal() {
    for (const char* name : {"ScrollView_events", "btn_rank", "text_level_bg", "Middle_Node", "Node_receive_times", "Bottom_Node",
                             "Node_leftTime", "Size_Tile_Image_bg", "Panel_1"})
        child(name).setVisible(true);
    updateAllianceState();
    startCountdown();
    updateBuyTimes();
    updateOwnMisson();
    updateGrid();
    updateOneLog();
}

void allianceTaskView::updateAllianceState() {
    const bool isActive = boardCtrl().getCurAliStatus() == gMobiCurAliStatus::CUR_ALI_ACTIVE;
    for (const char* name : {"text_level_bg", "btn_rank"}) child(name).setVisible(isActive);
    if (isActive) updateScore();
}

// --- The alliance's points

void allianceTaskView::updateScore() {
    const int64_t score = boardCtrl().getAllianceScore();
    const int level = boardCtrl().getAllianceMatchlev();
    child<engine::Button>("icon_level").setFrames(mobilizationltCtrl::getMobilizationIconByLv(level));
    const auto stage = mobilizationltCtrl::getCurrentStageMax(score, level);
    const auto progress = mobilizationltCtrl::getCurrentStagePercent(score, level);
    stage_.setText(stageText(stage.stage));
    progress_.setProgressDate({double(progress.span), double(progress.gained)});
    span_.setVisible(!stage.isLast);
    span_.setText(ofTotal(progress.span));
    gained_.setText(stage.isLast ? i18n("common_text_max") : formatnumberthousands(progress.gained));
}

// --- Tasks that he may still take

void allianceTaskView::updateBuyTimes() {
    constexpr float besideTheButton = 9, alone = 68;
    mission_ = boardCtrl().getPersonalMissionData();
    auto& count = child<Text>("text_accept_count");
    count.setText(i18n("common_text_3634", {{"num", mission_.tasksLeft()}}));
    VeskDSetTextWidthHeight(count, {180, 60});
    const bool isOnSale = mission_.buymissiontimes < 1;
    child("btn_add").setVisible(isOnSale);
    count.setPosition({VeskDFSign(isOnSale ? besideTheButton : alone), count.position().y});
}

void allianceTaskView::buyTime() {
    VeskDShowBuyBox({.msg = i18n("common_text_3561", {{"num", 1}}), .gold = boardCtrl().getBuyCost(), .title = i18n("common_text_204")},
                    [board = engine::WeakRef<allianceTaskView>(this)](int answer, bool) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        if (board.get()) VeskDShowLoading(&board.get()->node());
                        boardCtrl().reqAddTimes();
                    });
}

// --- His own task

void allianceTaskView::updateOwnMisson() {
    VeskDCloseLoading(&control_);
    mission_ = boardCtrl().getPersonalMissionData();
    const MobilizationTask& task = mission_.curmission;
    own_.setVisible(mission_.holdsTask());
    child("Node_unReceive").setVisible(!mission_.holdsTask());
    VeskDManagerRemoveTimer(id(), std::exchange(ownTimer_, 0));
    const bool isDoing = task.taskstatus == TASK_STATUS_DOING, isDone = task.taskstatus == TASK_STATUS_COMPLETE,
               isLate = task.taskstatus == TASK_STATUS_TIME_OUT;
    if (!isDoing && !isDone && !isLate) return;

    for (const char* bar : {"LoadingBar_1", "Image_bg", "Text_progress"}) part(own_, bar).setVisible(isDoing);
    part(own_, "Text_alter").setVisible(!isDoing);
    part<Text>(own_, "Text_alter").setText(i18n(isLate ? "common_text_3627" : "common_text_2601"));
    part<Text>(own_, "text_f_score").setText(i18n("common_text_1952", {{"value", task.point}}));
    control_.setFrames(isDone ? "btn_green_small_01.png" : "btn_red_small_01.png");
    control_.setTitle(i18n(isDone ? "common_text_3628" : "common_text_3626"));
    showTaskIcon(part<engine::Sprite>(own_, "icon_item"), task.tasktypeid);
    greyOwnTask(isLate);
    if (!isDoing) return;
    showOwnTime();
    ownTimer_ = VeskdCreateTimer(id(), [this](float) { showOwnTime(); });
}

void allianceTaskView::showOwnTime() {
    constexpr double leastPercent = 3;
    const MobilizationTask& task = mission_.curmission;
    const double left = double(std::max<int64_t>(0, task.endtime - serverTime())), all = double(std::max<int64_t>(1, task.lasttime));
    part<engine::ProgressBar>(own_, "LoadingBar_1").setPercent(float(std::max(leastPercent, (all - left) * 100 / all)));
    part<Text>(own_, "Text_progress").setText(VeskDConvertSecondToString(left));
}

void allianceTaskView::greyOwnTask(bool isGrey) {
    constexpr engine::Colour grey{150, 150, 150}, white{255, 255, 255}, label = colours::quiet;
    engine::Node* const pictures[] = {&part(own_, "icon_item"), &part(own_, "Button_receive")};
    VeskDSetArrayGray(pictures, isGrey);
    part<Text>(own_, "text_f_score").setColour(isGrey ? grey : white);
    part<Text>(own_, "Text_alter").setColour(isGrey ? grey : colours::good);
    part<Text>(own_, "Text_f_score_key").setColour(isGrey ? grey : label);
}

void allianceTaskView::awaitOwnTask() { VeskDShowLoading(&control_, {.size = control_.size(), .isTransparent = true}); }

void allianceTaskView::controlOwnTask() {
    const MobilizationTask& task = mission_.curmission;
    if (task.taskstatus == TASK_STATUS_COMPLETE) {
        boardCtrl().reqMissionComplete(task.tasktypeid);
        awaitOwnTask();
    } else if (task.taskstatus == TASK_STATUS_DOING || task.taskstatus == TASK_STATUS_TIME_OUT) {
        VeskDShowMsgBox(i18n("common_text_3591", {{"num", 1}}), i18n("common_text_204"), i18n("common_text_185"),
                        [board = engine::WeakRef<allianceTaskView>(this), type = task.tasktypeid](int answer, commonPromptBox&) {
                            if (answer != MSGBOX_CALLBACK_YES) return;
                            boardCtrl().reqMissionAbort(type);
                            if (board.get()) board.get()->awaitOwnTask();
                        })
            .onlyWhile([type = task.tasktypeid] { return boardCtrl().canGiveUp(type); }, "notice_0026");
    }
}

// --- The alliance's tasks, and what last happened to them

void allianceTaskView::updateGrid() {
    board_ = boardCtrl().getAllianceMobiInfo().MissionData;
    grid_.refresh();
}

void allianceTaskView::updateOneLog() {
    constexpr engine::Colour grey{170, 170, 170};
    const auto log = boardCtrl().getOperateLog();
    auto& words = child<Text>("txt_content");
    if (log.empty()) {
        words.setText(i18n("common_text_3629"));
        return words.setColour(grey);
    }
    const TaskLogLine line = taskLogLine(log.front()).value_or(TaskLogLine{.text = "undefined", .colour = grey});
    words.setText(line.text);
    words.setColour(line.colour);
    child<Text>("txt_time").setText(line.time);
}

/// From where the log's panel had moved it.
void allianceTaskView::bringGridBack() {
    child("Bottom_Node").setVisible(true);
    grid_.setVisible(true);
    grid_.stopActions();
    grid_.run(engine::moveTo(0.3f, {320, gridHeight_}));
}
