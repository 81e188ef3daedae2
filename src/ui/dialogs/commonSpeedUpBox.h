#pragma once
#include "base/records/queues.h"
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;
class commonPopBox;
class timerLabel;
namespace engine {
class ProgressBar;
}

struct SpeedUpOptions {
    std::string speedUpName;  // title of the button; default: finish at once
    bool isBySelf = true;     // pays and finishes; else only reports, and the caller sends a request of his own
    bool isAllianceTech = false, isMaterialFactory = false;  // have prices of their own
    std::function<double()> timeHandler;                     // seconds left of what is no queue
};
struct SpeedUpData {
    engine::Markup msg;
    engine::Fn<int, int64_t> handle;  // MSGBOX_CALLBACK_SPEEDUP when it was paid, else _CANCEL or _TIME_END; the gold shown
    std::optional<Queue> data;
    SpeedUpOptions tableArgv;
};

/// Finishes running work for gold. The price falls with the time; when that is over the box closes without one.
class commonSpeedUpBox : public touchBaseView {
public:
    commonSpeedUpBox();
    void initData(SpeedUpData data);
    void open(const engine::Value& record) override;

protected:
    virtual void openTimeUp(float dt);
    virtual void buildTimerEnd();
    virtual void btnClickCallBack();
    void exitView(int code);

    std::optional<Queue> tableQueueData;
    timerLabel& labelTime;
    commonGoldNormalBtn& btnSpeedUp = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_speedUp");

private:
    Queue asItRuns() const;
    double secondsLeft() const;
    int64_t price() const;

    SpeedUpData data_;
    bool isOwnQueue_ = false;  // else work that only its caller knows
    engine::Text& message_ = child<engine::Text>("Text_msg");
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_time");
};

/// Opens it for a queue. `handle` hears how it ended.
engine::Ref<commonSpeedUpBox> VeskDShowSpeedUpBox(const Queue& queue, engine::Fn<int, int64_t> handle = {}, const engine::Markup& msg = {},
                                                  const SpeedUpOptions& options = {});
