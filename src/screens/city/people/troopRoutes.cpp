#include <sstream>

#include "base/constants/factionDef.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "ui/playerFacts.h"

using engine::Vec3;

namespace {
/// Ways through the city from each site that may hold a training building: res/tables/troopRoutes.csv.
using Routes = std::map<int64_t, std::vector<Vec3>>;

Routes readRoutes(std::string_view faction) {
    Routes routes;
    engine::readTable("troopRoutes", [&](const engine::Cells& cells, std::string_view key) {
        if (key != faction) return;
        int64_t index = 0;
        std::vector<std::string> points;
        cells("index", index), cells("points", points);
        for (const std::string& point : points) {
            std::istringstream numbers(point);
            Vec3 at{0};
            if (numbers >> at.x >> at.y >> at.z) routes[index].push_back(at);
            else cells.fault("no point of a way: " + point);
        }
    });
    return routes;
}
}  // namespace

std::vector<Vec3> cityBuildFunction::GetTroopCCPointsByIndex(int64_t index) {
    static const Routes TroopsMatrix = readRoutes("normal"), TroopsMatrixBzt = readRoutes("byzantine");
    const int faction = VeskDGetFactionType();
    if (faction != FACTION_TYPE::FACTION_NORMAL && faction != FACTION_TYPE::FACTION_BYZANTINE) return {};
    return valueIn(faction == FACTION_TYPE::FACTION_BYZANTINE ? TroopsMatrixBzt : TroopsMatrix, index);
}
