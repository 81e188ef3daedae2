#pragma once
#include <optional>
#include <string_view>

#include "engine/input/phase.h"
#include "engine/object/fn.h"
#include "engine/scene/node.h"

class baseView;
namespace engine {
class Button;
class ClipNode;
class Image;
class Panel;
class Text;
}  // namespace engine

// What screens do with the nodes of their layouts. Views bind their own children in their declarations (baseView.h).

// --- Finding

/// The first node of that name below a parent that may be missing: its children before all others, then its layout. `unNest`: only
/// children.
engine::Node* VeskDGetChildByName(const engine::Node* parent, std::string_view name, bool unNest = false);
/// Children named `stem` and a number, up to the first that is missing, which the log names. `visible` shows or hides them.
std::vector<engine::Node*> VeskDGetChildsArrayByName(const engine::Node* parent, std::string_view stem, int count, int first = 1,
                                                     std::optional<bool> visible = {});
/// The shared widget that drives a node called "..._CCS_" + its class + "_...", made if it has none yet, and with `fit` fitted to the
/// screen.
engine::Ref<baseView> VeskDGetExtendChildFromCCSByName(const engine::Node* parent, std::string_view name, bool fit = false,
                                                       float height = 960);
/// The layout in a view's container; of any other node itself.
engine::Node& VeskDGetCSBFather(engine::Node& node);

// --- Sizes and pictures

/// Fits the children of a group to the screen's height, as their names say: "Top_" keeps the distance to the top, "Center_" the share of
/// the height, "..._Size_..." and "..._ySize_..." grow by what there is more, "..._Tile_..." repeats its picture.
/// Under an advert that the screen `futureName` has, less is left. They follow a resize by themselves.
void VeskDDeviceFitOffset(engine::Node& target, float height = 960, std::string_view futureName = {});

/// Breaks a text at this width, by default its own, and gives the height that it takes.
float VeskDGetAutoHeightLabel(engine::Text& label, std::optional<float> width = {});
/// The same for a text that then keeps to that box, whatever it says later.
float VeskDGetAutoHeightLabelNew(engine::Text& label, std::optional<float> width = {});
/// The window's size, in pixels.
inline engine::Size VeskDGetWinSize() { return engine::windowPixels(); }

void VeskChangeButtonImage(engine::Button& button, std::string_view frame);  // gives it another picture
void VeskChangeSpriteImage(engine::Image& image, std::string_view frame);    // the same for an image

/// Cuts a node out in a circle, by default as wide as the node. The clip takes its place in the parent.
engine::Ref<engine::ClipNode> VeskDClipCircleImg(engine::Node& picture, std::optional<float> radius = {});
/// The same for a picture of that name; the clip is still to be placed.
engine::Ref<engine::ClipNode> VeskDClipCircleImg(std::string_view frame, std::optional<float> radius = {});

/// A field that hears touches and lets them pass, with a colour of its own if one is given.
engine::Ref<engine::Panel> VeskDCreateColorLayer(engine::Size size, std::optional<engine::Colour> colour = {});
/// Darkens the screen where that picture, in its middle, is not clear.
engine::Ref<engine::ClipNode> VeskDCreateMaskSprite(std::string_view maskName);
/// Darkens all of the screen but a circle.
engine::Ref<engine::ClipNode> VeskDCreateClipNode(engine::Vec2 hole = {480, 650}, float radius = 100);
struct SpriteButtonOptions {
    std::string name;
    bool movable = false;
    engine::Fn<engine::Node&> listener;
};
/// A picture that is tapped, and with `movable` goes with the finger.
engine::Ref<engine::Sprite> VeskDCreateButton(std::string_view imageName, const SpriteButtonOptions& options = {});

// --- Touches heard in a list that scrolls. Buttons and onTap() know all this by themselves.

/// Whether the touch is inside the list; anywhere while the tutorial runs.
bool VeskDIsNodeVisibleOnScroll(const engine::Node& node, const engine::Node& scroll, engine::Phase phase = engine::Phase::Ended);
/// Whether a touch was a tap: it ended inside, and never went far from where it began.
bool VeskDIsButtonOnScrollBack(const engine::Node& button, engine::Phase phase, const engine::Node& scroll);
