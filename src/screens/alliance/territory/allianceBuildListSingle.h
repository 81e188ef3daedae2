#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The head of a section of the alliance's buildings: what it holds, how many, and whether it is unfolded.
class allianceBuildListSingle : public baseView {
public:
    /// How high the list of a gAllianceBuildUIListType is. Over what waits for a new place stands why, while it is unfolded.
    static float heightOf(int buildClass, bool isLaunched);
    explicit allianceBuildListSingle(engine::Body body = "allianceBuildListSingle");
    void initData(int buildClass, bool isLaunched);
    void open(const engine::Value& record) override;
    void setClickCallBack(engine::Fn<> tapped);

private:
    void updateBuildCount(int buildClass);
    engine::Node& head_ = child("Panel_touch");
    engine::Node& description_ = child("Node_des");
    engine::Text& count_ = child<engine::Text>("Text_count");
};
