#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// The timed reward: what comes and when, and then its claim.
class timeRewardDetail : public touchBaseView {
public:
    struct Data {
        ItemId itemID = 0;
        int64_t num = 0;
        int isCanGetReward = 0;  // 1: its countdown still runs
    };
    timeRewardDetail();
    void open(const engine::Value& record) override;  // the player's own
    void initData(const Data& data);

private:
    void checkTime();
    void showClaim(bool isThere);

    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Button& claim_ = child<engine::Button>("Button_claim");
};
