/*
 * Shows and hides one item card per screen, found again by its name, so repeated touches move and
 * refill the same card instead of adding more.
 */
#include "screens/alliance/mobilization/tasks/rewardInfo.h"

#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonItemTips.h"

static const char* const infoName = "rewardInfo";

void showRewardInfo(baseView& screen, const engine::Node& touched, ItemId reward) {
    constexpr float above = 200, half = 300, near = 15, far = 325, leftToRight = -280, zOrder = 10;
    engine::Node* there = screen.node().find(infoName, true);
    if (!there) {
        there = &engine::create<commonItemTips>()->node();
        there->name = infoName;
        screen.node().add(engine::Ref(there), zOrder);
    }
    const engine::Vec2 at = screen.node().toLocal(touched.toWorld({0, 0}));
    // Without mirroring, a touch at x 400 puts the card at 400 + 15 - 280 = 135, and one at x 100
    // puts it at 145, so it leans towards the middle.
    there->setPosition({at.x + (at.x > half ? near : far) + (VeskDFIsRA() ? 0 : leftToRight), at.y + above});
    there->setVisible(true);
    there->attach<commonItemTips>().initData(reward);
}

void hideRewardInfo(baseView& screen) {
    if (engine::Node* there = screen.node().find(infoName, true)) there->setVisible(false);
}
