#pragma once
#include "ui/baseView.h"

namespace engine {
class Text;
}

/// Stands at the edge of the screen while the player's city is out of sight, points to it and says how far it is. A tap leads there.
class worldMapFaceToDistance : public baseView {
public:
    worldMapFaceToDistance();
    /// `way` leads from the middle of the screen to the city.
    void playAct(engine::Vec2 way, int tiles);
    void open(const engine::Value&) override { playAct({1, 1}, 24); }

private:
    engine::Node& arrow_ = child("Node_arrow");
    engine::Text& distance_;
};
