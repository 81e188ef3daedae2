#pragma once
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

/// The land under the city, painted in tiles: first what is seen.
class cityGround : public engine::Node {
public:
    cityGround();
    /// Called once, before the first frame: whatever else can be painted meanwhile.
    void onFirstDraw(engine::Fn<> fn) { firstDraw_ = std::move(fn); }

protected:
    void draw(engine::Canvas& canvas) override;

private:
    void paintAround(engine::Vec2 point);
    struct Tile {
        engine::Rect area;
        engine::Picture picture;
    };
    std::vector<Tile> tiles_;
    bool begun_ = false;
    engine::Fn<> firstDraw_;
};
