#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A way to the shop for money, set into a screen that sells one of its gifts.
class rechargeGiftNode : public baseView {
public:
    explicit rechargeGiftNode(engine::Body body = "rechargeGiftNode");
    void open(const engine::Value& record) override;  // {rechargeIDList}

private:
    std::vector<int64_t> gifts_;
    engine::Button& button_ = child<engine::Button>("Button_gift");
};
