#pragma once
#include "engine/widget/widgets.h"

/// The stars of a science's level, in a row in reading order. The layout has the first one; the others are copies of it.
class ScienceStars {
public:
    enum class Shine { None, Next, All };  // Next: the one that is filled next twinkles
    ScienceStars(engine::Image& first, float apart) : first_(first), apart_(apart) {}
    void show(int filled, int most, Shine shine);
    void hide() { show(0, 0, Shine::None); }
    /// Where that star stands, from 1.
    float placeOf(int number) const;

private:
    engine::Node& star(int number);

    engine::Image& first_;
    float apart_;
    std::vector<engine::Image*> stars_;
};
