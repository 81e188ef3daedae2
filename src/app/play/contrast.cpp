#include "app/play/contrast.h"

#include "base/text/legible.h"
#include "engine/loop/loop.h"

using engine::Colour, engine::Rect, engine::Vec2;

namespace play {
float contrast(Colour one, Colour other) {
    constexpr float glare = 0.05f;  // of any screen
    const auto [darker, lighter] = std::minmax({brightness(one), brightness(other)});
    return (lighter + glare) / (darker + glare);
}

Ground::Ground(engine::Node& screen, engine::Text& text, Rect part) : origin_(part.x, part.y) {
    constexpr engine::Vec4 dark{0, 0, 0, 1};
    const Painted withText = paint(screen, part, dark);
    text.setVisible(false);
    ground_ = paint(screen, part, dark);
    text.setVisible(true);
    auto& pixels = ground_.pixels;
    for (size_t i = 0; i < pixels.size(); i += 4) pixels[i + 3] = std::equal(&pixels[i], &pixels[i + 3], &withText.pixels[i]) ? 0 : 255;
}

std::optional<float> Ground::contrast(Colour letters, const std::vector<Rect>& areas) const {
    constexpr float touched = 0.33f;  // share of such an area that a letter touches at least, if nothing lies over it
    int all = 0;
    std::vector<float> contrasts;
    for (const Rect& area : areas) {
        const float scale = engine::pixelsPerPoint();
        const Vec2 low = (Vec2(area.x, area.y) - origin_) * scale, high = low + Vec2(area.w, area.h) * scale;
        for (int y = std::max(0, int(low.y)); y < std::min(ground_.height, int(std::ceil(high.y))); ++y)
            for (int x = std::max(0, int(low.x)); x < std::min(ground_.width, int(std::ceil(high.x))); ++x) {
                const uint8_t* pixel =
                    &ground_.pixels[(size_t(ground_.height - 1 - y) * size_t(ground_.width) + size_t(x)) * 4];  // its rows run down
                ++all;
                if (pixel[3] > 0) contrasts.push_back(play::contrast(letters, {pixel[0], pixel[1], pixel[2]}));
            }
    }
    if (contrasts.empty() || float(contrasts.size()) < float(all) * touched) return {};
    const auto middle = contrasts.begin() + ptrdiff_t(contrasts.size() / 2);
    std::ranges::nth_element(contrasts, middle);
    return *middle;
}
}  // namespace play
