#pragma once
#include "ui/baseView.h"
#include "ui/widgets/digitClock.h"

/// The league's large clock.
class leagueCountdown : public baseView {
public:
    explicit leagueCountdown(engine::Body body = "leagueCountdown");
    void setTime(int64_t seconds) { digits_.show(seconds); }

private:
    DigitClock digits_{node(), {50, 50, 88, 50, 88, 50}};
};
