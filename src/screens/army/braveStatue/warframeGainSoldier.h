#pragma once
#include "base/records/troops.h"
#include "engine/animation/animation.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// Celebrates soldiers who put on warframes and are others now.
class warframeGainSoldier : public touchBaseView {
public:
    warframeGainSoldier();
    void initData(int64_t num, ItemId newArmyId);
    /// {gained: [{id, num}]}: one after the other.
    void open(const engine::Value& record) override;

private:
    engine::Movie& addClip(std::string_view film, std::string_view place, engine::Vec2 anchor);
    void comeIn();

    engine::Movie* first_ = nullptr;
    engine::Node& centre_ = child("Center_Node");
    engine::Node& spine_ = child("Node_Spine");
    engine::Image& portrait_ = child<engine::Image>("Image_1");
};
