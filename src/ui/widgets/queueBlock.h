#pragma once
#include "base/records/queues.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonGoldNormalBtn;
class timerLabel;

/// The work that runs in a building: how long it still takes, and the ways to shorten it, with gold and with items while the bag has any.
class queueBlock : public baseView {
public:
    explicit queueBlock(engine::Body body = "queueBlock");
    /// Counts down, also after it was shortened. Another queue may follow at any time.
    void initData(const Queue& queue);
    void stop();
    void onMessageListener() override;

    void setEndListener(engine::Fn<> ended) { ended_ = std::move(ended); }             // its time is over
    void setSpeedUpListener(engine::Fn<> finished) { spedUp_ = std::move(finished); }  // a speed-up ended it
    /// A war bars the way to both buttons.
    void setForbidden(bool forbidden);
    engine::Button& goldButton() const;

private:
    void arrange();
    void speedUpWithGold();
    void speedUpWithItems();

    Queue queue_;
    bool forbidden_ = false;
    engine::Fn<> ended_, spedUp_;
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_time");
    timerLabel& time_;
    commonGoldNormalBtn& gold_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_speedUp");
    engine::Button& tools_ = child<engine::Button>("Button_speedUpTool");
};
