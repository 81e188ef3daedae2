#pragma once
#include <functional>

#include "engine/texture/recipe.h"
#include "engine/texture/symbols.h"

namespace engine {
/// Bodies that are painted as they look from above at an angle, under one low sun. Lengths are points on the ground: x runs to the lower
/// right, y to the lower left, z up. See res/art/README.md for what they are made of.
struct Model {
    Size size;           // of the picture
    Vec2 foot;           // where the origin appears, from the lower left
    float edge = 0;      // points of ink around it
    float radius = 0;    // of its picture's corners
    std::string bodies;  // as they stand in the file, read when they are painted
};

/// All that bodies are made of. It never changes, so any thread may read it; after a change of the files there is another one.
struct ModelArt {
    Palette palette;
    Models models;
};
std::shared_ptr<const ModelArt> modelArt();

/// One triangle of a body's surface.
struct Facet {
    std::array<Vec3, 3> at, normal;
    uint16_t look = 0;
};
/// What a surface is made of.
struct Look {
    enum Grain : uint8_t { Plain, Courses, Planks, Tiles, Ribs, Leaves, Water };
    Tones tones;
    Grain grain = Plain;
    float light = 0;  // its own: lamps and windows
    bool operator==(const Look&) const;
};
struct ModelMesh {
    std::vector<Facet> facets;
    std::vector<Look> looks;
    bool lampsOnly = false;  // what shines at night, to be laid over the dark picture
};

struct ModelLook {
    Tones own;          // for what has no tone of its own
    int stage = 3;      // buildings grow: bodies may be there from one stage to another
    std::string dress;  // "wall=marble dome=flat": other tones and shapes than the model names; "look=2 show=lamps"
    std::string frame;  // its name: numbers may follow its words, see res/art/README.md
};

// Safe on any thread.
ModelMesh buildModel(const ModelArt& art, const Model& model, const ModelLook& look);
void restModels();  // gives back the room in which they were built
Bitmap paintModel(const ModelMesh& mesh, Vec2 foot, int width, int height, float pixelsPerPoint);
/// Ink of so many pixels around what shows, and warm light along the side away from the sun: it stands out from any ground.
void drawEdge(Bitmap& picture, float line);
void roundCorners(Bitmap& picture, float radius);
/// Around what is seen of the bodies: bands one above the other, from the lowest up, in points from the origin.
std::vector<Rect> bandsOf(const ModelMesh& mesh);
}  // namespace engine
