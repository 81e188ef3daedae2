#pragma once
#include "engine/widget/widgets.h"
#include "screens/worldMap/objects/mapKind.h"
#include "state/worldMap/cityLook.h"

/// A city as others see it, on the map or in any screen. It obeys the player's switches for offices, prisons and war levels.
class worldMapBuildingPreview : public mapObjectView {
public:
    /// What is tried on: dresses.
    struct Change {
        std::optional<int64_t> castleSkin, nameBox;
    };

    worldMapBuildingPreview();
    void initCityData(CityData city);
    void updateData(const Change& change);
    void updateOfficeIcon();
    void updatePrisionIcon();
    void updateWarLvEffect();

    void show(const MapObject& city) override;
    engine::Sprite& figure() const override { return curCityImage; }
    engine::Node* shield() const override { return shield_.visible() ? &shield_ : nullptr; }
    void open(const engine::Value& record) override;  // "uid", else the own city

    engine::Sprite& curCityImage = child<engine::Sprite>("Sprite_castle");
    engine::Image& image_name = child<engine::Image>("Image_name");
    engine::Image& image_nameBgSkin = child<engine::Image>("Image_nameBgSkin");
    engine::Text& text_Name = child<engine::Text>("Text_name");
    engine::Image& image_level = child<engine::Image>("Image_level");
    engine::Image& image_crown = child<engine::Image>("Image_crown");
    engine::Node& warLvBaseNode = child("Image_warLvBase");
    engine::Node& warLVnode = child("Image_warLv");

private:
    void showCastle();
    void showName();

    CityData city_;
    engine::Colour nameColour_ = engine::Colour::hex(0xfff3d6);
    engine::Node& shield_ = child("Image_shield");
    engine::Node& prison_ = child("Image_prison");
    engine::Image& flag_ = child<engine::Image>("Image_flag");
    engine::Text& level_ = child<engine::Text>("Text_level");
    engine::Text& signature_ = child<engine::Text>("Text_signature");
    engine::Image& signatureBox_ = child<engine::Image>("Image_signatureBox");
};

namespace worldMapDefine {
/// The frame of a castle of that level, in a dress if it has one for the map; and a picture of it.
std::string getCityImageName(int level, int64_t dress = 0);
engine::Ref<engine::Sprite> createCityImageWithLevel(int level);
}  // namespace worldMapDefine
