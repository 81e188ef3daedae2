#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/object/fn.h"
#include "engine/particle/particles.h"

// Sparkle, flames and other small motion around buttons and pictures. Each returned node ends with the parent that gets it.

/// One part of an effect: particles (plist), a layout that plays (fileName) or pictures in turn (imgName, with a number in it).
struct EffectPiece {
    std::string_view plist, fileName, imgName;
    engine::Vec2 pos{0}, scale{1};
    float rotate = 0, zorder = 0;
    // For particles.
    engine::Particles::Follow posType = engine::Particles::Follow::Relative;
    float delay = 0;    // begins after so many seconds
    int tp = 0;         // how many at most, instead of what the emitter says
    float tpScale = 1;  // or so many times as many
    std::string_view name;
    bool blendOne = false;  // shines: adds its light to what is below
    bool autocull = true;   // rests while it is off the screen
    // For pictures.
    int imagNum = 1;  // the last one's number; the first is 1
    float fNum = 10;  // so many a second
};
/// All parts in one node. With `isAutoRemoveOnfinish` particles that have an end (`lasts` in emitters.csv) leave it then.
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
/// Jets of flame from a bowl: hidden until fadeIn().
class JetFire : public engine::Node {
public:
    explicit JetFire(bool isFlipX = false);
    void fadeIn(float time);
    void fadeOut(float time);

private:
    engine::Node &jet_, &sparks_;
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

/// Makes it add its light to what is below.
inline void VeskDMixtureGLONE(engine::Node& target) { target.setBlend(engine::Blend::Additive); }
void VeskDMixtureGLONEByParent(engine::Node& target);  // the same for pictures and particles in it called "G_..."
/// Looks only into plain nodes, not below pictures and widgets, and tells each part that shines.
void VeskDMixtureGLONEByParentEx(engine::Node& target, const engine::Fn<engine::Node&>& shining = {});
