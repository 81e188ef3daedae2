#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A level on a plate, with an arrow when a higher one is possible.
class cityBuildLvTip : public baseView {
public:
    explicit cityBuildLvTip(engine::Body body = "cityBuildLvTip");
    void open(const engine::Value& record) override;
    void setLv(int level);
    void setIsCanUpgrade(bool can) { up_.setVisible(can); }

private:
    engine::Text& level_ = child<engine::Text>("textLv");
    engine::Node& up_ = child("spriteBuildUp");
};
