#pragma once

namespace engine {
class Node;
}

/// The pyramid's eye: a node with the pupil "Sprite_eye" and two lids, which are seen only in its opening.
namespace pyramidEye {
/// It blinks and looks around, until it is closed.
void open(engine::Node& eye, engine::Node& upperLid, engine::Node& lowerLid);
void close(engine::Node& eye, engine::Node& upperLid, engine::Node& lowerLid);
}  // namespace pyramidEye
