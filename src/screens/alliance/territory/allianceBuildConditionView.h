#pragma once
#include "state/alliance/territory/allianceBuild.h"
#include "ui/touchBaseView.h"

namespace engine {
class VirtualList;
}

/// What the alliance must reach before it can build a resource building.
class allianceBuildConditionView : public touchBaseView {
public:
    allianceBuildConditionView();
    void initData(const ResourceBuilding& building);
    void open(const engine::Value& record) override;

private:
    std::vector<BuildCondition> conditions_;
    engine::VirtualList& list_;
};

/// One of these conditions, and how far it is met.
class allianceBuildConditionSingle : public baseView {
public:
    explicit allianceBuildConditionSingle(engine::Body body = "allianceBuildConditionSingle");
    void initData(const BuildCondition& condition);
    void open(const engine::Value& record) override;
};
