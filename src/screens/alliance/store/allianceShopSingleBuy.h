#pragma once
#include "base/records/territory.h"
#include "screens/alliance/store/allianceShopDialog.h"

class timerLabel;

/// Buys a good with the member's honour, or puts it into the store with the alliance's points.
class allianceShopSingleBuy : public allianceShopDialog {
public:
    struct Purchase {
        ItemId itemID = 0;
        std::optional<int64_t> itemCount;  // in stock; none: as many as one can pay
        int64_t pay = 0;                   // for one
        int64_t totalPoint = 0;            // that there is to pay with
    };
    /// How many the member may still buy today with his honour; none: as many as he likes.
    static std::optional<int64_t> leftToday(ItemId item);
    allianceShopSingleBuy();
    void initData(const Purchase& purchase, ItemId currency);
    void open(const engine::Value& record) override;
    void setLimited(int64_t endTime);  // it closes when the sale does
    void setHandle(engine::Fn<> sent) { sent_ = std::move(sent); }

private:
    void payGoldChange(int64_t count) override;
    void send() override;
    int64_t showLimit(int64_t most);

    Purchase purchase_;
    ItemId currency_;
    engine::Fn<> sent_;
    engine::Text& limit_;
    timerLabel& countdown_;
};
