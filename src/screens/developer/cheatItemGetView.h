#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonSlider;

/// How many of an item or troop a developer grants himself.
class cheatItemGetView : public touchBaseView {
public:
    /// What a caller may state otherwise.
    struct SubmitData {
        std::optional<std::string> btnText, msg;
        int64_t maxValue = 999'999, minValue = 1, curValue = 1;
    };
    cheatItemGetView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

    void initData(ItemId itemId);
    void initSubmitData(const SubmitData& data);
    /// Hands the chosen count over instead of granting.
    void setHandle(engine::Fn<int64_t> handle) { handle_ = std::move(handle); }

protected:
    bool judgeShowPanelPower() const override;

private:
    void btnClickCallBack();

    ItemId itemId_ = 0;
    int64_t asked_ = 0;  // of the realm
    engine::Fn<int64_t> handle_;
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& tip_ = child<engine::Text>("Text_tip");
    engine::Text& denominator_ = child<engine::Text>("Text_denominator");
    engine::Image& tile_ = child<engine::Image>("Image_item_bg");
    engine::Image& icon_ = child<engine::Image>("Image_item");
    engine::Button& get_ = child<engine::Button>("Button_get");
};
