#pragma once
#include "app/game/commonView/dialogOptions.h"
#include "app/game/commonView/touchBaseView.h"
#include "engine/widget/widgets.h"

class commonPopBox;

/// What was in a gift.
class commonOpenGiftView : public touchBaseView {
public:
    commonOpenGiftView();
    void initData(const std::vector<ItemStack>& gifts, const engine::Fn<ItemId>& tapped = {});  // without it a tap tells what one is
    void open(const engine::Value& record) override;

protected:
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Button& ok_ = child<engine::Button>("Button_ok");
};

/// The reward for points, to be claimed once there are enough.
class commonScoreBoxView : public commonOpenGiftView {
public:
    void initWithData(ScoreBoxData data);
    void createTips(const std::string& tips) { notice_.setText(tips); }
    void open(const engine::Value& record) override;
};
