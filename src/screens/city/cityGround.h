#pragma once
#include "engine/scene/node.h"
#include "engine/texture/texture.h"

/// The land under the city, painted in tiles when they come near the screen.
class cityGround : public engine::Node {
public:
    cityGround();
    /// Called once, before the first frame: whatever else can be painted meanwhile.
    void onFirstDraw(engine::Fn<> fn) { firstDraw_ = std::move(fn); }

protected:
    void draw(engine::Canvas& canvas) override;

private:
    struct Tile {
        engine::Rect area;
        engine::Picture picture;
        bool asked = false;
    };
    void paintTiles(const engine::Canvas& canvas);
    void paint(Tile& tile, const std::shared_ptr<const class GroundPainter>& painter);
    std::vector<Tile> tiles_;
    bool begun_ = false;
    engine::Fn<> firstDraw_;
};
