#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonRedPoint;

/// So many buildings of a kind that were taken down and wait for a new place.
class allianceBuildRecycleSingle : public baseView {
public:
    explicit allianceBuildRecycleSingle(engine::Body body = "allianceBuildSingle");
    void initData(const RecycledBuilding& waiting);
    void open(const engine::Value& record) override;

private:
    void onClickBuild();

    RecycledBuilding waiting_;
    engine::Image& picture_ = child<engine::Image>("Sprite_build");
    engine::Button& build_ = child<engine::Button>("Button_build");
    engine::Node& flag_ = child("Node_flag");
    commonRedPoint& ccs_red = widget<commonRedPoint>("CCS_commonRedPoint_red");
};
