/*
 * Gathers a building effect's animated nodes and emitters once, in the constructor, and starts
 * them together in showEffect, which can be called again to replay them. Nodes added to the body
 * later are not picked up.
 */
#include "app/game/buildTip/cityBuildEffect.h"

#include "app/game/viewClass.h"
#include "engine/layout/layout.h"
#include "engine/particle/particles.h"

REGISTER_VIEW(cityBuildEffect)
REGISTER_VIEW(cityBuildWorkDoneEffect)
REGISTER_VIEW(cityBuildWorker)

cityBuildEffect::cityBuildEffect(engine::Body body) : baseView(std::move(body)), animNodes_(node().findSeries("animNode", 1, 20)) {
    for (const std::string_view stem : {"effectNode", "buildParticleWorkDone", "buildParticle"})
        for (engine::Node* emitter : node().findSeries(stem, 1, 10)) particles_.push_back(emitter);
}

void cityBuildEffect::showEffect() {
    for (engine::Node* each : animNodes_)
        if (each->timeline()) each->timeline()->play(true);
    for (engine::Node* each : particles_) {
        each->setVisible(true);
        // A found node that is no particle emitter itself is only made visible.
        if (auto* emitter = dynamic_cast<engine::Particles*>(each)) emitter->restart();
    }
}

void cityBuildEffect::hideEffect() { node().remove(); }

void cityBuildWorker::setIsHideHammer(bool hides) {
    engine::Node* hammer = node().find("animNode5");
    // Passing false changes nothing, and a body without this node is accepted.
    if (hides && hammer) hammer->setVisible(false);
}
