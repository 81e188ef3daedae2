#include "state/worldMap/marches/way.h"

#include <optional>

#include "base/constants/mapDef.h"
#include "base/constants/worldMapDef.h"

namespace {
constexpr double blackLandDrag = 1 / gMapWarAreaSpeedRate - 1;  // what a stretch there takes more

struct Stretch {
    double from = 0, to = 1;  // shares of a line
};

std::optional<Stretch> stretchWithin(MapPlace from, MapPlace to, const TileArea& area) {
    Stretch inside;
    const auto narrow = [&](double start, double end, double least, double most) {
        if (start == end) return least <= start && start <= most;
        const double one = (least - start) / (end - start), other = (most - start) / (end - start);
        inside = {std::max(inside.from, std::min(one, other)), std::min(inside.to, std::max(one, other))};
        return inside.from <= inside.to;
    };
    const bool meets = narrow(from.x, to.x, area.first.x, area.last.x + 1) && narrow(from.y, to.y, area.first.y, area.last.y + 1);
    return meets ? std::optional(inside) : std::nullopt;
}
}  // namespace

MarchWay MarchWay::between(int64_t mapId, MapPlace from, MapPlace to) {
    using mapSyncUtilClient::serverTOClientPos;
    constexpr TileArea blackLand{serverTOClientPos({gBlackLandRect.ltX, gBlackLandRect.ltY}),
                                 serverTOClientPos({gBlackLandRect.rbX, gBlackLandRect.rbY})};
    const auto slow = kingdomClassOf(mapId) == gKingdomClassType::normal ? stretchWithin(from, to, blackLand) : std::nullopt;
    return slow ? MarchWay{from, to, slow->from, slow->to} : MarchWay{from, to};
}

double MarchWay::effort() const { return std::hypot(to.x - from.x, to.y - from.y) * (1 + blackLandDrag * (slowTo - slowFrom)); }

MapPlace MarchWay::placeAfter(double share) const {
    const double slow = slowTo - slowFrom, spent = share * (1 + blackLandDrag * slow);
    const double walked = spent - blackLandDrag * std::clamp((spent - slowFrom) * gMapWarAreaSpeedRate, 0., slow);
    return {std::lerp(from.x, to.x, walked), std::lerp(from.y, to.y, walked)};
}

bool MarchWay::crosses(const TileArea& area) const { return stretchWithin(from, to, area).has_value(); }
