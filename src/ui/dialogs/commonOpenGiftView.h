#pragma once
#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// What was in a gift.
class commonOpenGiftView : public touchBaseView {
public:
    commonOpenGiftView();
    void initData(const std::vector<ItemStack>& gifts, const engine::Fn<ItemId>& tapped = {});  // without it a tap tells what one is
    void open(const engine::Value& record) override;

protected:
    static const std::vector<ItemStack> example;
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};
