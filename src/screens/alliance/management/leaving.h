#pragma once

namespace engine {
class Node;
}

/// The two ways out of one's alliance. Each tells what stands in the way, or asks before it is taken.
namespace leaving {
void askToQuit(engine::Node& button);
void askToDismiss();
}  // namespace leaving
