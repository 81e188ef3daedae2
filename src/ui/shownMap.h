#pragma once
#include <optional>

#include "engine/object/value.h"
#include "state/worldMap/mapObject.h"

/// What helpers ask of the world map's view.
class ShownMap {
public:
    virtual Tile getDisplayCenterTilePoint() const = 0;
    /// The nearest of a type to the player's city, held by somebody or by nobody. `param` may ask for a "subType" and a "level".
    virtual std::optional<MapObject> getClosestInstanceFromManager(int type, bool havePlayer, const engine::Value& param) const = 0;
    /// The guide's hand on the main button of the menu; without one, of what stands in the middle.
    virtual void pointAtMenu() = 0;

protected:
    ~ShownMap() = default;
};

/// Null while the city is shown.
ShownMap* VeskDShownMap();
