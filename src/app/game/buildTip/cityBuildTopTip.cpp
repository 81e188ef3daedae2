/*
 * Moves the bubbles and the pointing hand over a building with endless action loops. Each loop's
 * steps add up to zero, so nodes don't drift however long they run.
 */
#include "app/game/buildTip/cityBuildTopTip.h"

#include "app/common/i18n.h"
#include "app/game/viewClass.h"
#include "engine/action/action.h"

REGISTER_VIEW(cityBuildTopTip)
REGISTER_VIEW(cityBuildTopTipHand)
REGISTER_VIEW(cityBuildLvTip)

using namespace engine;

cityBuildTopTip::cityBuildTopTip(Body body) : baseView(std::move(body)) {}

void cityBuildTopTip::showTopTipEffect() {
    std::vector<Action> shakes;
    for (const auto& [degrees, seconds] : {std::pair{15.f, 0.1f}, {8.f, 0.08f}, {5.f, 0.05f}})
        for (const float part : {1.f, -2.f, 1.f}) shakes.push_back(rotateBy(seconds * std::abs(part), degrees * part));
    shakes.push_back(delay(2.5f));
    node().stopActions();
    // A stopped shake can leave the node tilted, and rotateBy would go on from that angle.
    node().setRotation(0);
    node().setAnchor({0.5f, 0});
    node().run(forever(sequence(std::move(shakes))));
}

void cityBuildTopTip::hideTopTipEffect() { node().remove(); }

void cityBuildTopTipHand::onEnterOther() {
    node().run(forever(sequence({moveBy(0.5f, {0, -30}), moveBy(0.5f, {0, 30})})));
    node().run(sequence({delay(5), removeSelf()}));
}

void cityBuildLvTip::setLv(int level) { child<Text>("textLv").setText(i18n("common_text_034", {{"commonStr", level}})); }
