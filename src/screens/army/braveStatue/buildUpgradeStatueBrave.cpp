#include "screens/army/braveStatue/buildUpgradeStatueBrave.h"

#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/mainCity.h"
#include "engine/object/value.h"
#include "screens/army/braveStatue/buildStatueBraveNextLvInfo.h"
#include "screens/army/braveStatue/statueBrave.h"
#include "screens/city/construction/buildOfferBadge.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildUpgradeStatueBrave)

buildUpgradeStatueBrave::buildUpgradeStatueBrave() : buildStarUpgradePanel("buildUpgradeStatueBrave", "Text_Describe") {
    isHideCurrentSceneView = true;
    child<engine::Button>("Button_help").onClick([this] {
        VeskDPlaySound();
        auto next = engine::create<buildStatueBraveNextLvInfo>();
        next->initData(subject_.bid);
        next->show();
    });
}

void buildUpgradeStatueBrave::open(const engine::Value& record) {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::STAR_BRAVE_STATUE);
    if (!cell) return;
    const Subject subject{cell->bid, cell->iid, cell->index};
    if (record["bid"].isNothing()) begin(subject);
    else initUpgradeStarData(subject);
}

/// In their own panel, over the city, which this one has hidden.
void buildUpgradeStatueBrave::goOnWith(const Subject& next) {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_PREVIEW{subject_.index});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{});
    VeskDOpenPanel("buildStarUpgradePanel", {{"bid", next.bid}, {"iid", next.iid}});
    closeAll();
}

buildWorkPanel::Wording buildUpgradeStatueBrave::wording() const {
    return {"ice_carnival_text03", "Soldiers_armor_btn_01", "Soldiers_armor_text_67", RESBUYVIEW_TYPE::BUILD_STATUE_BRAVE};
}

void buildUpgradeStatueBrave::showSubject() {
    decree_.setAvailable(true, true);
    name_.setText(statueBraveName(starLv()));
    description_.setText(buildDescribeRead::getDes(subject_.bid));
    showStatueBrave(statue_, starLv());
    refreshTextTip({"Soldiers_armor_text_75", "Soldiers_armor_text_73", "Soldiers_armor_text_74"});
}
