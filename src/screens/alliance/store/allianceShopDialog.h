#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonItems;
class commonSlider;

/// What the store's dialogs have in common: a good, and how many of it.
class allianceShopDialog : public touchBaseView {
public:
    allianceShopDialog();
    void endShow() override;
    void setActionData(engine::Vec2 from);  // the picture flies in from that point of the screen

protected:
    void showGoods(ItemId item, int64_t most);  // after which the count is known
    virtual void payGoldChange(int64_t count) = 0;
    virtual void send() = 0;

    ItemId item_ = 0;
    int64_t count_ = 0;
    engine::Text& des_ = child<engine::Text>("Text_des");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Node& price_ = child("Node_gold");
    engine::Text& useless_ = child<engine::Text>("Text_useless");  // in its place
    engine::Button& button_ = child<engine::Button>("Button_Buy");

private:
    std::optional<engine::Vec2> flight_;
    commonItems& picture_;
    commonSlider& slider_;
};
