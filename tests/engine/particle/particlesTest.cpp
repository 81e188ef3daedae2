#include "engine/particle/particles.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using namespace engine;

namespace {
/// One particle that stands still where it was born.
Ref<Particles> still(Particles::Follow follow) {
    const auto particles = Particles::load("dust");
    particles->setFollow(follow);
    particles->setTotal(1);
    for (const char* property : {"speed", "x", "y", "gravityX", "gravityY", "radial", "tangential"}) particles->set(property, 0);
    particles->set("life", 100);
    particles->set("rate", 1000);
    return particles;
}
}  // namespace

TEST(Particles, FollowTheWorldTheParentOrTheEmitter) {
    struct Case {
        Particles::Follow follow;
        Vec2 afterEmitter, afterParent;
    };
    for (const Case& expected :
         {Case{Particles::Follow::Free, {100, 100}, {100, 100}}, Case{Particles::Follow::Relative, {100, 100}, {150, 100}},
          Case{Particles::Follow::Grouped, {140, 100}, {190, 100}}}) {
        Stage stage;
        auto& parent = stage.root().add(create<Node>());
        auto& particles = parent.add(still(expected.follow));
        particles.setPosition({100, 100});
        particles.setScale(Vec2(-2, 3));
        stage.steps(2);
        ASSERT_EQ(particles.living(), 1);
        particles.setPosition({140, 100});
        Vec2 at = particles.toWorld(particles.places()[0]);
        EXPECT_NEAR(at.x, expected.afterEmitter.x, 0.01);
        parent.setPosition({50, 0});
        at = particles.toWorld(particles.places()[0]);
        EXPECT_NEAR(at.x, expected.afterParent.x, 0.01);
        EXPECT_NEAR(at.y, 100, 0.01);
    }
}

TEST(Particles, StopLetsTheLivingOnesEndAndRestartBeginsAnew) {
    Stage stage;
    auto particles = Particles::load("Particle/et_harvestGlow.plist");
    stage.root().add(particles);
    stage.steps(300);
    EXPECT_GT(particles->living(), 5);
    EXPECT_LE(particles->living(), 25);
    particles->stop();
    stage.steps(1);
    EXPECT_GT(particles->living(), 0);
    stage.steps(300);
    EXPECT_EQ(particles->living(), 0);
    EXPECT_TRUE(particles->inScene());
    restartParticles(stage.root());
    stage.steps(60);
    EXPECT_GT(particles->living(), 0);
    stopParticles(stage.root());
    particles->setRemoveWhenDone(true);
    stage.steps(300);
    EXPECT_FALSE(particles->inScene());
}

TEST(Particles, ABurstEndsByItselfAndGivesAllItsParticles) {
    Stage stage;
    auto& burst = stage.root().add(Particles::load("burst"));
    burst.setTotal(12);
    int most = 0;
    for (int i = 0; i < 200; ++i) stage.steps(), most = std::max(most, burst.living());
    EXPECT_EQ(most, 12);
    EXPECT_EQ(burst.living(), 0);
    const Ref<Node> held = &burst;
    burst.setRemoveWhenDone(true);
    stage.steps(2);
    EXPECT_FALSE(held->inScene()) << "told to go only after its end";
}
