#pragma once
#include <cstdint>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/object/types.h"
#include "engine/store/keptWork.h"

/// Paints the land under the city from the areas and ways of res/art/ground.csv: sand, grass, water, streets, and the evening sky
/// behind it.
class GroundPainter {
public:
    GroundPainter();
    /// Safe on any thread. Pixels from the upper left of `part`, a part of the ground.
    std::vector<uint8_t> paint(engine::Rect part, int width, int height) const;
    /// What the pictures depend on.
    engine::Fingerprint about() const;

private:
    enum Layer { Grass, Earth, Paving, Street, Plaza, Water, Rock, layers };
    struct Shape {
        Layer layer;
        float width;  // of a way; 0: an area
        std::vector<engine::Vec2> points;
    };
    /// Distance to the nearest edge, below 0 inside, measured here and there.
    struct Field {
        std::vector<float> distance;
        float at(engine::Vec2 place) const;
    };
    void measure() const;
    void draw(const Shape& shape) const;
    engine::Vec3 land(engine::Vec2 at) const;
    engine::Vec3 sky(engine::Vec2 at) const;
    float noise(engine::Vec2 at) const;  // 0 to 1, smooth, for distances of about 1
    float cloud(engine::Vec2 at) const { return 0.55f * noise(at) + 0.3f * noise(at * 2.1f) + 0.15f * noise(at * 4.3f); }

    std::vector<Shape> shapes_;
    mutable std::vector<Field> fields_;  // measured when the first part is painted
    mutable std::once_flag measured_;
    std::vector<float> noise_;
};
