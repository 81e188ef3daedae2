/*
 * Lays children out in a grid whose columns are as wide as their widest child and whose rows are
 * as high as their highest. It measures first, gives the box a size where it lacks one, and then
 * moves the children row by row. Heights grow upwards, so rows are placed from the top edge down.
 * The boxes of the children must be final before the call, as later changes aren't followed.
 */
#include "engine/layout/place.h"

namespace engine {
namespace {
/// The free space before something: all, half or none of it.
float before(float room, Align align, bool rightToLeft) {
    if (align == Align::Centre) return room / 2;
    // Start is the right side when reading right to left, End when reading left to right; Left and
    // Right never swap.
    const bool right = align == Align::Right || (align == (rightToLeft ? Align::Start : Align::End));
    return right ? room : 0;
}
float below(float room, VAlign vertical) { return vertical == VAlign::Centre ? room / 2 : vertical == VAlign::Top ? room : 0; }

float sum(const std::vector<float>& lengths, float gap) {
    // Gaps lie between lengths alone: 10, 20 and 30 with a gap of 5 make 70.
    float all = lengths.empty() ? 0 : gap * float(lengths.size() - 1);
    for (const float length : lengths) all += length;
    return all;
}
}  // namespace

void arrange(Node& box, const std::vector<Node*>& children, const Arrangement& how) {
    const size_t columns = how.columns ? std::min(size_t(how.columns), children.size()) : children.size();
    // Without children there are no columns, and the next line would divide by zero.
    if (children.empty()) return;
    // Rounds up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows.
    std::vector<float> widths(columns), heights((children.size() + columns - 1) / columns);
    for (size_t i = 0; i < children.size(); ++i) {
        const Rect place = children[i]->box();
        widths[i % columns] = std::max(widths[i % columns], place.w);
        heights[i / columns] = std::max(heights[i / columns], place.h);
    }

    const Size content{sum(widths, how.gap.x), sum(heights, how.gap.y)};
    box.setSize({box.size().w ? box.size().w : content.w, box.size().h ? box.size().h : content.h});
    const float left = before(box.size().w - content.w, how.align, how.rightToLeft);
    float top = below(box.size().h - content.h, how.vertical) + content.h;
    for (size_t row = 0; row < heights.size(); ++row) {
        // From the right, x is the right edge of the column until its width is taken off. Widths
        // 40 and 30 with a gap of 10 start at 80, so the columns begin at 40 and 0.
        float x = how.rightToLeft ? left + content.w : left;
        for (size_t column = 0; column < columns && row * columns + column < children.size(); ++column) {
            Node& child = *children[row * columns + column];
            const float width = widths[column];
            if (how.rightToLeft) x -= width;
            const Rect now = child.box();
            const Vec2 corner{x + before(width - now.w, how.align, how.rightToLeft),
                              top - heights[row] + below(heights[row] - now.h, how.vertical)};
            // A position need not be the corner of the box, so the child is shifted by the
            // distance between its present corner and the wanted one.
            child.setPosition(child.position() + corner - Vec2(now.x, now.y));
            x += how.rightToLeft ? -how.gap.x : width + how.gap.x;
        }
        top -= heights[row] + how.gap.y;
    }
}
}  // namespace engine
