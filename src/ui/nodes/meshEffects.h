#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/mesh/mesh.h"

namespace engine {
class Cells;
class Particles;
}  // namespace engine

// What programs draw on meshes, and particles that hang on a figure.

/// Values that a program draws with, by their names in it. A text is a picture's name. Two kinds are worked out when they are set: one
/// from nothing, and a picture from that of a mesh, which is skipped without one.
using WorkedOut = std::function<engine::Uniform()>;
using PictureOfMesh = std::function<std::string(std::string_view picture)>;
using ShaderParam = std::map<std::string, std::variant<engine::Uniform, WorkedOut, PictureOfMesh>>;
/// Sets them on a node with a program of its own. What the program lacks is skipped.
void VeskDSetProgramStateParam(engine::Node& node, const ShaderParam& param, const engine::Sprite* mesh = nullptr);
/// A mesh that a program draws; without a size of its own one point large. A node that is given is filled anew.
engine::Ref<engine::MeshNode> VeskDCreateMeshNode(engine::Mesh mesh, const engine::ShaderCode& shader, const ShaderParam& param = {},
                                                  engine::Size size = {1, 1}, engine::Ref<engine::MeshNode> node = {});
struct TimeKuv {
    std::string name;
    float kU = 0, kV = 0;
};
/// Lets pictures of a program run on, so many of their widths and heights a second.
void VeskDStartUvAnimation(engine::Node& node, const std::vector<TimeKuv>& timeKuvs);

/// Water, smoke or light that a program draws on a mesh: stems in res/shaders/, and where it stands. A row of a table, too.
struct ShaderEffect {
    std::string meshData, shader, param;
    engine::Vec2 position{0}, scale{1};
    engine::Vec3 rotation{0};
    void read(const engine::Cells& cells);
};
engine::MeshNode& VeskDCreateShaderEffect(const ShaderEffect& cfg, engine::Node& target, float zOrder = 0);
/// One of res/tables/shaderEffects.csv.
engine::MeshNode& VeskDCreateShaderEffect(std::string_view name, engine::Node& target, float zOrder = 0);

/// Particles on a part of a figure (a node below it, by name), which they follow.
struct PuEffect {
    std::string_view pu;
    float scale = 1;
    engine::Vec3 pos{0}, rotation{0};
    std::string_view shader;
    ShaderParam param;
};
using PuEffects = std::map<std::string, std::vector<PuEffect>>;  // by part
/// Null, and a line in the log, when the figure lacks that part.
engine::Particles* VeskDCreateOnePu(engine::Node& target, const std::string& boneName, const PuEffect& cfg);
/// A group that the figure has already is only shown again.
void VeskDCreatePuEffect(engine::Node& target, const std::string& group, const PuEffects& cfg);
/// Several groups of a table.
void VeskDCreatePuEffectGroups(engine::Node& target, const std::vector<std::string>& groups, const std::map<std::string, PuEffects>& cfg);
/// Hides groups, or takes them away for good.
void VeskHidePuEffect(engine::Node& target, const std::vector<std::string>& groups, bool bDelete = false);
