#pragma once
#include <limits>
#include <map>
#include <memory>

#include "base/records/worldmap.h"
#include "state/worldMap/mapObject.h"
#include "ui/baseView.h"
#include "ui/shownMap.h"

class MapCamera;
class MapLayer;
class MapSelection;
class StandingThings;
class mapObjectView;
class worldMapComDebugInfo;
class worldMapPlacement;
struct MapOverlay;
namespace engine {
class Text;
}

/// The map of a kingdom or a battlefield. Features add kinds of objects (objects/mapKind.h) and overlays (mapOverlay.h).
class worldMapView : public baseView, public ShownMap {
public:
    /// From below; their points are those of mapProjection.h. Another map empties them.
    enum class Layer {
        Marks,    // on the ground: outlines, the lines of marches
        Objects,  // what stands and walks, in the order of mapProjection::depthOf
        Signs,    // above all of that
    };
    struct GotoTile {
        Tile toTilePos;
        bool isSelected = false;
        bool needAction = false;  // it glides there
        std::optional<float> toScale;
    };

    worldMapView();
    ~worldMapView() override;
    /// Null while the city is shown.
    static worldMapView* shown();

    int64_t mapId() const { return mapId_; }
    const TileArea& tiles() const { return tiles_; }
    engine::Node& layer(Layer which) const { return *layers_[size_t(which)]; }
    /// The view and a margin around it: only what lies in here has nodes.
    const engine::Rect& sight() const { return sight_; }
    /// Null for what is out of sight.
    mapObjectView* viewOf(int64_t objectId) const;

    Tile getDisplayCenterTilePoint() const override;
    void gotoTilePointNew(const GotoTile& to);
    /// Keeps a node of the layers in the middle, until it goes or the player moves or taps the map. Null ends it.
    void follow(engine::Node* node) { followed_ = node; }
    std::optional<MapObject> getClosestInstanceFromManager(int type, bool havePlayer, const engine::Value& param) const override;

    /// The next tap on a tile goes there and opens no menu: a skill waits for its target. Empty ends the wait.
    void takeNextTap(engine::Fn<Tile> taker) { tapTaker_ = std::move(taker); }
    /// A skill or a placement waits for a tile: what walks on it passes its tap on.
    bool awaitsTile() const;
    void tapped(engine::Vec2 onScreen);
    /// What the player sees there, unless it stands behind that depth. Null: only the ground.
    const MapObject* objectAt(engine::Vec2 onScreen, float depth = -std::numeric_limits<float>::infinity()) const;
    /// The one that a tap there chooses.
    Tile touchedTile(engine::Vec2 onScreen) const;
    void pointAtMenu() override;
    void endPlacement();
    worldMapComDebugInfo& getDebugInfo();

    MapCamera* viewScrollView;
    MapLayer* mapLayer = nullptr;

    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;
    bool takesBack() override;  // ends a placement, or closes the menu

private:
    struct Contents;
    void showMap(int64_t mapId);
    void goTo(const MESSAGE_WORLD_MAP_GOTO_TILEPOINT& message);
    engine::Vec2 focusOf(Tile tile) const;
    void viewChanged();
    void fillSight();
    void arrangeSigns();
    void refresh();
    void refreshOverlays();
    void menuToggled();
    void pointHome();
    void pointHomeSoon();
    void followInterface();
    void followNode();

    int64_t mapId_ = 0;
    TileArea tiles_;
    engine::Rect sight_;
    std::array<engine::Node*, 3> layers_{};
    StandingThings* things_ = nullptr;  // the middle one of them
    std::unique_ptr<Contents> contents_;
    std::unique_ptr<MapSelection> selection_;
    std::map<const MapOverlay*, engine::Ref<baseView>> overlays_;
    engine::Ref<worldMapPlacement> placement_;
    engine::Ref<worldMapComDebugInfo> debugInfo_;
    engine::WeakRef<engine::Node> followed_;
    engine::Fn<Tile> tapTaker_;
    bool isNew_ = true;  // nobody has seen this map yet, so there is nothing to glide over
    engine::Node &overlayLayer_ = child("Node_overlays"), &where_ = child("Bottom_Node_where");
    engine::Node& sideButtons_ = child("Bottom_Node_buttons");
    engine::Text& coordinates_;
};
