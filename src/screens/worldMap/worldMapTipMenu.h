#pragma once
#include "screens/worldMap/objects/mapKind.h"

/// What stands on the map keeps between the player's work at one side of the screen and the icons at the other.
float heldBetweenSides(float x, float halfWidth);

/// The menu of the chosen tile: a plate with its name above it, and its buttons on an arc below.
class worldMapTipMenu : public baseView {
public:
    /// `close` is called when a button was tapped.
    worldMapTipMenu(const MapMenu& menu, Tile tile, engine::Fn<> close);
    /// It would be made the same again.
    bool shows(const MapMenu& menu) const;
    /// What it stands around: how high its ground is on the screen, and how far its head is above the middle of that.
    struct Figure {
        float ground = 0, head = 0;
    };
    /// As far as the main interface leaves room.
    void placeAround(engine::Vec2 middle, const Figure& figure);
    /// The nearest place for the middle of that at which there is room for all.
    engine::Vec2 roomFor(engine::Vec2 middle, const Figure& figure) const;
    /// The button that does what one comes here for; null without any.
    engine::Node* mainButton() const;

private:
    void addButtons(const engine::Fn<>& close);
    float pitch() const;  // of the buttons
    float widthOfButtons() const;

    MapMenu menu_;
    engine::Node& plate_ = child("Image_plate");
    engine::Node& buttons_ = child("Node_buttons");
};
