#pragma once
#include <string_view>
#include <vector>

#include "engine/mesh/mesh.h"
#include "engine/particle/particles.h"

namespace engine {
class Cells;
}

// Sparkle, flames and other small motion around buttons and pictures. Each returned node ends with the parent that gets it.

/// One part of an effect: particles (plist), a layout that plays (fileName) or pictures in turn (imgName, with a number in it).
struct EffectPiece {
    std::string_view plist, fileName, imgName;
    engine::Vec2 pos{0}, scale{1};
    float rotate = 0, zorder = 0;
    // Of particles.
    engine::Particles::Follow posType = engine::Particles::Follow::Relative;
    float delay = 0;    // begins after so many seconds
    int tp = 0;         // how many at most, instead of what the emitter says
    float tpScale = 1;  // or so many times as many
    std::string_view name;
    bool blendOne = false;  // shines: adds its light to what is below
    bool autocull = true;   // rests while it is off the screen
    // Of pictures.
    int imagNum = 1;  // the last one's number; the first is 1
    float fNum = 10;  // so many a second
};
/// All parts in one node, which leaves with the last of them if `isAutoRemoveOnfinish`.
engine::Ref<engine::Node> VeskDCreateEffectNode(const std::vector<EffectPiece>& pieces, bool isAutoRemoveOnfinish = false);
/// Starts the particles of such a node again.
inline void VeskDResetEffectNode(engine::Node& node) { engine::restartParticles(node); }
inline void VeskDStopEffectNode(engine::Node& node) { engine::stopParticles(node); }  // lets them run out
/// Starts them again every `time` seconds.
void VeskDResetEffectTime(engine::Particles& target, float time);

/// Flames on both sides of a title.
void VeskDCreateFireEffectNode(engine::Node& left, engine::Node& right);
/// The shine of a button that sells; a second call changes nothing.
void VeskDRechargeBtnEffect(engine::Node& button, float scale = 2.35f, float offsetX = 4);
/// Crossed swords that strike, with or without sparks.
engine::Ref<engine::Node> VeskDGetFightingEffect(bool isShowEffect = true);
engine::Ref<engine::Node> VeskDGetFightingEffectNew();  // the newer mark of an attack
/// Jets of flame from the ground: hidden until fadeIn().
class JetFire : public engine::Node {
public:
    explicit JetFire(bool isFlipX = false);
    void fadeIn(float time);
    void fadeOut(float time);

private:
    engine::Sprite& flame_;
    engine::Node& sparks_;
};
engine::Ref<JetFire> VeskDGetCommonJetFireNode(bool isFlipX = false);  // hidden at first

struct BlinkOptions {
    float fadeOut = 1, fadeIn = 1, delay = 0.5f;  // seconds
    float beginOpacity = 1, endOpacity = 0;       // shares of the full one
};
void VeskDFadeINOUT(engine::Node& target, BlinkOptions options = {});  // blinks for ever; the last call holds

/// The outline of a map tile, `width` wide around the node; with `isAct` light runs along it.
engine::Ref<engine::Node> VeskDCreateDiamondNode(float width, bool isAct = false, std::string_view imgName = "bluelight_1.png");
/// Such an outline of plain lines; with `isAct` it grows from the middle every two seconds.
engine::Ref<engine::Node> VeskDCreateActionDiamondNode(float maxWidth, bool isAct = false, std::optional<engine::Colour> color = {},
                                                       float opacity = 255);
/// A picture that runs round an ellipse, `speed` half laps a second.
engine::Ref<engine::Node> VeskDCreateEllipseRunNode(std::string_view img, float length, float width, bool isCW = false, float speed = 1);
/// The same for a node of any kind.
engine::Ref<engine::Node> VeskDCreateEllipseRunNode(const engine::Ref<engine::Node>& img, float length, float width, bool isCW = false,
                                                    float speed = 1);
/// A picture that turns and twinkles.
engine::Ref<engine::Sprite> VeskDCreateTroopNode(std::string_view imgName);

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

/// Makes it add its light to what is below.
inline void VeskDMixtureGLONE(engine::Node& target) { target.setBlend(engine::Blend::Additive); }
void VeskDMixtureGLONEByParent(engine::Node& target);  // the same for pictures and particles in it called "G_..."
/// Looks only into plain nodes, not below pictures and widgets, and tells each part that shines.
void VeskDMixtureGLONEByParentEx(engine::Node& target, const engine::Fn<engine::Node&>& shining = {});
