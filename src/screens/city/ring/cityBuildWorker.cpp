#include "screens/city/ring/cityBuildWorker.h"

#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "engine/particle/particles.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildWorker)
REGISTER_VIEW(cityBuildWorkDoneEffect)

void cityBuildEffect::showAnim() {
    for (engine::Node* each : node().findSeries("animNode", 1, 20))
        if (each->timeline()) each->timeline()->play(true);
}
void cityBuildEffect::onEnterOther() {
    showAnim();
    engine::restartParticles(node());
}

void cityBuildWorker::onEnterOther() {
    constexpr float pause = 1, burst = 0.417f;
    showAnim();
    const auto dust = node().findSeries("buildParticle", 1, 20);
    for (engine::Node* each : dust) each->setVisible(false);
    node().run(engine::forever(engine::sequence({engine::delay(pause), engine::call([this, dust] {
                                                     for (engine::Node* each : dust) each->setVisible(true);
                                                     engine::restartParticles(node());
                                                 }),
                                                 engine::delay(burst)})));
}
void cityBuildWorker::setIsHideHammer(bool hides) {
    if (engine::Node* hammer = node().find("animNode5"); hammer && hides) hammer->setVisible(false);
}
