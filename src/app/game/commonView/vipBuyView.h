#pragma once
#include <set>

#include "app/game/commonView/touchBaseView.h"
#include "engine/list/scrollView.h"
#include "engine/text/text.h"

/// The item shop, limited to some kinds of items: what the player has of them, to use, and what he can buy.
class vipBuyView : public touchBaseView {
public:
    vipBuyView();
    void initData(std::set<int64_t> itemTypes);  // of gItemType
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refresh();
    void tellVip();
    std::set<int64_t> itemTypes_;
    engine::Text& vip_ = child<engine::Text>("Text_vip");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_list");
    float highestList_ = list_.size().h;
};
