#include "screens/alliance/mobilization/tasks/allianceTaskLogScrollView.h"

#include <map>

#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/mobilization/tasks/allianceTaskLogItem.h"
#include "screens/alliance/mobilization/tasks/taskLogLine.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceTaskLogScrollView)

allianceTaskLogScrollView::allianceTaskLogScrollView(engine::Body body)
    : basePanel(std::move(body)),
      measure_(engine::create<allianceTaskLogItem>()),
      notice_(list_, child<engine::Text>("Text_notice"),
              [this] { VeskDGetCtrl<playerMobilizationCtrl>().reqOperateLog(int(itemsData_.size())); }) {
    isHidePrePanel = false;
    child("Text_notice").setVisible(false);
    engine::setEmptyNotice(list_, i18n("common_text_3629"));
    onPress(child<engine::Button>("Button_closeLog"), [] { VeskDSendMessage(MESSAGE_ALLIANCE_HIDE_LOGS{}); });
    list_.setSource(
        {.count = [this] { return int(itemsData_.size()); },
         .id = [this](int index) { return itemsData_[size_t(index)].id; },
         .measure =
             [this](int index) {
                 return engine::Size{measure_->getItemWidth(), itemsData_[size_t(index)].height};
             },
         .make = makeCell<allianceTaskLogItem>,
         .fill = [this](engine::Node& cell, int index) { cell.attach<allianceTaskLogItem>().init(itemsData_[size_t(index)].logData); }});
}

void allianceTaskLogScrollView::init() {
    updateScrollView();
    child("Text_notice").setVisible(true);
}

void allianceTaskLogScrollView::open(const engine::Value&) {
    isOwnHost_ = true;
    init();
}

void allianceTaskLogScrollView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_UPDATE_TASK_LOG>(this, [this](auto&) {
        updateScrollView();
        notice_.answered(true);
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_NOMORE_TASK_LOG>(this, [this](auto&) { notice_.answered(false); });
    VeskDAddMessage<MESSAGE_ALLIANCE_NEW_TASK_LOG>(this, [this](auto&) { updateScrollView(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_HIDE_LOGS>(this, [this](auto&) {
        if (isOwnHost_) closePanel();
    });
}

void allianceTaskLogScrollView::updateScrollView() {
    constexpr float heightTopAutoScroll = 100;
    const float fromTop = list_.offset().y - (list_.size().h - list_.contentSize().h);
    itemsData_.clear();
    std::map<std::pair<int64_t, std::string>, uint64_t> alike;  // lines of one second and lord
    for (MobilizationLogEntry& entry : VeskDGetCtrl<playerMobilizationCtrl>().getOperateLog()) {
        const uint64_t number = alike[{entry.time, entry.name}]++,
                       id = std::hash<std::string>()(entry.name) ^ uint64_t(entry.time) << 20 ^ number;
        const float height = heightOf(entry);
        itemsData_.push_back({id, std::move(entry), height});
    }
    list_.refresh(engine::ScrollView::Hold::Top);
    if (fromTop <= heightTopAutoScroll) list_.scrollTo(engine::ScrollView::Edge::Top, 0.3f);
}

float allianceTaskLogScrollView::heightOf(const MobilizationLogEntry& entry) {
    const auto line = taskLogLine(entry);
    const auto [known, isNew] = heights_.try_emplace(line ? line->text : "", 0.f);
    if (isNew) {
        measure_->init(entry);
        known->second = measure_->getItemHeight();
    }
    return known->second;
}
