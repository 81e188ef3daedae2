#pragma once
#include "engine/widget/widgets.h"
#include "state/army/armyLogic.h"
#include "ui/baseView.h"

/// A level of troops on the wheel of the training screen.
class soldiersTrainScrollSingle : public baseView {
public:
    explicit soldiersTrainScrollSingle(engine::Body body = "soldiersTrainScrollSingle");
    void initData(const armyLogic::Trainable& entry, int type);  // TRAIN_TYPE

private:
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Image& level_ = child<engine::Image>("Sprite_icon");
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Node& star_ = child("Node_effect");
    engine::Node& lock_ = child("Image_lock");
    engine::Node& promotes_ = child("icon_promote");
    engine::Node& war_ = child("Node_war");
    engine::Text& warLevel_ = child<engine::Text>("Text_warLv");
};
