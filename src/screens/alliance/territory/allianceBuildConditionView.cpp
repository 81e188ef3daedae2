#include "screens/alliance/territory/allianceBuildConditionView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/worldMap/allianceLand.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonProgressBar.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceBuildConditionView)
REGISTER_VIEW(allianceBuildConditionSingle)

allianceBuildConditionView::allianceBuildConditionView()
    : touchBaseView("allianceBuildConditionView"), list_(child<engine::VirtualList>("ScrollView_info")) {
    constexpr engine::Size row{520, 110};
    scaleActTarget = &child("Center_Panel_touch");
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_2126"));
    frame.showCard(24);
    child<engine::Text>("Text_des").setText(i18n("common_text_2170", {{"build", i18n("common_text_2126")}}));
    list_.setSource({.count = [this] { return int(conditions_.size()); },
                     .measure = [](int) { return row; },
                     .make = makeCell<allianceBuildConditionSingle>,
                     .fill = [this](engine::Node& cell,
                                    int index) { cell.attach<allianceBuildConditionSingle>().initData(conditions_[size_t(index)]); }});
}

void allianceBuildConditionView::open(const engine::Value& record) {
    initData(ResourceBuilding(record.value("bid", firstAllianceResourceBid + 4)));
}

void allianceBuildConditionView::initData(const ResourceBuilding& building) {
    conditions_ = building.getCondOfSetBuilding();
    list_.refresh(engine::ScrollView::Hold::Start);
}

allianceBuildConditionSingle::allianceBuildConditionSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceBuildConditionSingle")) {}

void allianceBuildConditionSingle::open(const engine::Value&) { initData({gAllianceBuildCondition::FLAGS, 10, 4}); }

void allianceBuildConditionSingle::initData(const BuildCondition& condition) {
    child<engine::Text>("Text_des").setText(allianceDesRead::getBuildConditionDes(condition.id, condition.aim));
    child<engine::Image>("Sprite_icon").setFrame(allianceDesRead::getBuildConditionIcon(condition.id));
    widget<commonProgressBar>("CCS_commonProgressBar_bar").setProgressDate({double(condition.aim), double(condition.cur)});
}
