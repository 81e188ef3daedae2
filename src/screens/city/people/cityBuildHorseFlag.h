#pragma once
#include <optional>

#include "engine/object/types.h"

/// The roads on which a rider with a flag roams the city, and how he chooses his way: res/tables/cityRoads.csv, cityRoadAreas.csv.
/// The plan of the roads is larger than the city's ground; getGroundByIndex() says where a waypoint lies on that.
namespace cityBuildHorseFlag {
int getBeginPoint();
/// The next waypoint. He seldom turns back to the one that he came from.
int getEndPoint(int point);
engine::Vec2 getPosByIndex(int point);
engine::Vec2 getGroundByIndex(int point);
int getZorderByIndex(int point);
std::optional<int> getAreaByPos(engine::Vec2 position);
void setPrePoint(std::optional<int> point);
std::optional<int> getPrePoint();
}  // namespace cityBuildHorseFlag
