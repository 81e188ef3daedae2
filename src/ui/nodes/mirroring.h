#pragma once
#include <cmath>
#include <string>

#include "engine/scene/node.h"
#include "engine/text/language.h"
#include "engine/text/text.h"

// Code places nodes as a reader from right to left sees them. Where the language reads from left to right, these give the mirror image;
// layouts are mirrored when they are loaded.

/// Whether the running language reads from right to left.
inline bool VeskDFIsRA() { return engine::readsRightToLeft(); }
/// The side where it begins.
namespace gLayoutAlignmentTypeDef {
inline constexpr int left = 0, right = 1;
}
inline int VeskDGetLayoutAlignment() { return VeskDFIsRA() ? gLayoutAlignmentTypeDef::right : gLayoutAlignmentTypeDef::left; }

/// A place in a parent that is `width` wide; 0 mirrors around the parent's origin.
float VeskDFPosX(float x, float width = 640);
engine::Vec2 VeskDFPoint(engine::Vec2 point, float width = 640);  // the same for a point
/// The same in the parent of that node.
float VeskDFPosX(float x, const engine::Node& node);
engine::Vec2 VeskDFPoint(engine::Vec2 point, const engine::Node& node);  // the same for a point

engine::Vec2 VeskDFAP(engine::Vec2 anchor);  // the anchor that belongs to a mirrored place
/// Mirrors a node where it stands; with `flip` also what it shows. Without a width, in its parent's.
void VeskDFTarget(engine::Node& target, std::optional<float> width = {}, bool flip = false);

/// The alignment of a text that stands right in an Arabic screen.
inline engine::Align VeskDFLabelR() { return VeskDFIsRA() ? engine::Align::Right : engine::Align::Left; }
inline engine::Align VeskDFLabelL() { return VeskDFIsRA() ? engine::Align::Left : engine::Align::Right; }  // of one that stands left there
/// A distance to the right, or an angle.
template <class Number>
Number VeskDFSign(Number number) {
    return VeskDFIsRA() ? number : -number;
}

/// A value with its sign on the side where it is read: +12 or 12+, but always 50%.
std::string VeskDFValueSuit(std::string_view value, std::string_view sign = "+");
std::string VeskDFValueSuit(double value, std::string_view sign = "+");  // the same for a number

/// Keeps a name or abbreviation in its place within an Arabic text: the mark before it, behind it, around it.
namespace directionMarks {
std::string before(std::string_view text);
std::string after(std::string_view text);
std::string around(std::string_view text);
}  // namespace directionMarks
