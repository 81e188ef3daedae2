#pragma once
#include "screens/worldMap/objects/mapKind.h"

class worldMapView;
namespace engine {
class Shapes;
class Touch;
}  // namespace engine

/// A building that the player drags to where it is to stand. Its tiles are green where it may, and red where not.
class worldMapPlacement : public baseView {
public:
    worldMapPlacement(worldMapView& map, MapObject building);
    /// Null for worldMapLayInstanceTypeDef::layInstanceNone, and on a map at which he only looks.
    static engine::Ref<worldMapPlacement> of(worldMapView& map, int layInstance, const MapTarget::Lay& data);
    /// As near to that tile as the building may stand; gives where it does. The player drags it on from there.
    Tile beginNear(Tile tile);
    void moveTo(Tile tile);
    /// The map glides after it, so that the interface never covers its buttons.
    void bringIntoSight();
    void refresh();

private:
    void drag(const engine::Touch& touch);
    void confirm();

    worldMapView& map_;
    MapObject building_;
    engine::Vec2 grip_{0};  // from the finger to the middle of its top tile
    engine::Shapes& tiles_;
};

namespace mapObjUtil {
/// Shows an alliance's building of that kind on the shown map, as it would stand there, until the same tile, kind and key remove it.
/// Gives its picture; null while no map is shown.
engine::Node* createLocalAllianceBuild(int x, int y, int kind, int64_t leagueID, std::string_view key);
void removeLocalAllianceBuild(int x, int y, int kind, std::string_view key);
}  // namespace mapObjUtil
