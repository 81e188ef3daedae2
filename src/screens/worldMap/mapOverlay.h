#pragma once
#include <functional>
#include <span>

#include "ui/baseView.h"

class worldMapView;

/// Something that a feature lays over the map, registered from its own folder:
///
///     const MapOverlay skills{[] { return worldMapDefine::isInAtlantis(); }, [](worldMapView&) { return engine::create<skillBar>(); }};
///
/// It is made when a map is shown for which `shows` holds, and removed when that ends or another map comes. Its view stands on the
/// screen, below the main interface. It may also put nodes into the map's layers, and takes them away again when it leaves.
struct MapOverlay {
    using Make = std::function<engine::Ref<baseView>(worldMapView& map)>;
    MapOverlay(std::function<bool()> shows, Make make);
    MapOverlay(const MapOverlay&) = delete;
    ~MapOverlay();
    static std::span<const MapOverlay* const> all();

    std::function<bool()> shows;
    Make make;  // may give nothing
};

/// The same for a round button at the map's side. Those that show stand one above the other.
struct MapSideButton : MapOverlay {
    struct Face {
        std::string name, icon, text;  // of its node; a frame; a text's key
    };
    MapSideButton(std::function<bool()> shows, Face face, engine::Fn<> tapped);
};
