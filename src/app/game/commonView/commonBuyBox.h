#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/ids.h"
#include "engine/text/text.h"

class commonItemUse;
class commonPopBox;
namespace engine {
class CheckBox;
class Image;
}  // namespace engine

/// What a buy box asks. Without gold it has no price and asks for no more than a yes.
struct BuyBoxData {
    struct Parameter {
        std::optional<bool> isNeedJudge;  // false: nobody looks whether there is enough gold; true also colours the price
        ItemId itemID = 0;                // can stand for the price
        std::string icon;                 // of the price
        float width = 0;
        bool isEnough = false;
    };
    /// So many of one thing are given for so many of another.
    struct Exchange {
        int64_t curItemNum = 0;
        std::string curItemName;
        int64_t exchangeNum = 0;
        std::string toItemName;
    };

    engine::Markup msg;
    std::optional<int64_t> gold;
    std::string title;  // of the price; default: confirm
    std::optional<Parameter> parameter;
    std::optional<double> costTime;  // seconds that it takes without gold
    std::string checkTip;            // what can be ticked, mostly not to ask again
    bool isCheck = false;
    bool isInmediaGold = false;  // the tick goes for finishing at once
    std::string panelName;       // who asks: says what else the tick goes for
    std::optional<Exchange> htmlParam;
};

/// Asks before gold is spent. It answers once: MSGBOX_CALLBACK_YES when the player agreed and can pay, else _CANCEL.
class commonBuyBox : public touchBaseView {
public:
    using Handler = engine::Fn<int, bool>;  // the answer, and whether the box was ticked

    commonBuyBox();
    void initData(BuyBoxData showData);
    void open(const engine::Value& record) override;
    void setHandle(Handler handle) { answer_ = std::move(handle); }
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
    Handler answer_;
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
