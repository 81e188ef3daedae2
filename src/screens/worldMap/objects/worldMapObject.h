#pragma once
#include "screens/worldMap/objects/mapKind.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
struct MapObjectKind;

/// Any object as res/tables/mapObjects.csv pictures it, with its level, or with its name where it can be owned.
class worldMapObject : public mapObjectView {
public:
    worldMapObject();
    void show(const MapObject& object) override;
    engine::Sprite& figure() const override { return picture_; }
    engine::Node* tent() const override;

private:
    void showLevel(const MapObject& object);
    void showOwner(const MapObject& object);

    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_picture");
    engine::Sprite& scaffold_ = child<engine::Sprite>("Sprite_scaffold");
    engine::Node& foot_ = child("Node_foot");
    engine::Image& levelStar_;
    engine::Text& level_;
    engine::Image& namePlate_;
    engine::Text& name_;
    engine::Image& holderFlag_;
};

std::string frameAtLevel(const MapObjectKind& kind, int level);
/// Shows a model so that it stands on the sprite's position.
void standOnGround(engine::Sprite& sprite, std::string_view frame);
/// Writes a name, and makes its plate as wide as it needs.
void writeOnPlate(engine::Text& text, engine::Node& plate, std::string_view name, engine::Colour colour);
