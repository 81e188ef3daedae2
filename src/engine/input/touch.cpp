#include "engine/input/touch.h"

namespace engine {
struct TouchPart {};
bool Touch::dragged(float) const { return false; }
void Touch::capture(Node&) {}
void setTouch(Node&, Touch::Mode) {}
Touch::Mode touchMode(const Node&) { return Touch::Off; }
void onTouch(Node&, std::function<bool(Touch&, Phase)>) {}
void observeTouch(Node&, Fn<Touch&, Phase>) {}
void onTap(Node&, Fn<Touch&>, TapOptions) {}
void onHold(Node&, float, Fn<Touch&>, Fn<>) {}
void setFreeTaps(bool) {}
const Touch& lastTouch(const Node&) { static const Touch none; return none; }
void onBack(std::function<bool()>) {}
void onTilt(OwnerId, Fn<Vec3>) {}
void onShake(OwnerId, Fn<>) {}
namespace input {
void press(Vec2, int) {}
void move(Vec2, int) {}
void lift(Vec2, int) {}
void wheel(Vec2, Vec2) {}
void back() {}
void type(std::string_view) {}
void key(Key) {}
void tilt(Vec3) {}
std::vector<Node*> nodesAt(Vec2) { return {}; }
void giveKeyboard(Node*, Keyboard) {}
}  // namespace input
}  // namespace engine
