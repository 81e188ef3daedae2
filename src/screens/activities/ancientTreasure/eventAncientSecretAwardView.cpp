#include "screens/activities/ancientTreasure/eventAncientSecretAwardView.h"

#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonRewardRow.h"

REGISTER_VIEW(eventAncientSecretAwardView)

void eventAncientSecretAwardView::open(const engine::Value& record) { initData(record.value("index", 1)); }

void eventAncientSecretAwardView::initData(int boxIndex) {
    const auto& box = ancientTreasureRead::getBoxInfoByIndex(boxIndex);
    child<engine::Image>("Image_box").setFrame(box.box);
    widget<commonRewardRow>("CCS_commonRewardRow_prizes").initData(box.rewards);
}
