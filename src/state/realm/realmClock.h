#pragma once
#include <cstdint>
#include <optional>

/// The realm's time. It follows the device's clock, or the engine's steps, but never back, and stays where sums with it can't overflow.
/// While the device is behind, as with an empty battery on its board, the realm goes on from its own last time. Where it stays behind, as
/// after a mistyped year was set right, the next starts go on by what has passed on it, until it has caught up.
class RealmClock {
public:
    struct Device {
        int64_t time;   // what its clock shows; anybody may set that
        double steady;  // s; passes evenly
        static Device now();
    };
    /// Goes on from the time of the save, if that is later; then it was so far ahead of the device. False when that is no time at all, and
    /// was ignored.
    bool start(bool byHand, std::optional<int64_t> saved, int64_t ahead, Device device = Device::now());
    bool isByHand() const { return byHand_; }
    int64_t now(Device device = Device::now());
    /// Of the device.
    int64_t ahead(Device device = Device::now()) { return now(device) - device.time; }
    int64_t after(int64_t seconds);
    void move(int64_t seconds);

private:
    bool byHand_ = false;
    int64_t moved_ = 0, latest_ = 0;
    double latestSteady_ = 0;  // when it was `latest_`
};
