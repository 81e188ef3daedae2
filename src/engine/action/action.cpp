#include "engine/action/action.h"

#include "engine/action/runner.h"

namespace engine {
struct Action::Step {};
struct ActionRunner::Running {};
Action::Action(Make make) : make_(std::move(make)) {}
Action Action::ease(Ease) const { return *this; }
Action Action::rate(float) const { return *this; }
static Action nothing() { return Action([] { return std::make_shared<Action::Step>(); }); }
float eased(Ease, float progress) { return progress; }
Action moveTo(float, Vec2) { return nothing(); }
Action moveBy(float, Vec2) { return nothing(); }
Action jumpTo(float, Vec2, float, int) { return nothing(); }
Action bezierTo(float, Vec2, Vec2, Vec2) { return nothing(); }
Action scaleTo(float, Vec2) { return nothing(); }
Action scaleTo(float, float) { return nothing(); }
Action scaleBy(float, Vec2) { return nothing(); }
Action rotateTo(float, float) { return nothing(); }
Action rotateBy(float, float) { return nothing(); }
Action fadeTo(float, float) { return nothing(); }
Action fadeBy(float, float) { return nothing(); }
Action tintTo(float, Colour) { return nothing(); }
Action place(Vec2) { return nothing(); }
Action show() { return nothing(); }
Action hide() { return nothing(); }
Action removeSelf() { return nothing(); }
Action delay(float) { return nothing(); }
Action call(Fn<>) { return nothing(); }
Action tween(float, float, float, Fn<float>) { return nothing(); }
Action animate(std::string_view, int, int, float) { return nothing(); }
Action sequence(std::vector<Action>) { return nothing(); }
Action together(std::vector<Action>) { return nothing(); }
Action forever(Action) { return nothing(); }
Action repeat(int, Action) { return nothing(); }
ActionRunner::ActionRunner() = default;
ActionRunner::~ActionRunner() = default;
uint64_t ActionRunner::start(Node&, Action, int) { return 0; }
void ActionRunner::stop(int) {}
void ActionRunner::stopAll() {}
bool ActionRunner::busy() const { return false; }
bool ActionRunner::advance(Node&, float) { return false; }
}  // namespace engine
