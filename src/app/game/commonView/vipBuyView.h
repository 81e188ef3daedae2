#pragma once
#include <set>

#include "app/game/commonView/touchBaseView.h"
#include "engine/list/scrollView.h"

/// The item shop, limited to some kinds of items: what the player has of them, to use, and what he can buy.
class vipBuyView : public touchBaseView {
public:
    vipBuyView();
    void initData(std::set<int64_t> itemTypes);  // of gItemType
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refresh();
    std::set<int64_t> itemTypes_;
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_list");
    const float highestList_ = list_.size().h;
};
