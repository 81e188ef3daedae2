#pragma once
#include <array>

#include "engine/widget/widgets.h"

/// A large clock: hours, minutes and seconds, each digit on a tile of its own. It reads from left to right in every language.
class DigitClock {
public:
    static constexpr size_t places = 7;  // three for the hours, the first of them only from 100 hours on

    using Gaps = std::array<float, places - 1>;  // after each digit but the last
    /// `row` holds the digits "Text_num_1" to 7, and their tiles "frame_countdown_1" to 7, of which the last one is for the first digit.
    DigitClock(engine::Node& row, const Gaps& gaps);
    /// Below 0 the tiles are blank.
    void show(int64_t seconds);

    /// What stands on the tiles: the hours end at 999, and their first place is blank below 100.
    static std::string digitsOf(int64_t seconds);

private:
    void addColon(engine::Vec2 place);

    engine::Node &row_, &firstTile_;
    std::array<engine::Text*, places> digits_{};
    const float middle_, aside_;  // all make room for the first one, so that they stay in the middle
};
