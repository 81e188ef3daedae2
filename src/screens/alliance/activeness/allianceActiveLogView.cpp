#include "screens/alliance/activeness/allianceActiveLogView.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/activeness/rewardCells.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceActiveLogView)
REGISTER_VIEW(allianceActiveLogSingle)

allianceActiveLogView::allianceActiveLogView() : touchBaseView("allianceActiveLogView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("alliance_text_44"));
    initData();
}

void allianceActiveLogView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_ACTIVE_TASK_UPDATE>(this, [this](auto&) { initData(); });
}

void allianceActiveLogView::initData() {
    std::vector<ActiveTask> tasks = VeskDGetCtrl<allianceActiveCtrl>().getCurPublishList();
    std::erase_if(tasks, [](const ActiveTask& task) { return task.name.empty(); });
    std::ranges::sort(tasks, {}, [](const ActiveTask& task) { return std::pair(-task.publishTime, task.index); });
    constexpr engine::Size row{520, 200};
    fitList(child("ScrollView_list"), row.h * float(tasks.size()));
    child("ScrollView_list").attach<commonAutoScrollList>().updateScrollView<allianceActiveLogSingle>(row, std::move(tasks));
}

allianceActiveLogSingle::allianceActiveLogSingle(engine::Body body) : baseView(std::move(body)) {}

void allianceActiveLogSingle::initData(const ActiveTask& task) {
    child<engine::Text>("Text_des")
        .setMarkup(i18n_html("alliance_text_45",
                             {{"name", task.name, {.colour = colours::value}}, {"num", task.task.acceptLimit}, {"taskdes", i18n(task.des)}},
                             {.colour = colours::quiet}));
    child<engine::Text>("Text_time").setText(utcTimeText(task.publishTime));
    showRewardCells(widget<commonRewardRow>("CCS_commonRewardRow_items"), task.task.reward);
}
