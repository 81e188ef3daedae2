#pragma once
#include "base/records/trade.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class marketResSingle;

/// Sends resources to an ally: as much of each as the market's carts can load. They drive at once.
class marketView : public basePanel {
public:
    marketView();
    void open(const engine::Value& record) override;  // {uid}
    void onMessageListener() override;
    void initView(Uid uid);

private:
    void fitToScreen() override { placeRows(); }
    void placeRows();
    void showReceiver(const CastleInfo& castle);
    void refreshHoldings();
    void singleSliderChange(bool isReleased);
    void showLoad(int64_t load, bool pulses);
    void buy(ItemId resource);
    std::vector<ItemStack> chosen() const;
    bool exceedsAllowance(const std::vector<ItemStack>& resources) const;
    void deal();
    void dispatch();

    Uid uid_ = 0;
    int64_t tax_ = 0;  // per mille
    int64_t overWeight_ = 0;
    std::optional<CastleInfo> castle_;
    std::optional<std::map<ItemId, int64_t>> leftCanGetRes_;
    bool isBetray_ = false;
    std::vector<marketResSingle*> rows_;  // of the resources that the player has unlocked
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_res");
    engine::Node& road_ = child("Image_road");
    engine::Text& load_ = child<engine::Text>("Text_load");
    const engine::Colour loadColour_ = load_.colour();
    engine::Button& deal_ = child<engine::Button>("Button_deal");
};

/// Shown in its place to who has no alliance.
class marketNoAlliance : public basePanel {
public:
    marketNoAlliance();
    void onMessageListener() override;
};
