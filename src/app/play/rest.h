#pragma once
#include "engine/scene/node.h"

/// What a player looks at once the screen has come to rest.
namespace play {
/// The panel on top, else all that stands over city or map, and the ring over a building. City and map themselves are worlds: their signs
/// are zoomed, and pass each other and the interface.
std::vector<engine::Node*> judgedParts();
/// All of that kind that isn't hidden or faded away.
std::vector<engine::Node*> seenIn(const std::vector<engine::Node*>& parts, bool (*isWanted)(const engine::Node&));
engine::Vec4 stanceOf(const engine::Node& node);  // where it is, and how large

/// Asked once in every step, it tells when texts and buttons have come to rest; after a second at the latest.
class RestWatch {
public:
    bool hasComeToRest();

private:
    std::vector<std::pair<const engine::Node*, engine::Vec4>> stance_;
    float opacities_ = 0;  // their sum: what fades doesn't rest either
    int steps_ = 0, stillSteps_ = 0;
};
}  // namespace play
