#include "state/realm/realmClock.h"

#include "engine/time/clock.h"

static constexpr int64_t beginOfTime = 1750000000,  // 2025: no device was earlier, whatever its clock says
    endOfTime = 7258118400;                         // 2200

RealmClock::Device RealmClock::Device::now() { return {int64_t(engine::wallSeconds()), engine::steadySeconds()}; }

bool RealmClock::start(bool byHand, std::optional<int64_t> saved, int64_t ahead, Device device) {
    const bool isTime = !saved || (*saved >= 0 && *saved <= endOfTime);
    byHand_ = byHand;
    latest_ = isTime ? saved.value_or(beginOfTime) : beginOfTime;
    const int64_t left = latest_ - std::clamp<int64_t>(ahead, 0, latest_);  // what the device showed then
    moved_ = !byHand && left >= beginOfTime && device.time >= left ? latest_ - left : 0;
    latestSteady_ = device.steady;
    if (!byHand) return isTime;
    engine::startHandClock();
    engine::moveHandClock(std::max<int64_t>(0, latest_ - int64_t(engine::wallSeconds())));
    return isTime;
}

int64_t RealmClock::now(Device device) {
    if (device.time >= latest_) moved_ = 0;
    if (const int64_t shown = device.time + moved_; shown >= latest_ && shown <= endOfTime) {
        latest_ = shown;
        latestSteady_ = device.steady;
    } else if (const double passed = std::floor(device.steady - latestSteady_); passed > 0) {
        latest_ = std::min(latest_ + int64_t(passed), endOfTime);
        latestSteady_ += passed;
    }
    return latest_;
}

int64_t RealmClock::after(int64_t seconds) { return std::clamp(now() + std::clamp(seconds, -endOfTime, endOfTime), int64_t{0}, endOfTime); }

void RealmClock::move(int64_t seconds) {
    const int64_t before = now();
    latest_ = after(seconds);
    if (byHand_) engine::moveHandClock(latest_ - before);
    else moved_ += latest_ - before;
}
