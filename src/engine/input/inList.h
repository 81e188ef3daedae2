#pragma once

namespace engine {
class Node;
/// Whether the node stands in something that scrolls, so that a finger which drags over it may mean the list.
bool standsInList(const Node& node);
}  // namespace engine
