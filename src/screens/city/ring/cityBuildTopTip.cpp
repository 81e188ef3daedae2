#include "screens/city/ring/cityBuildTopTip.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildTopTip)

void cityBuildTopTip::open(const engine::Value& record) { setTipText(record.value("text", i18n("common_text_042"))); }

void cityBuildTopTip::showTopTipEffect() {
    node().stopActions();
    node().setRotation(0);
    node().setAnchor({0.5f, 0});
    node().run(cityBuildNodeCreator::createAction_topTipEffect());
}

void cityBuildTopTip::hideTopTipEffect() {
    node().stopActions();
    node().setRotation(0);
    node().remove();
}
