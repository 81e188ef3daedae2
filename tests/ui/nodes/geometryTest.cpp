/*
 * Checks angles, polygons, rectangles and crossing lines with small figures that can be worked out
 * by hand, then the two ways of numbering places for kingdoms: a spiral for one region type and
 * groups for the other. The last test fills the kingdom map first, since the lookups by kingdom id
 * depend on it.
 */
#include <gmock/gmock.h>

#include "base/constants/nebulaRegionDef.h"
#include "base/kingdomPointDefine.h"
#include "base/mapGeometry.h"
#include "ui/nodes/geometry.h"

using engine::Rect;
using engine::Vec2;
using testing::ElementsAre;

TEST(Geometry, PointsLinesAndRectangles) {
    EXPECT_FLOAT_EQ(VeskDGetAngleByPos({0, 0}, {0, 10}), 90);
    EXPECT_FLOAT_EQ(VeskDGetAngleByPos({0, 0}, {-10, 0}), 180);
    const Vec2 square[] = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};
    // Corners and edges count as inside.
    for (const Vec2 inside : {Vec2(5, 5), Vec2(0, 0), Vec2(0, 5)}) EXPECT_TRUE(VeskDIsPointInPolygonAll(inside, square));
    EXPECT_FALSE(VeskDIsPointInPolygonAll({11, 5}, square));
    EXPECT_TRUE(VesDIsPointInPolygon(square, {2, 7}));
    EXPECT_FALSE(VesDIsPointInPolygon(square, {12, 7}));

    const Rect rect{0, 0, 10, 10};
    EXPECT_THAT(VeskDLineIntersectRect({-5, 5}, {15, 5}, rect), ElementsAre(Vec2(10, 5), Vec2(0, 5)));  // right side first
    EXPECT_FALSE(VeskDIsLineOutRect({2, 2}, {3, 3}, rect));
    EXPECT_TRUE(VeskDIsLineOutRect({11, 0}, {20, 30}, rect));
    // The two share only the edge x = 10, which counts as meeting only when the last argument is
    // true.
    EXPECT_FALSE(VeskDRectIntersectsRect(rect, {10, 0, 10, 10}));
    EXPECT_TRUE(VeskDRectIntersectsRect(rect, {10, 0, 10, 10}, true));
    EXPECT_TRUE(VeskDRectFullInRect({2, 2, 5, 5}, rect));
    EXPECT_FALSE(VeskDRectFullInRect(rect, {0, 0, 5, 5}));
    // The result runs from -5 to 10 across and from 0 to 18 upwards, hence 15 by 18.
    EXPECT_EQ(VeskDRectMerge(rect, {-5, 8, 2, 10}), Rect(-5, 0, 15, 18));
}

TEST(MapGeometry, FindsWhereMarchesCross) {
    using namespace serviceFunctions;
    using P = glm::dvec2;
    EXPECT_EQ(getHitPoint({0, 0}, {4, 4}, {0, 4}, {4, 0}).point, P(2, 2));
    EXPECT_EQ(getHitPoint({2, 0}, {2, 4}, {0, 1}, {4, 3}).point, P(2, 2));
    EXPECT_EQ(getHitPoint({0.1, 0.2}, {0.7, 0.5}, {0.3, 0}, {0.3, 1}).point, P(0.3, 0.3));
    EXPECT_EQ(getHitPoint({0, 0}, {1, 1}, {1, 1}, {2, 0}).point, P(1, 1));  // they share only an end
    EXPECT_TRUE(getHitPoint({0, 0}, {4, 4}, {0, 1}, {4, 5}).parallel);
    // The lines would meet at (3, 3), past the end of the first segment, so there is no point.
    EXPECT_FALSE(getHitPoint({0, 0}, {1, 1}, {3, 0}, {3, 9}).point);

    EXPECT_TRUE(lineIntersectRang({-1, 1}, {1, 1}, {0, 0, 4, 4}));
    EXPECT_FALSE(lineIntersectRang({1, 1}, {2, 2}, {0, 0, 4, 4}));  // wholly inside
    EXPECT_DOUBLE_EQ(pointToLine(0, 0, 4, 0, 2, 3), 3);
    // Beyond an end the distance is taken to that end: 6 - 4 = 2, although the point lies on the
    // extended line.
    EXPECT_DOUBLE_EQ(pointToLine(0, 0, 4, 0, 6, 0), 2);
    EXPECT_DOUBLE_EQ(pointToLine(0, 0, 4, 0, -1, 1), std::sqrt(2));
    // The key is x * 10000 + y.
    EXPECT_EQ(getMapKey(595, 604), 5950604);
    EXPECT_EQ(getPosFromMapKey(5950604), (Tile{595, 604}));
}

TEST(KingdomPoints, SpiralAndGroups) {
    using namespace kingdomPointDefine;
    using namespace NEBULA_REGION_TYPE;
    // Ring r ends at (r, -r) with the index (2r + 1) squared: 9 for r = 1 and 961 for r = 15. The
    // next ring begins one step further down, so 10 is at (1, -2).
    const struct {
        Point point;
        int index;
    } spiral[] = {{{0, 0}, 1}, {{0, -1}, 2}, {{1, -1}, 9}, {{1, -2}, 10}, {{14, -15}, 842}, {{-15, -15}, 871}, {{15, -15}, 961}};
    for (const auto& [point, index] : spiral) {
        EXPECT_EQ(getKidBgPos(point.x, point.y), index);
        EXPECT_EQ(getPointByIndex(SEPARATIST_REGIME, index), point);
    }
    EXPECT_FALSE(getIndexByPoint(SEPARATIST_REGIME, {16, 0}));
    const struct {
        int index;
        Point point;
    } groups[] = {{1, {-3, 5}}, {5, {-4, 6}}, {7, {-1, 5}}, {43, {3, 2}}, {96, {3, -3}}};
    for (const auto& [index, point] : groups) EXPECT_EQ(getPointByIndex(HEGEMONY_REGION, index), point);
    EXPECT_THAT(getNeighbourKingdomsIndex(HEGEMONY_REGION, 1), ElementsAre(6, 2, 4, 10));
    // The result keeps four places, and one without a neighbour is left empty.
    EXPECT_THAT(getNeighbourKingdomsIndex(HEGEMONY_REGION, 96), ElementsAre(68, 91, 95, std::nullopt));
    EXPECT_EQ(getDir(1, 4, HEGEMONY_REGION), 1);
    EXPECT_EQ(getDir(1, 1, HEGEMONY_REGION), 3);
}

TEST(KingdomPoints, KnowsWhichKingdomStandsWhere) {
    using namespace kingdomPointDefine;
    const Region hegemony[] = {{{11, 12, 13, 14}, {21}}};
    const int64_t preparing[] = {31, 32}, kingdoms[] = {5, 11, 10001, 31, 6};
    // Kingdoms in a hegemony group, preparing ones and 10001 take no place in the spiral, so of
    // the five given only 5 and 6 count, with the indices 1 and 2.
    initHegemonyRegionMap(hegemony, preparing, kingdoms);
    EXPECT_EQ(getKingdomPointWithID(6), Point(0, -1));  // the second of the separatists
    EXPECT_THAT(getNeighbourKingdoms(6), ElementsAre(5, 0, 0, 0));
    // A group takes six indices, so 7 is the first of the second group.
    EXPECT_EQ(getKidByIndex(7, 1), 21);
    EXPECT_EQ(getKidByIndex(5, 1), 0);  // its group has four kingdoms
    EXPECT_EQ(getKingdomIDWithPoint({-3, 5}, 1), 11);
    EXPECT_EQ(getKingdomPointWithID(999), Point(10000, 10000));
    EXPECT_EQ(getKingdomPointWithID(10001), Point(0, 0));  // no home kingdom
}
