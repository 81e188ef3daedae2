#pragma once
#include "engine/scene/node.h"

/// The line of a march: a row of arrowheads, of which only those on the screen are drawn. It stands at its start.
class worldMapMoveLine : public engine::Node {
public:
    worldMapMoveLine(engine::Vec2 start, engine::Vec2 end);
    void setMoveLineColor(int colour);  // gMapMoveLineColor
    /// From that share of its length on; until then it is hidden.
    void showMoveline(float from);

protected:
    void draw(engine::Canvas& canvas) override;

private:
    float length_, from_ = 0;
};
