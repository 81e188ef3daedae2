#include "screens/wardrobe/castleChangeTaskView.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(castleChangeTaskView)

castleChangeTaskView::castleChangeTaskView()
    : touchBaseView("castleChangeTaskView"), list_(child("ScrollView").attach<commonAutoScrollList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("pray_text_11"));
    child<engine::Text>("Text_Tips").setText(i18n("skin_text_13"));
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
    initData();
}

void castleChangeTaskView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CASTLE_DRESS_STAGE_CHANGE>(this, [this](auto&) { initData(); });
}

void castleChangeTaskView::initData() {
    constexpr engine::Size row{640, 110};
    list_.updateScrollView(row, VeskDGetCtrl<dressCtrl>().getTaskList(),
                           [this](engine::Node& row, const CollectionTask& task) { fill(row, task); });
}

void castleChangeTaskView::fill(engine::Node& row, const CollectionTask& task) {
    using namespace gBtnTargetStatusDef;
    engine::part<engine::Text>(row, "Text_TaskDescribe").setText(i18n("skin_text_22", {{"num", task.skin_quantity}}));
    auto& reward = engine::part(row, "CCS_commonItemAward").attach<commonItemAward>();
    reward.setScale(0.8f);
    reward.setBaseScale(1);
    reward.setOwnView(node());
    reward.initData(task.stage_reward.id, task.stage_reward.count);

    const bool isClaimed = task.status == GOT;
    engine::part(row, "Sprite_Status").setVisible(isClaimed);
    auto& status = engine::part<engine::Text>(row, "Text_Status");
    status.setVisible(isClaimed);
    status.setText(i18n("common_text_1892"));
    auto& claim = engine::part<engine::Button>(row, "Button_Get");
    claim.setVisible(!isClaimed);
    setUsable(claim, task.status == GET);
    claim.setTitle(i18n(task.status == GO ? "PrideRebate_text_13" : "common_text_1146"));
    onPress(claim, [stage = task.stage] { VeskDGetCtrl<dressCtrl>().illustrateReceive(stage); });
}
