#pragma once
#include <ft2build.h>

#include <type_traits>
#include <vector>
#include FT_OUTLINE_H

namespace engine {
/// Closed curves as the font library wants them, in 64ths of a pixel. Whether its marks and ends have a sign depends on its release.
struct Curves {
    std::vector<FT_Vector> points;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> tags;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::contours)>> ends;

    void add(float x, float y, int tag) {
        points.push_back({FT_Pos(std::lround(x)), FT_Pos(std::lround(y))});
        tags.push_back(tag);
    }
    void close() {
        const int last = int(points.size()) - 1, before = ends.empty() ? -1 : ends.back();
        if (last > before) ends.push_back(last);
    }
    FT_Outline outline() {
        FT_Outline made{};
        made.n_points = short(points.size()), made.points = points.data(), made.tags = tags.data();
        made.n_contours = short(ends.size()), made.contours = ends.data();
        return made;
    }
};
}  // namespace engine
