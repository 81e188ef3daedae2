#pragma once
#include "state/worldMap/marches/marchRecord.h"
#include "ui/touchBaseView.h"

/// Speeds up or recalls a march under way, by an item from the bag or one that is bought for it. It closes when that walk is over, and says
/// why if an item would be wasted on it.
class speedUpReCallBuyView : public touchBaseView {
public:
    struct Target {
        int64_t troopsID = 0;
    };
    speedUpReCallBuyView();
    /// Why no item of that kind acts on it; 0: all do.
    static ErrCode refusalOf(int itemType, const MarchRecord& march);
    /// gItemType::MARCH_SPEED_UP or MARCH_BACK.
    void initData(int itemType, Target target);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void onEnterOther() override;

private:
    void refresh();
    void showTime();
    void fill(engine::Node& row, ItemId item);
    void use(ItemId item, std::optional<int64_t> price);
    void request(ItemId item, bool buys);

    int itemType_ = 0;
    int64_t marchId_ = 0;
    std::optional<MarchRecord::Stage> stage_;
    std::vector<ItemId> items_;
    std::vector<engine::Node*> rows_ = node().findSeries("Node_item", 1, 3);
};
