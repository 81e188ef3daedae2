#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The goal of a march: its picture, its name and its place, to which a tap leads.
class allianceWarCitySingle : public baseView {
public:
    explicit allianceWarCitySingle(engine::Body body = "allianceWarCitySingle");
    void initData(const MapEnd& target, const March& march);

private:
    void showPicture(engine::Ref<engine::Sprite> picture, float scale, engine::Vec2 offset);
    void showPlayer(const MapEnd& player);
    void jump();

    Tile place_;
    int64_t mapId_ = 0;
    engine::Button& button_ = child<engine::Button>("Button_jump");
    engine::Node& target_ = child("Node_target");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& pos_ = child<engine::Text>("Text_pos");
};
