#pragma once
#include <string_view>

#include "base/constants/cityBuildConstDef.h"
#include "engine/scene/node.h"

// Soldiers as the city and the map show them. Their frames are called KIND_gj_ (fights), _yd_ (walks), _sw_ (falls) + facing + _01 to _08.

namespace worldMapDefine {
using cityBuildConstDef::soldierType_BuBing, cityBuildConstDef::soldierType_QiBing;
using cityBuildConstDef::soldierType_GongjianBing, cityBuildConstDef::soldierType_ZhanChe;
inline constexpr int soldierType_JingYing = 8;  // the elite
/// How the names of its frames begin.
std::string_view getSoliderImageNameByType(int soldierType);
/// What he takes up on the ground, and how far from each other soldiers of his kind stand in a formation.
engine::Size getSoliderSize(int soldierType);
inline constexpr float armySize[] = {0, 28, 40, 28, 64, 0, 0, 0, 64};
/// The name of the eight pictures of a soldier who does that: "yd", "gj" or "sw".
std::string framesOf(int soldierType, std::string_view action, std::string_view facing);
/// Begins to paint them, for who will be seen soon.
void prepareFrames(const std::string& pattern);
/// At that share of its size. A large one is hidden until it has been painted, so that a list of them opens and scrolls at once.
void showOncePainted(engine::Sprite& picture, const std::string& frame, float share);
}  // namespace worldMapDefine

namespace worldMapFunction {
struct Facing {
    std::string_view name;  // n, s, w, wn or ws
    bool mirrored = false;  // towards the east
};
/// Where somebody looks who walks that way over the ground, which is seen at an angle.
Facing getSoliderImgAngel(engine::Vec2 from, engine::Vec2 to);
Facing getSoliderImgAngelByRotation(float degrees);  // clockwise from the north
/// Throws the node along an arc, its point first; it goes where it lands.
void createThrowAction(engine::Node& node, engine::Vec2 from, engine::Vec2 to, float delay = 0, float height = 220);
}  // namespace worldMapFunction
