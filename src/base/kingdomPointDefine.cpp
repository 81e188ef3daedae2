#include "base/kingdomPointDefine.h"

#include "base/constants/mapDef.h"
#include "base/constants/nebulaRegionDef.h"
#include "base/lists.h"

namespace kingdomPointDefine {
namespace {
constexpr int rings = 15;

struct Layout {
    std::map<int, Point> points;
    std::map<std::pair<int, int>, int> indexes;
    void add(int index, Point point) {
        points[index] = point;
        indexes[{point.x, point.y}] = index;
    }
};

Layout spiral() {
    Layout layout;
    for (int x = -rings; x <= rings; ++x)
        for (int y = -rings; y <= rings; ++y) layout.add(getKidBgPos(x, y), {x, y});
    return layout;
}

/// Four rows of four groups, each two tiles wide and three high.
Layout groups() {
    constexpr Point inGroup[] = {{1, -1}, {1, -2}, {0, -2}, {0, -1}, {0, 0}, {1, 0}};
    Layout layout;
    for (int group = 0; group < 16; ++group)
        for (int i = 0; i < 6; ++i) layout.add(group * 6 + i + 1, Point(-4 + group % 4 * 2, 6 - group / 4 * 3) + inGroup[i]);
    return layout;
}

const Layout& layoutOf(int regionType) {
    static const Layout spiralLayout = spiral(), groupLayout = groups();
    return regionType == NEBULA_REGION_TYPE::HEGEMONY_REGION ? groupLayout : spiralLayout;
}

std::map<int, std::map<int, int64_t>> kingdomsOf;  // by region id and index
std::map<int64_t, Place> places;

void put(int64_t kid, int regionId, int index) {
    kingdomsOf[regionId][index] = kid;
    places[kid] = {getRegionTypeByRegionId(regionId), regionId, index};
}

std::array<Point, 4> beside(Point p) { return {{{p.x, p.y + 1}, {p.x, p.y - 1}, {p.x - 1, p.y}, {p.x + 1, p.y}}}; }
}  // namespace

int getKidBgPos(int x, int y) {
    const int ring = std::max(std::abs(x), std::abs(y)), last = (2 * ring + 1) * (2 * ring + 1);
    if (x == -ring) return last + y - 5 * ring;
    if (x == ring) return last - y - ring;
    if (y == -ring) return last - 7 * ring - x;
    return last + x - 3 * ring;
}

void initHegemonyRegionMap(std::span<const Region> hegemony, std::span<const int64_t> preparing, std::span<const int64_t> kingdoms) {
    kingdomsOf.clear();
    places.clear();
    for (size_t region = 0; region < hegemony.size(); ++region)
        for (size_t group = 0; group < hegemony[region].size(); ++group)
            for (size_t i = 0; i < hegemony[region][group].size(); ++i)
                put(hegemony[region][group][i], int(region) + 1, int(group * 6 + i) + 1);
    for (size_t i = 0; i < preparing.size(); ++i) put(preparing[i], prepareForWar, int(i) + 1);
    int index = 0;
    for (const int64_t kid : kingdoms)
        if (GAME_KINGDOM_ID_ASSIGN::GAME.contains(kid) && !places.contains(kid)) put(kid, separatist, ++index);
}

std::optional<Place> placeOf(int64_t kid) {
    const auto found = places.find(kid);
    return found == places.end() ? std::nullopt : std::optional(found->second);
}

int getRegionTypeByRegionId(int regionId) {
    using namespace NEBULA_REGION_TYPE;
    return regionId == prepareForWar ? PREPARE_FOR_WAR : regionId == separatist ? SEPARATIST_REGIME : HEGEMONY_REGION;
}

Point getKingdomPointWithID(int64_t kid) {
    if (!kid || kingdomClassOf(kid) != gKingdomClassType::normal) return {0, 0};
    const auto place = placeOf(kid);
    return (place ? getPointByIndex(place->regionType, place->index) : std::nullopt).value_or(Point(10000, 10000));
}

std::optional<Point> getPointByIndex(int regionType, int index) {
    const auto& points = layoutOf(regionType).points;
    const auto found = points.find(index);
    return found == points.end() ? std::nullopt : std::optional(found->second);
}

std::optional<int> getIndexByPoint(int regionType, Point point) {
    const auto& indexes = layoutOf(regionType).indexes;
    const auto found = indexes.find({point.x, point.y});
    return found == indexes.end() ? std::nullopt : std::optional(found->second);
}

std::optional<int> getIndexByKid(int64_t kid, std::optional<int> regionId) {
    const auto place = placeOf(kid);
    if (!place || (regionId && *regionId != place->regionId)) return {};
    return place->index;
}

int64_t getKidByIndex(std::optional<int> index, int regionId) {
    const auto region = kingdomsOf.find(regionId);
    if (!index || region == kingdomsOf.end()) return 0;
    return valueIn(region->second, *index);
}

int64_t getKingdomIDWithPoint(Point point, int regionId) {
    return getKidByIndex(getIndexByPoint(getRegionTypeByRegionId(regionId), point), regionId);
}

std::array<std::optional<int>, 4> getNeighbourIndexByPoint(int regionType, Point point) {
    std::array<std::optional<int>, 4> indexes;
    std::ranges::transform(beside(point), indexes.begin(), [&](Point next) { return getIndexByPoint(regionType, next); });
    return indexes;
}

std::array<std::optional<int>, 4> getNeighbourKingdomsIndex(int regionType, int index) {
    const auto point = getPointByIndex(regionType, index);
    return point ? getNeighbourIndexByPoint(regionType, *point) : std::array<std::optional<int>, 4>{};
}

std::array<int64_t, 4> getNeighbourKingdomsByPoint(Point point, int regionId) {
    std::array<int64_t, 4> kingdoms{};
    std::ranges::transform(beside(point), kingdoms.begin(), [&](Point next) { return getKingdomIDWithPoint(next, regionId); });
    return kingdoms;
}

std::array<int64_t, 4> getNeighbourKingdoms(int64_t kid) {
    const auto place = placeOf(kid);
    const auto point = place ? getPointByIndex(place->regionType, place->index) : std::nullopt;
    return point ? getNeighbourKingdomsByPoint(*point, place->regionId) : std::array<int64_t, 4>{};
}

int getDir(int index1, int index2, int regionType) {
    const auto a = getPointByIndex(regionType, index1), b = getPointByIndex(regionType, index2);
    if (!a || !b) return 0;
    return a->x == b->x ? 3 : a->y == b->y ? 1 : 0;
}
}  // namespace kingdomPointDefine
