#pragma once
#include <optional>

/// Lets what lives on messages be drawn at most once in two seconds: a burst of changes is drawn once at its start and once after it.
class RefreshThrottle {
public:
    /// `freeSeconds`: so soon after the last time another may follow at once.
    explicit RefreshThrottle(double freeSeconds = 0) : freeSeconds_(freeSeconds) {}

    /// Whether to draw now. If not, isDue() says when.
    bool needRefresh();
    /// Asked every second, with the seconds since the last time: what waited is to be drawn now.
    bool isDue(float dt);
    bool isWaiting() const { return delay_.has_value(); }
    /// All is drawn as it stands now.
    void refreshed();

private:
    double freeSeconds_;
    std::optional<double> last_;  // when it was drawn
    std::optional<float> delay_;
};
