#include "engine/layout/layout.h"

namespace engine {
struct Timeline::State {};
Ref<Node> loadLayout(std::string_view) { return nullptr; }
bool hasLayout(std::string_view) { return false; }
Timeline::Timeline() = default;
Timeline::~Timeline() = default;
Ref<Timeline> Timeline::load(std::string_view, Node&) { return nullptr; }
void Timeline::play(bool, int, int) {}
void Timeline::holdAt(int) {}
void Timeline::setPaused(bool) {}
void Timeline::setSpeed(float) {}
int Timeline::frame() const { return 0; }
void Timeline::onEvent(Fn<const std::string&>) {}
void Timeline::onEnd(Fn<>) {}
bool Timeline::advance(float) { return false; }
}  // namespace engine
