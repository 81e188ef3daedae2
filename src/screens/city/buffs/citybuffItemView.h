#pragma once
#include "screens/city/buffs/citybuffSingle.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/itemBuyScroll.h"

/// One boost: what it does, how long it still lasts, and the items that give it.
class citybuffItemView : public basePanel {
public:
    citybuffItemView();
    /// `isNewPlayer`: as a present for new lords, which no item gives.
    void initData(const CityBuffRecord& buff, bool isNewPlayer = false);
    void open(const engine::Value& record) override;  // {effect}
    void onMessageListener() override;

protected:
    virtual void update();
    void showBoost(const std::optional<Buff>& running, std::vector<ItemId> items, float extraHeight = 0);

    CityBuffRecord tableBuff_;
    itemBuyScroll& items_ = widget<itemBuyScroll>("Size_ScrollView_itemList");

private:
    void fitToScreen() override;
    void offerToEnd(bool isRunning);
    static void buyOrUse(const itemBuyScroll::Control& tapped);
    static void buy(const itemBuyScroll::Control& tapped);

    bool isNewPlayer_ = false;
    float headerHeight_ = 0;
    citybuffProgressBar& bar_;
};
