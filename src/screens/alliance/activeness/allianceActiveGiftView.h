#pragma once
#include "base/records/itemStack.h"
#include "ui/touchBaseView.h"

/// What a box of the day's activeness holds.
class allianceActiveGiftView : public touchBaseView {
public:
    allianceActiveGiftView();
    void open(const engine::Value& record) override;
    void initData(const std::vector<ItemStack>& reward, bool isReceived = false);
};

/// One of them; every second row is shaded.
class allianceActiveGiftSingle : public baseView {
public:
    struct Row {
        ItemStack gift;
        int index = 1;
    };
    explicit allianceActiveGiftSingle(engine::Body body = "allianceActiveGiftSingle");
    void initData(const Row& row);
};
