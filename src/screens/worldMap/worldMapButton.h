#pragma once
#include "ui/baseView.h"

/// One thing that the player can do on the map.
struct MapAction {
    std::string name;  // of its button, by which guide and scripts find it
    std::string icon, text;
    engine::Fn<> run;
    std::string refusal;  // why not now: the button is dimmed, and a tap tells it
    bool looksLike(const MapAction& other) const { return name == other.name && refusal == other.refusal; }
};

/// A round button with a word under it.
class worldMapButton : public baseView {
public:
    /// `done` is called before an action that isn't refused.
    explicit worldMapButton(MapAction action, engine::Fn<> done = {});
};
