/*
 * Edits finished pictures in place, whose colours are already multiplied by their alpha. Ink and
 * warm light are worked out from the alpha alone, through a copy taken before the first pixel
 * changes. Corners are cut by scaling all four channels together; if that came first, the ink
 * would follow the cut corners.
 */
#include <glm/common.hpp>

#include "engine/texture/model.h"

namespace engine {
namespace {
/// How much of each pixel a picture covers. What it shows at its edges goes on beyond them.
class Cover {
public:
    explicit Cover(const Bitmap& picture) : width_(picture.width), height_(picture.height), cover_(size_t(width_) * height_) {
        for (size_t i = 0; i < cover_.size(); ++i) cover_[i] = picture.rgba[i * 4 + 3];
    }
    // Clamping keeps a body cut off by the border from being lit there as if it ended.
    float at(int x, int y) const {
        return float(cover_[size_t(std::clamp(y, 0, height_ - 1)) * width_ + std::clamp(x, 0, width_ - 1)]) / 255;
    }

private:
    int width_, height_;
    std::vector<uint8_t> cover_;
};
}  // namespace

void drawEdge(Bitmap& picture, float line) {
    constexpr Vec3 ink{0.082f, 0.051f, 0.18f}, warm{0.5f, 0.3f, 0.13f};
    const int steps = 3 + int(line);  // into the warm light
    // Must be a copy: the loop below overwrites alpha that later pixels still look up.
    const Cover cover(picture);
    const int reach = int(std::ceil(line));
    const auto around = [&](int x, int y) {
        float most = 0;
        for (int dy = -reach; dy <= reach; ++dy)
            for (int dx = -reach; dx <= reach; ++dx)
                most = std::max(most, cover.at(x + dx, y + dy) * std::clamp(line + 0.5f - std::hypot(float(dx), float(dy)), 0.f, 1.f));
        return most;
    };
    const auto open = [&](int x, int y) {  // to the upper right, away from the sun
        float sum = 0;
        for (int i = 1; i <= steps; ++i)
            sum += 1 - cover.at(x + int(std::lround(float(i) * line * 2 / float(steps))),
                                y - int(std::lround(float(i) * line * 1.2f / float(steps))));
        return sum / float(steps);
    };
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            uint8_t* pixel = &picture.rgba[(size_t(y) * picture.width + x) * 4];
            // Ink fills only what the pixel leaves uncovered, so alpha stays within 1.
            const float own = cover.at(x, y), behind = own < 1 ? around(x, y) * (1 - own) : 0, lit = own > 0 ? open(x, y) * own : 0;
            const float alpha = own + behind;
            // Capped at alpha, as no premultiplied colour may exceed it.
            for (int part = 0; part < 3; ++part)
                pixel[part] = uint8_t(std::min(alpha, float(pixel[part]) / 255 + ink[part] * behind + warm[part] * lit) * 255 + 0.5f);
            pixel[3] = uint8_t(alpha * 255 + 0.5f);
        }
}

void roundCorners(Bitmap& picture, float radius) {
    const Vec2 half = Vec2(picture.width, picture.height) / 2.f;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            // Zero along an axis outside the corner. With radius 10, a border pixel midway has 9.5
            // and 0, so shown is 1 and it stays whole.
            const Vec2 in = glm::max(glm::abs(Vec2(x, y) + 0.5f - half) - half + radius, 0.f);  // the corner's square
            const float shown = radius + 0.5f - std::hypot(in.x, in.y);
            if (shown >= 1) continue;
            uint8_t* pixel = &picture.rgba[(size_t(y) * picture.width + x) * 4];
            for (int part = 0; part < 4; ++part) pixel[part] = uint8_t(float(pixel[part]) * std::max(0.f, shown));
        }
}
}  // namespace engine
