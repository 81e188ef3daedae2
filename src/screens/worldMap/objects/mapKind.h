#pragma once
#include <functional>

#include "screens/worldMap/worldMapButton.h"
#include "state/worldMap/mapObject.h"

namespace engine {
class Sprite;
}

/// What stands for one object on the map, around the middle of its tiles. It is used again for others of its type.
class mapObjectView : public baseView {
public:
    using baseView::baseView;
    /// When the object comes into view, when it has changed, and once a second.
    virtual void show(const MapObject& object) = 0;
    /// What a finger touches of it: neither glow nor shield.
    virtual engine::Sprite& figure() const = 0;
    /// The shield that arches over it. Null: none.
    virtual engine::Node* shield() const { return nullptr; }
    /// The tent of whoever works or stands guard there. Null: none.
    virtual engine::Node* tent() const { return nullptr; }

    /// Name and level. The map lifts them above all pictures, so that what stands in front hides none.
    engine::Node& signs = child("Node_signs");
};

/// What a tap on an object, or on a bare tile, shows.
struct MapMenu {
    std::string title;
    std::string note;                // one line about its state, if there is something to say
    std::vector<MapAction> actions;  // in the order of reading; the guide points at the last
    std::optional<Tile> site;        // on a bare tile: the nearest one where his city has room
};

/// How the objects of one type (gMapObjTypeDef) look and what their menu offers, registered from a feature's own folder:
///
///     const MapKind campfire(gMapObjTypeDef::mapType20Campfire, [](const MapObject& fire) {
///         return MapMenu{titleOf(fire), {}, {marchAction("gather", fire, worldMapTipButtonType_caiji)}};
///     });
///
/// Its picture, size and name stand in res/tables/mapObjects.csv; only what that can't say needs a view of its own.
struct MapKind {
    using Menu = std::function<MapMenu(const MapObject& object)>;
    using MakeView = std::function<engine::Ref<mapObjectView>()>;
    MapKind(int type, Menu menu, MakeView makeView = {});

    /// A type that nobody has registered has the plain picture, and a menu with its name alone.
    static engine::Ref<mapObjectView> viewFor(int type);
    static MapMenu menuFor(const MapObject& object);
};

// --- What menus are made of

/// "Wheat Field, Lv. 3".
std::string titleOf(const MapObject& object);
/// Who holds it; empty: nobody.
std::string holderNote(const MapObject& object);
/// What is left of its life: a beast that survives a battle keeps its wounds.
std::string healthNote(const MapObject& beast, int64_t wholeLife);
/// "gather" is the button "Button_gather" with the frame "map_op_gather" and the text "map_btn_gather".
MapAction mapAction(std::string_view what, engine::Fn<> run, std::string refusal = {});
/// One that sends troops there (worldMapTipButtonType_...).
MapAction marchAction(std::string_view what, const MapObject& goal, int dispatchType, std::string refusal = {});
MapAction rallyAction(const MapObject& goal, std::string refusal = {});
/// His marches reach only the map on which his city stands: elsewhere he just looks, and a menu leaves them out.
bool canMarchTo(const MapObject& goal);
