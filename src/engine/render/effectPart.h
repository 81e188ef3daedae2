#pragma once
#include "engine/texture/texture.h"

namespace engine {
/// What one uniform of a program is set to. A longer list is one value for each of its places.
struct ProgramValue {
    enum Kind { Float = 1, Float2, Float3, Float4, Whole, Sampler };
    int place = -1;
    Kind kind = Float;
    Vec4 numbers{0};
    const Texture* texture = nullptr;
    bool operator==(const ProgramValue&) const = default;
};

/// A program that a node is drawn with instead of the plain one. Its inputs are those of the plain one: attributes at (vec3), uv,
/// colour (premultiplied), look; uniforms view (mat4), picture, mask, maskSize and area.
struct EffectPart {
    virtual ~EffectPart() = default;
    /// Adds all else that the program reads, as it is now. A frame in which they are the same as before is not drawn again.
    virtual void tellValues(std::vector<ProgramValue>& values) const = 0;
    uint32_t program = 0;
    bool movesVertices = false;  // then it may draw anywhere
    Rect frame{0, 0, 1, 1};      // where the picture last drawn with it lies in its texture
    Size texture{256, 256};      // pixels
};
}  // namespace engine
