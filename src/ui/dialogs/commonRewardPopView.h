#pragma once
#include "base/records/itemStack.h"
#include "ui/touchBaseView.h"

/// Rewards that wait to be claimed: what they are for, and one button.
class commonRewardPopView : public touchBaseView {
public:
    commonRewardPopView() : touchBaseView("commonRewardPopView") {}
    struct Data {
        std::vector<ItemStack> rewards;
        std::string description, title, buttonText;
        engine::Fn<> handle;  // the button was tapped; the pop-up has closed
    };
    void initData(Data data);
    void open(const engine::Value& record) override;
};
