#pragma once
#include "engine/widget/widgets.h"
#include "state/items/activityExchangeMallRead.h"
#include "ui/baseView.h"

class commonItemAward;
class timerLabel;

/// An offer of an activity's exchange: what it gives, its price in tokens, how often it can still be made, and a reminder.
class wrathBeastExchangeSingle : public baseView {
public:
    struct Row {
        activityExchangeMallRead::Offer itemData;
        engine::Node* view = nullptr;  // the screen, which waits for the answer
    };
    explicit wrathBeastExchangeSingle(engine::Body body = "wrathBeastExchangeSingle");
    void initData(const Row& row);

protected:
    virtual int64_t secondsLeft() const;  // until it ends; 0: nothing is said
    Row row_;

private:
    int64_t leftExchangeNum() const;
    void exchange();

    commonItemAward& award_ = widget<commonItemAward>("CCS_commonItemAward_item");
    timerLabel& time_;
    engine::Button& button_ = child<engine::Button>("Button_exchange");
    engine::CheckBox& remind_ = child<engine::CheckBox>("CheckBox_remind");
};
