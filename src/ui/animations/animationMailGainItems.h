#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

struct GainedItem;

/// Gained items spring out of the middle into rows of four, and fly on to the lower edge.
class animationMailGainItems : public basePanel {
public:
    animationMailGainItems();
    void open(const engine::Value& record) override;
    void close(engine::Node* sender, engine::Phase phase) override;
    bool isLeaving() const override { return true; }  // from the first: no question asked meanwhile goes with it
    /// After show(). Without items it is gone at once.
    void initView(std::vector<GainedItem> itemList, std::optional<engine::Vec2> outpos = {});

private:
    engine::Ref<engine::Node> makeTile(const GainedItem& item) const;
    void scaleOut(engine::Node& tile, engine::Vec2 place, engine::Vec2 out);
    void scaleIn(engine::Node& tile, engine::Vec2 out);

    engine::Image& template_ = child<engine::Image>("Center_Image_itemBg");
};
/// Where `count` items stand, from the first row down; a row that isn't full is the last and lowest, in the middle.
std::vector<engine::Vec2> placesOfGained(size_t count);
