#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include <glm/vec2.hpp>

/// Where the kingdoms of a region stand in the nebula war, and who is beside whom. A kingdom has an index in its region, from 1, and the
/// region's type (NEBULA_REGION_TYPE) says at which point each index stands: a hegemony region as 16 groups of 6, the others as a spiral.
namespace kingdomPointDefine {
using Point = glm::ivec2;
using Region = std::vector<std::vector<int64_t>>;  // kingdoms by group
struct Place {
    int regionType = 0, regionId = 0, index = 0;
};

/// Regions other than the hegemony ones, whose ids are their places, from 1.
inline constexpr int prepareForWar = 101, separatist = 102;

/// The regions, as the war's controller knows them. Every other home kingdom of `kingdoms` belongs to the separatists, in that order.
void initHegemonyRegionMap(std::span<const Region> hegemony, std::span<const int64_t> preparing, std::span<const int64_t> kingdoms);

std::optional<Place> placeOf(int64_t kid);  // nothing for a kingdom without one
int getRegionTypeByRegionId(int regionId);  // a NEBULA_REGION_TYPE
/// (0, 0) for a kingdom that is no home kingdom, (10000, 10000) for one without a place.
Point getKingdomPointWithID(int64_t kid);

std::optional<Point> getPointByIndex(int regionType, int index);  // where a place lies in regions of that type
std::optional<int> getIndexByPoint(int regionType, Point point);  // and back
/// Its place in the given region, else in its own.
std::optional<int> getIndexByKid(int64_t kid, std::optional<int> regionId = {});
int64_t getKidByIndex(std::optional<int> index, int regionId);  // 0: none
int64_t getKingdomIDWithPoint(Point point, int regionId);       // 0: none

/// Up, down, left, right.
std::array<std::optional<int>, 4> getNeighbourIndexByPoint(int regionType, Point point);
std::array<std::optional<int>, 4> getNeighbourKingdomsIndex(int regionType, int index);  // the same by place
std::array<int64_t, 4> getNeighbourKingdomsByPoint(Point point, int regionId);           // the kingdoms there, 0 for none
std::array<int64_t, 4> getNeighbourKingdoms(int64_t kid);                                // the same by kingdom
/// 1: side by side in a row, 3: in a column, 0: neither.
int getDir(int index1, int index2, int regionType);

/// The place of a point in the spiral, whose centre is 1.
int getKidBgPos(int x, int y);
}  // namespace kingdomPointDefine
