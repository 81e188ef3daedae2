#pragma once
#include "ui/basePanel.h"
#include "ui/widgets/digitClock.h"

/// The war's large clock: the time until a stage ends. Its owner sets it every second.
class atlantisTimeNode : public basePanel {
public:
    explicit atlantisTimeNode(engine::Body body = "atlantisTimeNode");
    void open(const engine::Value& record) override;
    void setTime(std::optional<int64_t> endTime);  // server time; without one nothing changes

private:
    DigitClock digits_{child("Node_TimeCooling"), {49, 49, 85, 49, 85, 49}};
};
