#pragma once
#include "ui/basePanel.h"

class commonAutoScrollList;

/// The shop for money: packs of gold, then those of other currencies, sold by the phone's store.
class rechargeView : public basePanel {
public:
    rechargeView();
    void open(const engine::Value& record) override;  // {category, gift}
    void onMessageListener() override;
    /// Brings an offer into view, before or after show(). What is not on sale leaves the first ones there.
    void jumpToLimitNode(int category, int64_t id) { jumpToLimitNodeByList(category, {id}); }
    void jumpToLimitNodeByList(int category, std::vector<int64_t> ids);  // the first of them that is on sale

private:
    void showPacks();
    std::vector<int64_t> wanted_;  // offers
    commonAutoScrollList& packs_ = widget<commonAutoScrollList>("Size_VirtualList_packs");
};
