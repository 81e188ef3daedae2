#pragma once
#include "screens/developer/testPanels/commonTestView.h"

namespace engine {
class Solid;
class Touch;
}  // namespace engine

/// A solid eagle with a stream of light on its spine: a finger turns both.
class EffekseerTestView : public commonTestView {
public:
    explicit EffekseerTestView(engine::Body body = "commonTestView");
    void open(const engine::Value&) override {}
    void testBone();
    void testParticle();

private:
    void loadEagle();
    void onLayoutItem(const engine::Touch& touch, engine::Phase phase);

    engine::Node& node_pet_;
    engine::Solid* sprite_animal_ = nullptr;
    float curYAngle_ = 0;  // when the drag began
};
