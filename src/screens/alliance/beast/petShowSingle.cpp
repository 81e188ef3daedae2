/*
 * Shows the picture of one beast and stretches it to 1.025 of its height and back without end, 1.6
 * seconds each way.
 */
#include "screens/alliance/beast/petShowSingle.h"

#include <fmt/format.h>

#include "engine/action/action.h"
#include "ui/viewClass.h"

REGISTER_VIEW(petShowSingle)

petShowSingle::petShowSingle(engine::Body body) : baseView(furnished(std::move(body), "petShowSingle")) {
    using namespace engine;
    constexpr float breath = 1.6f;
    const auto swell = [](float to) { return scaleYTo(breath, to).ease(Ease::SineInOut); };
    picture_.run(forever(sequence({swell(1.025f), swell(1)})));
}

// Pet 3 of rank 2 takes the frame "alliance_beast_3_2".
void petShowSingle::initData(const Pet& pet) { picture_.setFrame(fmt::format("alliance_beast_{}_{}", pet.pid, pet.rank)); }
