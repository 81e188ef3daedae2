#pragma once

namespace engine {
class Node;
class ScrollView;
}  // namespace engine

/// Makes a panel's list, and with it the panel, as high as its rows need. What stands above the list follows; the upper part of the
/// screen stays.
void fitToRows(engine::ScrollView& list, float height);
/// The statue, where a panel has one, stands on it and takes the room up to the resources at the top of the screen.
void fitStatue(engine::Node& panel);
