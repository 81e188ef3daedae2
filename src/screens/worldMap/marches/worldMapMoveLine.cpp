#include "screens/worldMap/marches/worldMapMoveLine.h"

#include <glm/geometric.hpp>

#include "engine/render/canvas.h"
#include "ui/nodes/geometry.h"

using engine::Vec2;

namespace {
constexpr float arrowPitch = 26, arrowSize = 18;
constexpr uint32_t lineColours[] = {0xfff3d6, 0x8fe84a, 0xff5a4f, 0xc88aff, 0x5ab4ff, 0xffcf45, 0x63e2cc};  // by gMapMoveLineColor
}  // namespace

worldMapMoveLine::worldMapMoveLine(Vec2 start, Vec2 end) : length_(glm::distance(start, end)) {
    setPosition(start);
    setRotation(-VeskDGetAngleByPos(start, end));
    setCull(false);
    setVisible(false);
}

void worldMapMoveLine::setMoveLineColor(int colour) {
    setColour(engine::Colour::hex(lineColours[std::clamp<size_t>(size_t(colour), 1, std::size(lineColours)) - 1]));
}

void worldMapMoveLine::showMoveline(float from) {
    from_ = from * length_;
    setVisible(true);
}

void worldMapMoveLine::draw(engine::Canvas& canvas) {
    const auto [width, height] = engine::screenSize();
    const auto [nearest, farthest] =
        std::minmax({toLocal({0, 0}).x, toLocal({width, 0}).x, toLocal({0, height}).x, toLocal({width, height}).x});
    const float last = std::min(length_, farthest + arrowPitch);
    for (float x = std::ceil(std::max(from_, nearest - arrowPitch) / arrowPitch) * arrowPitch; x < last; x += arrowPitch)
        canvas.draw(*this, "march_arrow", {x - arrowSize / 2, -arrowSize / 2, arrowSize, arrowSize});
}
