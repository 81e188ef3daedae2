#pragma once
#include <set>

#include "engine/list/scrollView.h"
#include "screens/player/vipCard.h"
#include "ui/touchBaseView.h"

/// The item shop, limited to some kinds of items: what the player has of them, to use, and what he can buy.
class vipBuyView : public touchBaseView {
public:
    vipBuyView();
    void initData(std::set<int64_t> itemTypes);  // of gItemType
    void open(const engine::Value& record) override;
    void onMessageListener() override;

protected:
    virtual void bagChanged() { refresh(); }

private:
    void fitToScreen() override { refresh(); }
    void refresh();
    void showCard();
    std::set<int64_t> itemTypes_;
    vipCard& card_ = widget<vipCard>("CCS_vipCard_card");  // of the VIP Centre alone
    float cardRoom_ = 0;
    engine::Node& well_ = child("Image_well");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_list");
};
