#pragma once
#include "ui/dialogs/commonOpenGiftView.h"
#include "ui/dialogs/dialogOptions.h"

/// The reward for points, to be claimed once there are enough.
class commonScoreBoxView : public commonOpenGiftView {
public:
    void initWithData(ScoreBoxData data);
    void createTips(const std::string& tips) { notice_.setText(tips); }
    void open(const engine::Value& record) override;
};
