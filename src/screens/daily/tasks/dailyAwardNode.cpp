#include "screens/daily/tasks/dailyAwardNode.h"

#include "base/records/city.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/daily/tasks/dailyAwardBox.h"
#include "screens/daily/tasks/dailyAwardItem.h"
#include "screens/daily/tasks/dailyAwardTreasure.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/everydayTaskRead.h"
#include "state/items/possessions.h"
#include "state/league/pyramidWarltCtrl.h"
#include "ui/features.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(dailyAwardNode)

static constexpr size_t boxesOnTheBar = 8;

/// What the player may do today: the open tasks, then those that are done, each by rank.
static std::vector<EverydayTask> getEventDatas() {
    const auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    std::vector<EverydayTask> tasks;
    for (const int64_t id : ctrl.getCurTaskIDS()) {
        const int64_t index = ctrl.getIndexById(id);
        if (index == everydayTaskRead::starTask && !VeskDCheckIsOpenBuildStar()) continue;
        if (everydayTaskRead::getDailyRewardHidden(index) <= VeskDGetCastleLv()) tasks.push_back(ctrl.getEventInfoByTaskID(id));
    }
    std::ranges::sort(tasks, {}, [](const EverydayTask& task) { return std::pair(task.per >= 1, task.rank); });
    return tasks;
}

dailyAwardNode::dailyAwardNode(engine::Body body) : basePanel(std::move(body)) {
    list_.setSource(
        {.count = [this] { return int(itemsData.size()); },
         .measure = [](int) { return dailyAwardItem::rowSize; },
         .make = makeCell<dailyAwardItem>,
         .fill = [this](engine::Node& row, int index) { row.attach<dailyAwardItem>().initWithData(itemsData[size_t(index)], isReduce); }});
    mode_.onClick([this] {
        VeskDPlaySound();
        isReduce = !isReduce;
        updatePassTool();
        updateScroll();
    });
    updateAll();
}

void dailyAwardNode::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_BOXES>(this, [this](auto&) { updateBox(); });
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_TREASURES>(this, [this](auto&) { updateTreasure(); });
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_EVENTS>(this, [this](auto&) { updateScroll(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP>(this, [this](auto&) { updateScroll(); });  // some tasks wait for a level
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_VIEW>(this, [this](auto&) { updateAll(); });
}

void dailyAwardNode::onEnterPanel() {
    VeskdCreateTimer(id(), [this](float) { updateTime(); });
}

void dailyAwardNode::endShow() {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) closePanel();
}

void dailyAwardNode::updateAll() {
    updatePassTool();
    updateTitle();
    updateBox();
    updateTreasure();
    updateScroll();
}

void dailyAwardNode::updateTitle() {
    constexpr float gap = 10;
    auto& points = child<engine::Text>("Text_today");
    points.setText(std::to_string(VeskDGetCtrl<everydayTaskCtrl>().calCurPoint()));
    VeskDAlignNodeArray(std::array<engine::Node*, 2>{&child("Text_pointsTitle"), &points}, VeskDFIsRA(), gap);
    updateTime();
}

void dailyAwardNode::updateTime() {
    const std::string left = VeskDConvertSecondToString(double(VeskDGetCtrl<everydayTaskCtrl>().getLeftTime()));
    time_.setText(i18n("common_text_1470", {{"num", i18n("Endless_trial_text_07")}, {"char", left}}));
}

float dailyAwardNode::percentOf(int64_t points, const std::vector<int64_t>& goals) {
    constexpr float full = 100, firstMark = 4.3f, pitch = (full - 2 * firstMark) / (boxesOnTheBar - 1);
    const size_t reached = size_t(std::ranges::upper_bound(goals, points) - goals.begin());
    if (reached >= std::min(goals.size(), boxesOnTheBar)) return full;
    if (!reached) return firstMark * float(points) / float(goals.front());
    const int64_t last = goals[reached - 1], next = goals[reached];
    return firstMark + pitch * (float(reached - 1) + float(points - last) / float(next - last));
}

void dailyAwardNode::updateBox() {
    const auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    const auto goals = ctrl.getGoalArray();
    for (int index = 1; index <= int(std::min(goals.size(), boxesOnTheBar)); ++index)
        widget<dailyAwardBox>("CCS_dailyAwardBox_" + std::to_string(index)).initWithData(DailyBox::ofToday(index));
    child<engine::ProgressBar>("LoadingBar_points").setPercent(percentOf(ctrl.calCurPoint(), goals));
}

void dailyAwardNode::updateTreasure() {
    constexpr float gap = 135;
    const auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    engine::Node& row = child("Node_treasures");
    const auto goals = ctrl.getChestGoalArray();
    for (size_t place = 0; place < goals.size(); ++place) {
        if (place == chests_.size()) chests_.push_back(&row.add(engine::create<dailyAwardTreasure>()));
        const int index = int(place) + 1;
        chests_[place]->initWithData({index, goals[place], ctrl.isReceiveChestReward(index)});
    }
    VeskDToCenter(row, gap, VeskDFIsRA(), true);
}

void dailyAwardNode::updateScroll() {
    itemsData = getEventDatas();
    list_.refresh();
    const bool areAllDone = std::ranges::all_of(itemsData, [](const EverydayTask& task) { return task.per >= 1; });
    setUsable(mode_, !isReduce || !areAllDone);
}

void dailyAwardNode::updatePassTool() {
    constexpr float gap = 20;
    mode_.setFrames(isReduce ? "btn_green_small_01.png" : "btn_red_small_01.png");
    mode_.setTitle(i18n(isReduce ? "Actpass_text_01" : "common_text_185"));
    auto& count = child<engine::Text>("Text_passes");
    count.setText(i18n("Actpass_text_02", {{"num", ownCount(everydayTaskRead::fastPass)}}));
    VeskDAlignNodeArray(std::array<engine::Node*, 2>{&count, &child("Image_pass")}, VeskDFIsRA(), gap);
}
