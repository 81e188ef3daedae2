#pragma once
#include "base/records/queues.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "ui/touchBaseView.h"

class commonProgressBar;
class commonSlider;
namespace engine {
class Text;
}

/// Shortens the running dig with the speed-ups that the player has for it.
class endlessTreasureSpeedUpBox : public touchBaseView {
public:
    endlessTreasureSpeedUpBox();
    void onMessageListener() override;

private:
    void initData();
    void answered();
    void showMsgTip() const;
    void updateUseCount(int64_t count);
    void btnUseClick();
    void use(int64_t count);

    std::optional<endlessTreasureCtrl::Placed> data_;  // what is dug for
    std::optional<Queue> queue_;
    int64_t suggested_ = 1;  // that many are used without a question
    int64_t spTime_ = 0;     // s that the last use removed
    bool isColse_ = false;
    commonProgressBar& bar_ = widget<commonProgressBar>("CCS_commonProgressBar_timer");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Text& speedTime_ = child<engine::Text>("Text_speedTime");
};
