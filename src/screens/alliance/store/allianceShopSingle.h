#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Two goods of the store side by side, with their prices and, where members buy, what is left of them.
class allianceShopSingle : public baseView {
public:
    static constexpr engine::Size size{640, 170};
    struct Row {
        ItemId currency = 0;  // ALLIANCE_HONOR where members buy, ALLIANCE_SCORE where officers stock
        AllianceGood left;
        std::optional<AllianceGood> right;
        bool isFirst = false;                // it has a line above
        engine::WeakRef<engine::Node> list;  // that waits for the answers
    };
    explicit allianceShopSingle(engine::Body body = "allianceShopSingle");
    void initData(const Row& row);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void updatePoint();
    void setItemData(engine::Node& half, const std::optional<AllianceGood>& good);
    void showMessage(const AllianceGood& good, engine::Node& button);
    void showBuyView(const AllianceGood& good, engine::Node& button);
    void btnReturnGoodsClick(const AllianceGood& good, engine::Node& button);
    bool isStore() const;

    Row row_;
    int64_t totalPoint_ = 0;  // that there is to pay with
    engine::Node& left_ = child("Node_item_left");
    engine::Node& right_ = child("Node_item_right");
    engine::Node& line_ = child("frame_line_top");
};
