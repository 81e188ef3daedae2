#pragma once
#include <cstdint>
#include <optional>

/// The realm's time. It follows the device's clock, or the engine's steps, but never back, and stays where sums with it can't overflow.
class RealmClock {
public:
    /// Goes on from the time of the save, if that is later. False when that is no time at all, and was ignored.
    bool start(bool byHand, std::optional<int64_t> saved);
    bool isByHand() const { return byHand_; }
    int64_t now();
    int64_t after(int64_t seconds);
    void move(int64_t seconds);

private:
    bool byHand_ = false;
    int64_t ahead_ = 0, latest_ = 0;
};
