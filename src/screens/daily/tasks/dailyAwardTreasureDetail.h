/*
 * A panel that shows a chest's offer and sends a purchase or a refresh for it; initWithData must
 * set chest_ and reward_ before either is sent.
 */
#pragma once
#include "base/records/activities.h"
#include "engine/widget/widgets.h"
#include "screens/daily/tasks/dailyAwardTreasure.h"
#include "ui/touchBaseView.h"

/// The offer in a chest of the day, to buy or to exchange for another.
class dailyAwardTreasureDetail : public touchBaseView {
public:
    dailyAwardTreasureDetail();
    void open(const engine::Value& record) override;  // {index}
    void onMessageListener() override;
    void initWithData(const DailyChest& chest);

private:
    // Serves as price and as test for a free refresh: free = 2 with cost = 50 gives 0, free = 0
    // gives 50.
    int64_t refreshGold() const { return reward_.free > 0 ? 0 : reward_.cost; }
    void ask(std::string_view question, int64_t gold, void (dailyAwardTreasureDetail::*agreed)());
    void refreshTapped();
    void refresh();
    void buy();
    void turnCard();

    DailyChest chest_;
    ChestOffer reward_;
    bool isNeedRefreshGoldTip = true;
    engine::Button& refresh_ = child<engine::Button>("Button_refresh");
    engine::Node& item_ = child("Panel_item");
    engine::Node& name_ = child("Node_name");
};
