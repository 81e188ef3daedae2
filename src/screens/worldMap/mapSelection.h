#pragma once
#include <optional>

#include "screens/worldMap/worldMapTipMenu.h"

class worldMapView;

/// The chosen tile, or the object on it: marked on the ground, with its menu on the screen.
class MapSelection {
public:
    /// `toggled` hears that a menu has come or gone.
    MapSelection(worldMapView& map, engine::Node& menuLayer, engine::Fn<> toggled);
    bool isOpen() const { return area_.has_value(); }
    void select(Tile tile);
    void clear();
    bool covers(Tile tile) const { return area_ && area_->contains(tile); }
    /// The menu follows what has changed there, and goes with its object.
    void refresh();
    void followView();
    /// The map moves until the main interface leaves room for the menu.
    void bringIntoSight();
    engine::Node* mainButton() const { return menu_ ? menu_->mainButton() : nullptr; }

private:
    MapMenu menuFor(const std::optional<MapObject>& object) const;
    TileArea areaOf(const std::optional<MapObject>& object, const MapMenu& menu) const;
    void showMenu(const MapMenu& menu);
    worldMapTipMenu::Figure figureOnScreen() const;
    int size() const { return area_->last.x - area_->first.x + 1; }

    worldMapView& map_;
    engine::Node& menuLayer_;
    engine::Fn<> toggled_;
    Tile tapped_;
    std::optional<TileArea> area_;  // that is marked
    int64_t objectId_ = 0;
    engine::Ref<engine::Node> mark_;
    engine::Ref<worldMapTipMenu> menu_;
};
