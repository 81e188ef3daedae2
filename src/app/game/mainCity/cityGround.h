#pragma once
#include <memory>

#include "engine/scene/node.h"
#include "engine/texture/texture.h"

class GroundPainter;

/// The land under the city, painted in tiles: first what is seen.
class cityGround : public engine::Node {
public:
    cityGround();
    /// Begins to paint around that point.
    void paintAround(engine::Vec2 point);

protected:
    void draw(engine::Canvas& canvas) override;

private:
    struct Tile {
        engine::Rect area;
        engine::Picture picture;
    };
    std::vector<Tile> tiles_;
    std::shared_ptr<const GroundPainter> painter_;
};
