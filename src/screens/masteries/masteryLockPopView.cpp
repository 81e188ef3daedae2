/*
 * Shows the name and picture of an unlocked mastery and opens its detail when the view closes.
 * initData fills the nodes and sets the close handler; open does the same from a record, with
 * needBack left false.
 */
#include "screens/masteries/masteryLockPopView.h"

#include "base/constants/buildDef.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "screens/masteries/masteryJumps.h"
#include "state/masteries/specializationRead.h"
#include "ui/nodes/animations.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"

REGISTER_VIEW(masteryLockPopView)

masteryLockPopView::masteryLockPopView() : touchBaseView("masteryLockPopView") {
    enableTouchCloseSelf = true;
    VeskDCreatAnimation("lockEffect", *layoutRoot(), false);
}

void masteryLockPopView::open(const engine::Value& record) { initData({record.value("bid", int64_t{BUILDID::FARM})}); }

void masteryLockPopView::initData(const Unlocked& unlocked) {
    child<engine::Text>("Text_3").setText(specializationRead::getMasteryName(unlocked.bid));
    child<engine::Image>("Image_build").setFrame(specializationRead::getBuildIcon(unlocked.bid));
    // `unlocked` is captured by value because the handler runs after initData has returned, when
    // the caller's object may be gone.
    setCloseHandler([unlocked](touchBaseView& self) {
        VeskDRemoveAllAfterPanelFromManager(&self);
        mainCityFunctions::masteryJumpToDetailView(unlocked.bid, std::nullopt, unlocked.needBack);
    });
}

engine::Node* masteryLockPopView::gameGuide_getTarget(std::string_view itemName) {
    return itemName == "Button_close" ? layoutRoot() : nullptr;
}
