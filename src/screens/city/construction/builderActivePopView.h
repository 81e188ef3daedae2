#pragma once
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;
class timerLabel;
namespace engine {
class Button;
}

/// Offers the second builder: with an item, with the weekly card, or for gold.
class builderActivePopView : public touchBaseView {
public:
    /// What is offered: item and card; card and gold; the item alone; gold alone.
    enum Style { toolAndCard = 1, cardAndGold = 2, tool = 3, gold = 4 };
    builderActivePopView();
    void open(const engine::Value& record) override;
    /// `time`: how long the builder is needed, in seconds.
    void initData(int style, const engine::Markup& message, int64_t time);

private:
    void useTool();
    void buyCard();
    void payGold();
    void arrange(int style);

    int64_t needCount_ = 1, buildTime_ = 0;  // periods, s
    engine::Text& message_ = child<engine::Text>("Text_msg");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Button& tool_ = child<engine::Button>("Button_tool");
    engine::Button& buy_ = child<engine::Button>("Button_buy");
    commonGoldNormalBtn& gold_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_gold");
};
