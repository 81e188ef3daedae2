#pragma once
#include "ui/dialogs/dialogOptions.h"
#include "ui/touchBaseView.h"

class commonItemUse;
class commonPopBox;
namespace engine {
class CheckBox;
class Image;
}  // namespace engine

/// Asks before gold is spent. It answers once: MSGBOX_CALLBACK_YES when the player agreed and can pay, else _CANCEL.
class commonBuyBox : public touchBaseView {
public:
    commonBuyBox();
    void initData(BuyBoxData showData);
    void open(const engine::Value& record) override;
    void setHandle(BuyBoxHandler handle) { answer_ = std::move(handle); }
    /// Once that is more than it asks for, it closes and says so.
    void onlyAt(std::function<int64_t()> price);
    void setBtnBuy(bool isCanBuy);
    /// A second button that pays in another way.
    void setUseToolStyle(engine::Fn<int> handler, std::string_view btnLang = {});
    void updateGold();
    void onMessageListener() override;

private:
    bool judges() const;
    void setMessage();
    void setParameter(const BuyBoxData::Parameter& parameter);
    void ticked(bool isCheck);
    void confirm();
    void exitView(int result);
    void arrange();

    BuyBoxData data_;
    BuyBoxHandler answer_;
    engine::Fn<int> useTool_;
    bool paidWithItem_ = false;
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Button& buy_ = child<engine::Button>("CCS_commonItemUse_buy");
    engine::Text& caption_ = child<engine::Text>("Text_caption");
    engine::Node& price_ = child("Node_gold");
    engine::Text& gold_ = child<engine::Text>("Text_gold");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Text& message_ = child<engine::Text>("Text_msg");
    engine::Button& tool_ = child<engine::Button>("Button_useTool");
    engine::Node& time_ = child("Node_time");
    engine::Text& timeText_ = child<engine::Text>("Text_time");
    engine::Node& check_ = child("Node_check");
    engine::CheckBox& checkBox_ = child<engine::CheckBox>("CheckBox");
    engine::Text& checkTip_ = child<engine::Text>("text_check_tip");
    engine::Button& closeButton_ = child<engine::Button>("Button_close");
};

/// A question about a price: once that no longer holds, it closes and says so.
void closeWithPrice(basePanel& question, std::function<bool()> holds);
