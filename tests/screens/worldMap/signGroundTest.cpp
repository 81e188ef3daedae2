#include "screens/worldMap/objects/signGround.h"

#include <gtest/gtest.h>

#include "engine/scene/node.h"

using engine::Rect;
using engine::Vec2;

namespace {
constexpr Rect wholeView{0, 0, 640, 960};

Sign signOf(engine::Size size) {
    const auto node = engine::create<engine::Node>();
    node->add(engine::create<engine::Node>()).setSize(size);
    return Sign(*node);
}

TEST(SignGround, ANameThatWouldHangInANeighboursShieldStandsOnItsOwnWalls) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}}, shield{{-160, -80, 320, 250}};
    const Vec2 foot(400, 600), neighbour(400, 380);
    const Sign name = signOf({160, 28});
    for (const bool isShielded : {false, true}) {
        SignGround ground(wholeView, {}, false);
        SignGround::Figure& own = ground.add({foot, castle, false});
        ground.add({neighbour, castle, false, isShielded ? shield : std::vector<Rect>{}});
        const auto place = ground.place(name, own, {});
        ASSERT_TRUE(place);
        EXPECT_EQ(name.shareOn(castle, place->fromFoot) > 0.5f, isShielded);
        EXPECT_LT(name.shareOn(shield, foot + place->fromFoot - neighbour), isShielded ? 0.1f : 1.1f);
    }
}

TEST(SignGround, ALevelMayStandNearANeighbourOnlyOnceThatHasItsOwn) {
    const std::vector<Rect> beast{{-20, -20, 40, 60}}, castle{{-310, -500, 310, 960}};
    const Sign level = signOf({30, 30});
    SignGround ground(wholeView, {}, false);
    ground.add({{310, 500}, castle, false});
    SignGround::Figure& hidden = ground.add({{300, 500}, beast, true});
    SignGround::Figure& free = ground.add({{345, 500}, beast, true});
    EXPECT_FALSE(ground.place(level, hidden, {}));
    EXPECT_TRUE(ground.place(level, free, {}));
    EXPECT_TRUE(ground.place(level, hidden, {}));
}

TEST(SignGround, AFigureHasASignAsLongAsMuchOfItIsSeen) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}};
    const Sign name = signOf({100, 28});
    for (const auto& [cover, isNamed] : {std::pair(MapCover{{380, 580, 40, 40}}, true),  // its foot alone
                                         {{{300, 550, 200, 140}}, false},
                                         {{{300, 550, 200, 140}, true}, true}}) {
        const std::vector<MapCover> covers{cover};
        SignGround ground(wholeView, covers, false);
        EXPECT_EQ(ground.place(name, ground.add({{400, 600}, castle, false}), {}).has_value(), isNamed);
    }
}

TEST(SignGround, WhatStandsBehindACastleHasNoLevel) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}}, grove{{-50, -20, 100, 100}};
    const Sign level = signOf({30, 30});
    for (const auto& [castleY, hasLevel] : {std::pair(480.f, false), {380.f, true}, {520.f, true}}) {  // the last stands behind the grove
        SignGround ground(wholeView, {}, false);
        SignGround::Figure& figure = ground.add({{300, 500}, grove, true});
        ground.add({{300, castleY}, castle, false});
        EXPECT_EQ(ground.place(level, figure, {}).has_value(), hasLevel) << castleY;
    }
}

TEST(SignGround, NoNameHidesABeast) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}}, beast{{-50, -20, 100, 60}};
    const std::vector<MapCover> bar{{{0, 560, 640, 400}}};  // only the foot of the castle is seen
    const Sign name = signOf({160, 28});
    const Vec2 foot(300, 500), below(300, 420);
    SignGround ground(wholeView, bar, false);
    SignGround::Figure& own = ground.add({foot, castle, false});
    ground.add({below, beast, true});
    const auto place = ground.place(name, own, {});
    ASSERT_TRUE(place);
    EXPECT_LT(name.shareOn(beast, foot + place->fromFoot - below), 0.3f);
}

TEST(SignGround, ANameStandsBesideTheButtonsThatHideHalfOfItsCastle) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}};
    const std::vector<MapCover> buttons{{{0, 0, 90, 960}}};
    const Sign name = signOf({200, 28});
    SignGround ground(wholeView, buttons, false);
    const auto place = ground.place(name, ground.add({{80, 500}, castle, false}), {});
    ASSERT_TRUE(place);
    EXPECT_GT(80 + place->fromFoot.x + name.box().x, 90);
}

TEST(SignGround, ALevelHangsInAShieldOnlyWhereItsFieldStandsInIt) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}}, shield{{-160, -80, 320, 250}}, field{{-40, -20, 80, 60}};
    const Sign level = signOf({30, 30});
    const Vec2 neighbour(300, 500);
    const auto isInShield = [&](Vec2 foot) {
        SignGround ground(wholeView, {}, false);
        ground.add({neighbour, castle, false, shield});
        const auto place = ground.place(level, ground.add({foot, field, true}), {});
        return place && level.shareOn(shield, foot + place->fromFoot - neighbour) > 0.5f;
    };
    EXPECT_FALSE(isInShield({300, 690}));  // right above it
    EXPECT_TRUE(isInShield({300, 640}));
}

TEST(SignGround, WhileTheMapMovesASignWithoutRoomLooksAgainOnceMoreOfItsFigureIsSeen) {
    const std::vector<Rect> castle{{-100, -50, 200, 180}};
    for (const auto& [isMoving, noRoomAt, looks] : {std::tuple(true, 1.f, false), {true, 0.5f, true}, {false, 1.f, true}}) {
        SignGround ground(wholeView, {}, isMoving);
        SignGround::Figure& figure = ground.add({{300, 500}, castle, false, {}, noRoomAt});
        EXPECT_EQ(ground.place(signOf({100, 28}), figure, {}).has_value(), looks);
    }
}
}  // namespace
