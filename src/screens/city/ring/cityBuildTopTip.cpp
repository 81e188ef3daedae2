#include "app/game/buildTip/cityBuildTopTip.h"

#include "app/game/cityBuild/cityBuildNodeCreator.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "engine/object/value.h"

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
