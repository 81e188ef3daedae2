#pragma once
#include "base/records/wardrobe.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A look in the wheel of the wardrobe, with its variants. The collection's grid shows them too.
struct WheelEntry {
    enum Tab { shop = 1, bag = 2 };
    int index = 0;  // in the order of their first appearance
    int64_t subType = 0;
    int dressType = 1;  // gDressType as a number
    int selType = shop;
    std::vector<DressRecord> data;  // the variants
    int64_t sortIndex = 0;
    bool isNew = false;  // a variant's item has the bag's new mark

    bool isActive() const { return std::ranges::any_of(data, &DressRecord::active); }  // worn
};

/// Its tile: the icon with a badge for its quality, and in the bag's tab marks for what is worn, new or ends.
class castleWheelNode : public baseView {
public:
    static constexpr float nodeWidth = 138, nodeHeight = 138;

    explicit castleWheelNode(engine::Body body = "castleWheelNode");
    void initData(const WheelEntry& data);
    void updateRedPoint(bool isNew);

    // The wheel moves and fades what the tile shows, not the tile itself.
    void setContentScale(float scale) { content_.setScale({scale, scale}); }
    void setContentOffset(std::optional<float> x, std::optional<float> y);
    void setContentOpacity(float opacity) { content_.setOpacity(opacity); }

    engine::Image& iconItem = child<engine::Image>("icon_item");

private:
    void showIcon(const WheelEntry& data);

    engine::Node& content_ = child("contentNode");
    engine::Image& badge_ = child<engine::Image>("icon_tag");
    engine::Node& worn_ = child("icon_g");
    engine::Node& red_ = child("Sprite_red");
    engine::Node& timed_ = child("Sprite_time");
};
