/*
 * Plays the animNode timelines and restarts the particles under the node whenever onEnterOther is
 * called.
 */
#include "app/game/buildTip/cityBuildWorker.h"

#include "app/game/viewClass.h"
#include "engine/layout/layout.h"
#include "engine/particle/particles.h"

REGISTER_VIEW(cityBuildWorker)
REGISTER_VIEW(cityBuildWorkDoneEffect)

void cityBuildEffect::onEnterOther() {
    for (engine::Node* each : node().findSeries("animNode", 1, 20))
        if (each->timeline()) each->timeline()->play(true);
    engine::restartParticles(node());
}
