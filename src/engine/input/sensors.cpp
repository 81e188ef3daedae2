#include "engine/input/touch.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
std::optional<Vec3> acceleration;  // in g; none yet

/// A change of 3.5 g within 50 ms is a shake. The next one counts after two seconds.
class ShakeDetector {
public:
    /// Whether it is shaken in this step, however many ask.
    bool judge() {
        const uint64_t now = stepCount();
        if (std::exchange(judgedIn_, now) != now) shaken_ = acceleration && now >= restsUntil_ && isJolt(now);
        if (shaken_) restsUntil_ = now + pause;
        return shaken_;
    }
    void restart() { *this = {}; }

private:
    static constexpr uint64_t pause = 120, shortest = 3;  // steps

    bool isJolt(uint64_t now) {
        if (last_ && now - lastIn_ < shortest) return false;
        const Vec3 before = std::exchange(last_, acceleration).value_or(*acceleration);
        const auto steps = float(now - std::exchange(lastIn_, now));
        return glm::length(*acceleration - before) * shortest >= 3.5f * steps;
    }

    std::optional<Vec3> last_;
    uint64_t lastIn_ = 0, judgedIn_ = 0, restsUntil_ = 0;
    bool shaken_ = false;
};
ShakeDetector detector;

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
    listen(owner, timers,
           fn ? Fn<float>([fn](float) {
               if (acceleration) fn(*acceleration);
           })
              : nullptr);
}

void onShake(OwnerId owner, Fn<> fn) {
    static std::map<OwnerId, TimerId> timers;
    if (!fn) return listen(owner, timers, nullptr);
    const bool isFirst = std::ranges::none_of(timers, [](const auto& timer) { return scheduler().pending(timer.second); });
    if (isFirst) detector.restart();
    listen(owner, timers, [fn](float) mutable {
        if (detector.judge()) fn();
    });
}

void input::tilt(Vec3 next) { acceleration = next; }
}  // namespace engine
