#pragma once
#include <optional>
#include <string_view>

#include "engine/scene/node.h"

namespace engine { class Button; class ClipNode; class Text; }

// What screens do with the nodes of their layouts.

/// Fits the children of a group to the screen's height, as their names say: "Top_" keeps the distance to the top, "Center_" the share of
/// the height, "..._Size_..." and "..._ySize_..." grow by what there is more, "..._Tile_..." repeats its picture.
void VeskDDeviceFitOffset(engine::Node& target, float height = 960);

/// Breaks a text at this width, by default its own, and gives the height that it takes.
float VeskDGetAutoHeightLabel(engine::Text& label, std::optional<float> width = {});

void VeskChangeButtonImage(engine::Button& button, std::string_view frame);

/// Cuts a node out in a circle, by default as wide as the node. The clip takes its place in the parent.
engine::Ref<engine::ClipNode> VeskDClipCircleImg(engine::Node& picture, std::optional<float> radius = {});
/// The same for a picture of that name; the clip is still to be placed.
engine::Ref<engine::ClipNode> VeskDClipCircleImg(std::string_view frame, std::optional<float> radius = {});
