#pragma once
#include "base/records/worldmap.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class QueueRoot;

/// One who marches, or the goal: his troops, his way's end, his place. The player's own march can be sped up.
class allianceWarListInfoSingle : public baseView {
public:
    explicit allianceWarListInfoSingle(engine::Body body = "allianceWarListInfoSingle");
    /// `kind`: DEFENDER shows the goal, ATTACKER the sender.
    void initData(const March& march, int kind, const QueueRoot& queueRoot);
    void resetData();

private:
    void showArmy();
    void showTime();
    void speedUp();

    std::optional<March> march_;
    Tile place_;
    engine::TimerId timer_ = 0;
    engine::Text* countdown_ = nullptr;
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& pos_ = child<engine::Text>("Text_pos");
    engine::Node& army_ = child("Node_atk");
    engine::Text& defence_ = child<engine::Text>("Text_def");
    engine::Node& time_ = child("Node_time");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedUp");
};
