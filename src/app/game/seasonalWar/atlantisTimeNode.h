#pragma once
#include "app/game/basePanel.h"
#include "engine/widget/widgets.h"

/// The war's large clock: the time until a stage ends, digit by digit. Its owner sets it every second.
class atlantisTimeNode : public basePanel {
public:
    explicit atlantisTimeNode(engine::Body body = "atlantisTimeNode");
    void open(const engine::Value& record) override;
    void setTime(std::optional<int64_t> endTime);  // server time; without one nothing changes

private:
    engine::Node& clock_ = child("Node_TimeCooling");
    engine::Node& firstFrame_ = child("frame_countdown_7");  // of the third digit for the hours
    std::vector<engine::Text*> digits_;
};
