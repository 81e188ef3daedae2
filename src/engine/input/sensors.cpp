#include "engine/input/touch.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float jolt = 0.7f;        // change of acceleration between two steps that counts as a shake
constexpr double quietAfter = 2;    // seconds until the next shake counts

std::optional<Vec3> acceleration;  // none yet
uint64_t shakes = 0, shakenIn = 0;  // how many; the step of the last
double lastShake = -quietAfter;

/// Listeners are timers, so they pause and end with their owners, and without any nothing is done.
void listen(OwnerId owner, std::map<OwnerId, TimerId>& timers, Fn<float> each) {
    std::erase_if(timers, [&](const auto& timer) {
        if (timer.first == owner) scheduler().cancel(timer.second);
        return !scheduler().pending(timer.second);
    });
    if (each) timers[owner] = scheduler().every(owner, 0, std::move(each));
}
}  // namespace

void onTilt(OwnerId owner, Fn<Vec3> fn) {
    static std::map<OwnerId, TimerId> timers;
    listen(owner, timers, fn ? Fn<float>([fn](float) { if (acceleration) fn(*acceleration); }) : nullptr);
}

void onShake(OwnerId owner, Fn<> fn) {
    static std::map<OwnerId, TimerId> timers;
    if (!fn) return listen(owner, timers, nullptr);
    const bool isFirst = std::ranges::none_of(timers, [](const auto& timer) { return scheduler().pending(timer.second); });
    if (isFirst) acceleration.reset(), lastShake = -quietAfter;  // what nobody heard quietens nobody
    listen(owner, timers, [fn, heard = shakes](float) mutable {
        const bool isNew = std::exchange(heard, shakes) != shakes;
        if (isNew && stepCount() <= shakenIn + 1) fn();  // not what came while the owner was away
    });
}

void input::tilt(Vec3 next) {
    const Vec3 change = glm::abs(next - std::exchange(acceleration, next).value_or(next));
    if (std::max({change.x, change.y, change.z}) < jolt || steadySeconds() - lastShake < quietAfter) return;
    lastShake = steadySeconds();
    ++shakes;
    shakenIn = stepCount();
}
}  // namespace engine
