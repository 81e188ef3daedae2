#pragma once
#include "base/records/territory.h"
#include "engine/list/virtualList.h"
#include "ui/baseView.h"

/// The alliance's buildings that burn, each with the way to it.
class allianceBuildStateNode : public baseView {
public:
    static constexpr float height = 610;
    explicit allianceBuildStateNode(engine::Body body = "allianceBuildStateNode");
    void initData(std::vector<BurningBuilding> burning);
    void open(const engine::Value& record) override;

private:
    void fillRow(engine::Node& row, const BurningBuilding& building) const;

    std::vector<BurningBuilding> burning_;
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_build");
    engine::Node& pattern_ = child("Image_member");
};
