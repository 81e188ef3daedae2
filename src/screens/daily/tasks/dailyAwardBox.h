#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

struct DailyBox {
    int64_t goal = 0, curGoal = 0;  // the points that it needs, and today's
    int index = 1;
    bool isReceived = false;
    bool isReached() const { return curGoal >= goal; }
    static DailyBox ofToday(int index);  // from 1
};

/// A box on the bar of points. A tap claims it, or else shows what is in it.
class dailyAwardBox : public baseView {
public:
    explicit dailyAwardBox(engine::Body body = "dailyAwardBox");
    void onMessageListener() override;
    void initWithData(const DailyBox& box);

private:
    void tapped();

    DailyBox box_;
    engine::Button& button_ = child<engine::Button>("Button_box");
    engine::Text& goal_ = child<engine::Text>("Text_goal");
    engine::Node& glow_ = child("Node_glow");
};
