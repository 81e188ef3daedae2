#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

/// The league's large clock: hours, minutes and seconds, each digit on a tile of its own.
class leagueCountdown : public baseView {
public:
    explicit leagueCountdown(engine::Body body = "leagueCountdown");
    /// A third digit for the hours shows from 100 on. Below 0 the tiles are blank.
    void setTime(int64_t seconds);

private:
    static constexpr size_t places = 7;
    std::array<engine::Node*, places> tiles_{};
    std::array<engine::Text*, places> digits_{};
    float middle_;
};
