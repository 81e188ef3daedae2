#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

/// The league's large clock: hours, minutes and seconds, each digit on a tile of its own.
class leagueCountdown : public baseView {
public:
    explicit leagueCountdown(engine::Body body = "leagueCountdown");
    /// A third digit for the hours shows from 100 on. Below 0 the tiles are blank.
    void setTime(int64_t seconds);

    /// What stands on the tiles: three places for the hours, at most 999, the first one blank below 100.
    static std::string digitsOf(int64_t seconds);
    static constexpr size_t places = 7;

private:
    std::array<engine::Node*, places> tiles_{};
    std::array<engine::Text*, places> digits_{};
    float middle_;
};
