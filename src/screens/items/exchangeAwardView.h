#pragma once
#include "engine/list/scrollView.h"
#include "state/items/exchangeDataModuleAPI.h"
#include "ui/basePanel.h"

/// Trades a feast's tokens for one of several things.
class exchangeAwardView : public basePanel {
public:
    exchangeAwardView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initData(ItemId itemID);

protected:
    void fitToScreen() override;

private:
    void addRow(const Exchange& record);
    void updateRows();
    void updateRow(size_t index);
    void showSide(engine::Node& side, const ItemStack& stack, std::string_view count);
    std::optional<int64_t> leftOf(const Exchange& record) const;  // exchanges; none: as many as he can pay
    void exchange(const Exchange& record);

    ItemId itemID_ = 0;
    int64_t held_ = 0;
    std::vector<Exchange> records_;
    std::vector<engine::Node*> rows_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_exchange");
    engine::Node& single_ = child("Panel_single");
};
