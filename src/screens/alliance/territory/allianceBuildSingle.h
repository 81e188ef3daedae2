#pragma once
#include "engine/widget/widgets.h"
#include "state/alliance/territory/allianceBuild.h"
#include "ui/baseView.h"

class timerLabel;

/// A resource building of the alliance: locked, free to be built, under construction, or yielding for a while.
class allianceBuildSingle : public baseView {
public:
    explicit allianceBuildSingle(engine::Body body = "allianceBuildSingle");
    void initData(const ResourceBuilding& building);
    void open(const engine::Value& record) override;

private:
    void showClosed(std::string_view why);
    void showPlace();
    void showConstruction();
    void showYield();
    void build();
    void explain();

    ResourceBuilding building_;
    engine::Image& picture_ = child<engine::Image>("Sprite_build");
    engine::Node& description_ = child("Node_des");
    engine::Text& words_ = child<engine::Text>("Text_des");
    engine::Button& info_ = child<engine::Button>("Button_info");
    engine::Button& build_ = child<engine::Button>("Button_build");
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Node& working_ = child("Node_ing");
    engine::Text& workWord_ = child<engine::Text>("Text_ing");
    engine::Text& workTime_ = child<engine::Text>("Text_bTime");
    timerLabel& countdown_;
    engine::Text& blood_ = child<engine::Text>("Text_blood");
};
