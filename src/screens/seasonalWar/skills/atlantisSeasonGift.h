#pragma once
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

class outAppPurchaseButtons;

/// The season's gift: it opens the last two slots for skills, and holds gold and items.
class atlantisSeasonGift : public touchBaseView {
public:
    atlantisSeasonGift();
    void onMessageListener() override;

private:
    void showRewards();
    void showPrice();
    void buy();

    engine::ScrollView& rewards_ = child<engine::ScrollView>("ScrollView_reward");
    engine::Button& buy_ = child<engine::Button>("Button_buy");
    engine::Ref<outAppPurchaseButtons> purchase_;
};
