/*
 * Shows five prey that stand still and passes each press on the grey touch area to all of them.
 * The constructor builds the area and the prey through init() and testBox(); fitToScreen() later
 * gives the area its size.
 */
#include "screens/developer/testPanels/allianceHuntTestView.h"

#include "engine/input/touch.h"
#include "screens/alliance/hunt/allianceHuntPrey.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceHuntTestView)

allianceHuntTestView::allianceHuntTestView(engine::Body body) : commonTestView(std::move(body)) { init(); }

void allianceHuntTestView::init() {
    touchArea_ = &node().add(engine::create<engine::Panel>(), 1);
    touchArea_->name = "touchArea";
    touchArea_->setBackground({128, 128, 128}, 120);
    touchArea_->setAnchor({0.5f, 0});
    touchArea_->setPosition({320, 0});
    engine::onTouch(*touchArea_, [this](engine::Touch& touch, engine::Phase phase) {
        // Just the start of a touch is tested, so dragging the finger adds no further hits.
        if (phase == engine::Phase::Began) hitTest(touch.point);
        return true;
    });
    testBox();
}

void allianceHuntTestView::fitToScreen() { touchArea_->setSize({640, engine::screenSize().h - 150}); }

/// All of them fly on the uppermost road.
void allianceHuntTestView::testBox() {
    constexpr int64_t firstPrey = 1600;
    HuntBattleArea area(engine::screenSize().h);
    area.safeAreaBottom = 300;
    area.endX = area.spawnX + area.screenWidth;
    area.totalH = engine::screenSize().h - area.safeAreaBottom - area.safeAreaTop;
    area.singleH = area.totalH / 5;
    // The top road skips one fifth: with a singleH of 100 the roads lie at 300, 400, 500 and 700.
    for (int road = 1; road <= 4; ++road) area.roadH[road] = area.safeAreaBottom + area.singleH * float(road == 4 ? 4 : road - 1);
    for (int i = 1; i <= 5; ++i) {
        HuntSpawn entry{.beginTime = 1730, .roadIndex = 4, .generateIndex = 8, .preyInfo = {.hp = 2, .killPoint = 80}};
        entry.preyInfo.preyID = firstPrey + i - 1;
        auto& prey = node().add(engine::create<allianceHuntPrey>());
        prey.init(entry, area);
        // The prey stand at heights 200 to 600, with ids 1600 to 1604.
        prey.setPosition({320, 100 + 100 * float(i)});
        prey.stopWalk();
        // These are bare pointers to children of this view's node, so a prey that is taken off the
        // node must leave the list too.
        preyAnimals_.push_back(&prey);
    }
}

void allianceHuntTestView::hitTest(engine::Vec2 point) {
    for (const allianceHuntPrey* prey : preyAnimals_) prey->hitTest(point);
}
