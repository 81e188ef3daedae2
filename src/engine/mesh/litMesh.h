#pragma once
#include <cstdint>
#include <string>

// For meshes in space that are drawn by a program of their own.

namespace engine {
/// Sources in GLSL ES 1.00, whole: with and without a skin of at most 60 joints.
struct LitProgram {
    std::string vertBytes, noSkinedVertBytes, fragment;
};
LitProgram lightMap3d();        // by a picture of its light
LitProgram lightMapNormal3d();  // the same with a relief; wants lightPos and viewPos in the eye's space
/// By so many lights of each kind.
struct LightCounts {
    int directional = 1, point = 0, spot = 0;
    bool normalMapped = false;
};
LitProgram lightNormalMesh(const LightCounts& lights = {});

/// What the graphics driver remembers of a mesh's buffers. 0 is none.
struct VertexArray {
    uint32_t buffer_id = 0;
};
bool isVAOSupported();
VertexArray createVAO();
void deleteVAO(VertexArray array);
void bindVAO(VertexArray array);
}  // namespace engine
