/*
 * Draws a daily task as a row and, on a tap, as a box with its details. A row works in one of two
 * modes, set by initWithData: it either leads to the task or sells the missing rounds for passes.
 * The handlers are set once in the constructor and read task_ when pressed, so a row can be filled
 * again without rewiring. The box can be filled straight from a row's task or opened by a record
 * that holds just the id.
 */
#include "app/game/buildView/dailyAwardView/dailyAwardItem.h"

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/richText.h"
#include "app/constdef/wholeDefineTask.h"
#include "app/game/buildView/dailyAwardView/dailyAwardPassView.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/commonProgressBar.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/game/viewClass.h"
#include "engine/input/touch.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/everydayTaskRead.h"

REGISTER_VIEW(dailyAwardItem)
REGISTER_VIEW(dailyAwardItemDetail)

static everydayTaskRead::Look itemInfoOf(const EverydayTask& task) {
    // The look is fetched by the task's index, so the id is translated first.
    return everydayTaskRead::getDailyRewardData(VeskDGetCtrl<everydayTaskCtrl>().getIndexById(task.everydayTaskID));
}

/// The panels close first: the way to some tasks is a screen.
static void goToDailyTask(int64_t everydayTaskID) {
    VeskDPlaySound();
    // The id was taken by value, so nothing after this line depends on the row or box that asked,
    // even if it goes with its panel.
    VeskDRemoveAllPanelFromManager();
    const auto jump = everydayTaskRead::getJumpData(everydayTaskID);
    // Without jump data the guide still starts, with an empty value beside the id.
    mildGuideManager::starMildByEverydayTaskID(int(everydayTaskID), jump ? engine::Value{{"jumpType", jump->jumpType}} : engine::Value{});
}

dailyAwardItem::dailyAwardItem(engine::Body body) : baseView(furnished(std::move(body), "dailyAwardItem")) {
    engine::Node& area = child("Image_row");
    engine::onTap(area, [this](engine::Touch&) { openDetail(); });
    engine::setTouch(area, engine::Touch::Pass);
    go_.onClick([this] { goToDailyTask(task_.everydayTaskID); });
    pass_.getBtnInstance().onClick([this] { offerPass(); });
    pass_.setTitleFontSize(dailyAwardPassView::titleSize);
}

void dailyAwardItem::initWithData(const EverydayTask& task, bool isReduce) {
    constexpr auto numberColour = engine::Colour::hex(0x416e36), wordsColour = engine::Colour::hex(0x460f00);
    // Stored before anything is drawn, because needNum() below reads task_ and not the parameter.
    task_ = task;
    isReduce_ = isReduce;
    const auto itemInfo = itemInfoOf(task);
    child<engine::Image>("Image_icon").setFrame(itemInfo.image);
    child<engine::Text>("Text_name").setText(i18n(itemInfo.name));
    // The points for the whole task: 5 points a time with a limit of 3 gives 15. The rich text
    // below names the 5 for one time.
    child<engine::Text>("Text_points").setText(std::to_string(task.point * task.limitTime));
    child<engine::Text>("richText")
        .setMarkup(i18n_html("common_text_4457", {{"num", task.point, {.colour = numberColour}}}, {.colour = wordsColour}));
    // The limit goes first, then the count reached.
    widget<commonProgressBar>("CCS_commonProgressBar_bar").setProgressDate({double(task.limitTime), double(task.count)});

    // A finished task shows neither button. An unfinished one shows go_ when isReduce is true,
    // otherwise the pass button or, if passes can't be used for it, Text_noPass.
    const bool isDone = task.per >= 1, offersPass = !isDone && !isReduce;
    child<engine::Image>("Image_row").setFrame(isDone ? "frame_rw_cell_02.png" : "frame_rw_cell_01.png");
    child("Node_done").setVisible(isDone);
    go_.setVisible(!isDone && isReduce);
    child("Text_noPass").setVisible(offersPass && !task.isCanPass);
    pass_.node().setVisible(offersPass && task.isCanPass);
    // The price covers the rounds still missing: 2 passes each, limit 5 and count 3 make 2 * (5 -
    // 3) = 4.
    if (pass_.node().visible()) pass_.initData({.title = i18n("Actpass_text_04"), .gold = needNum(), .icon = dailyAwardPassView::passIcon});
}

void dailyAwardItem::openDetail() {
    // In the mode that offers passes, a tap on the row does nothing.
    if (!isReduce_) return;
    VeskDPlaySound();
    const auto detail = engine::create<dailyAwardItemDetail>();
    detail->initWithData(task_);
    detail->show();
}

void dailyAwardItem::offerPass() {
    VeskDPlaySound();
    const auto question = engine::create<dailyAwardPassView>();
    // Worked out from the same task_ as the button's label, so the question names the price that
    // the row shows.
    question->askFor(task_.type, needNum());
    question->show();
}

dailyAwardItemDetail::dailyAwardItemDetail() : touchBaseView("dailyAwardItemDetail") {}

void dailyAwardItemDetail::open(const engine::Value& record) {
    // A record without an id falls back to COLLECT_FOOD; a task that comes back with id 0 counts
    // as not found.
    const EverydayTask task = VeskDGetCtrl<everydayTaskCtrl>().getEventInfoByTaskID(record.value("id", gEverydayTaskType::COLLECT_FOOD));
    if (!task.everydayTaskID) return refuseRecord("no such daily task");
    initWithData(task);
}

void dailyAwardItemDetail::initWithData(const EverydayTask& task) {
    const auto itemInfo = itemInfoOf(task);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(itemInfo.name));
    child<engine::Image>("Image_icon").setFrame(itemInfo.image);
    child<engine::Text>("Text_des").setText(i18n(itemInfo.des, {{"each", itemInfo.each}}));
    child<engine::Text>("Text_subtitle").setText(i18n("common_text_2693", {{"task", i18n(itemInfo.name)}}));

    const auto showShare = [this](const std::string& name, int64_t reached, int64_t total) {
        constexpr float gap = 10;
        auto& value = child<engine::Text>(name);
        value.setText(i18n("common_text_155", {{"member", reached}, {"total", total}}));
        // Aligned after the text is set, since the width of the value depends on it. The title is
        // found by name: "Text_times" goes with "Text_timesTitle".
        VeskDAlignNodeArray(std::array<engine::Node*, 2>{&child(name + "Title"), &value}, VeskDFIsRA(), gap);
    };
    showShare("Text_times", task.count, task.limitTime);
    // With 10 points a time and 2 of 5 times done, this reads 20 of 50.
    showShare("Text_points", task.point * task.count, task.point * task.limitTime);

    const auto jump = everydayTaskRead::getJumpData(VeskDGetCtrl<everydayTaskCtrl>().getIndexById(task.everydayTaskID));
    auto& go = child<engine::Button>("Button_go");
    go.setVisible(jump && jump->jumpType != "none");
    go.onClick([id = task.everydayTaskID] { goToDailyTask(id); });
}
