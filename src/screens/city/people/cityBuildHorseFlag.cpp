#include "screens/city/people/cityBuildHorseFlag.h"

#include <random>

#include "base/constants/factionDef.h"
#include "base/records/serverTime.h"
#include "engine/store/table.h"
#include "ui/playerFacts.h"

using engine::Vec2;

namespace {
struct Waypoint {
    Vec2 pos{0}, ground{0};
    int zOrder = 1;
    std::vector<int64_t> relevance;  // the ways on
};
struct Area {
    engine::Rect border;
    std::vector<int64_t> points;  // where a walk begins comes first
};
struct Roads {
    std::vector<Waypoint> points;  // number 1 first
    std::vector<Area> areas;
    const Waypoint* at(int64_t point) const { return 1 <= point && point <= int64_t(points.size()) ? &points[size_t(point) - 1] : nullptr; }
};

/// The roads of one faction's city. What can't be walked is left out, and named in the log.
Roads readRoads(std::string_view faction) {
    Roads roads;
    engine::readTable("cityRoads", [&](const engine::Cells& cells, std::string_view key) {
        if (key != faction) return;
        int number = 0;
        Waypoint& point = roads.points.emplace_back();
        cells("point", number), cells("x", point.pos.x), cells("y", point.pos.y), cells("zOrder", point.zOrder);
        cells("relevance", point.relevance), cells("groundX", point.ground.x), cells("groundY", point.ground.y);
        if (number != int(roads.points.size())) cells.fault("waypoints are numbered from 1 without gaps");
        if (point.relevance.empty()) cells.fault("no way leads on");
    });
    for (Waypoint& point : roads.points) std::erase_if(point.relevance, [&](int64_t next) { return !roads.at(next); });
    engine::readTable("cityRoadAreas", [&](const engine::Cells& cells, std::string_view key) {
        if (key != faction) return;
        Area area;
        cells("x", area.border.x), cells("y", area.border.y), cells("width", area.border.w), cells("height", area.border.h);
        cells("points", area.points);
        std::erase_if(area.points, [&](int64_t number) {
            const Waypoint* point = roads.at(number);
            const bool outside = !point || !area.border.contains(point->pos);
            if (outside) cells.fault("waypoint " + std::to_string(number) + " lies outside of its area");
            return outside;
        });
        if (area.points.empty()) return cells.fault("an area without waypoints");
        roads.areas.push_back(std::move(area));
    });
    return roads;
}

const Roads& roads() {
    static std::map<int, Roads> known;
    static int generation = engine::tableGeneration();
    if (std::exchange(generation, engine::tableGeneration()) != engine::tableGeneration()) known.clear();
    const int faction =
        VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE ? FACTION_TYPE::FACTION_BYZANTINE : FACTION_TYPE::FACTION_NORMAL;
    const auto found = known.find(faction);
    return found != known.end()
               ? found->second
               : known.emplace(faction, readRoads(faction == FACTION_TYPE::FACTION_BYZANTINE ? "byzantine" : "normal")).first->second;
}
const Waypoint& waypoint(int point) {
    static const Waypoint nowhere;
    const Waypoint* known = roads().at(point);
    return known ? *known : nowhere;
}

/// His own chance: the game's is not disturbed by it.
size_t draw(size_t count) {
    static std::mt19937 source{uint32_t(serverTime())};
    return std::uniform_int_distribution<size_t>(0, count - 1)(source);
}
std::optional<int> prePoint;
}  // namespace

int cityBuildHorseFlag::getBeginPoint() {
    const auto& areas = roads().areas;
    return areas.empty() ? 1 : int(areas[draw(areas.size())].points.front());
}

int cityBuildHorseFlag::getEndPoint(int point) {
    std::vector<int64_t> ways = waypoint(point).relevance;
    if (ways.empty()) return getBeginPoint();  // the city's roads are others now
    const auto back = prePoint ? std::ranges::find(ways, *prePoint) : ways.end();
    if (ways.size() < 2 || back == ways.end()) return int(ways.front());
    constexpr size_t turnsBack = 20;  // of 100
    if (draw(100) < turnsBack) return *prePoint;
    ways.erase(back);
    return int(ways[draw(ways.size())]);
}

Vec2 cityBuildHorseFlag::getPosByIndex(int point) { return waypoint(point).pos; }
Vec2 cityBuildHorseFlag::getGroundByIndex(int point) { return waypoint(point).ground; }
int cityBuildHorseFlag::getZorderByIndex(int point) { return waypoint(point).zOrder; }

std::optional<int> cityBuildHorseFlag::getAreaByPos(Vec2 position) {
    const auto& areas = roads().areas;
    const auto found = std::ranges::find_if(areas, [&](const Area& area) { return area.border.contains(position); });
    return found == areas.end() ? std::nullopt : std::optional(int(found - areas.begin()) + 1);
}

void cityBuildHorseFlag::setPrePoint(std::optional<int> point) { prePoint = point; }
std::optional<int> cityBuildHorseFlag::getPrePoint() { return prePoint; }
