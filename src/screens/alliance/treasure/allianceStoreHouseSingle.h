#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/dialogs/dialogOptions.h"

class commonHead;
class timerLabel;

/// One chest of the alliance's treasure: on offer, the player's own, or an ally's.
class allianceStoreHouseSingle : public baseView {
public:
    static constexpr engine::Size size{640, 235};
    enum class Style { Offer = 1, Own, Ally };
    enum class ButtonLook { Title = 1, Price, Off, None };
    struct CellData {
        Style style = Style::Offer;
        TreasureChest data;
        int status = 0;    // gTreasureDigStatus of his own, gTreasureHelpStatus of an ally's
        int64_t time = 0;  // seconds that go with it
        ButtonLook btnStyle = ButtonLook::None;
        std::string text;
        int64_t gold = 0;
        std::optional<PriceTimer> timeData;  // the price falls
        bool isReward = false;               // the button is green
        engine::Fn<const TreasureChest&> handle;
        engine::Node* view = nullptr;  // the screen, in which tips stand
    };
    explicit allianceStoreHouseSingle(engine::Body body = "allianceStoreHouseSingle");
    void initData(const CellData& record);
    void open(const engine::Value& record) override;
    void doShowAction();  // the card unfolds
    void doFilpAction();  // it flashes and folds

private:
    void showChest();
    void showEffects();
    void showTip();
    void countDown(std::string_view key, engine::Fn<> atZero);
    void showButton();
    void showPrice(int64_t gold);

    CellData record_;
    std::map<int, std::vector<engine::Ref<engine::Node>>> effects_;  // by quality
    engine::Node& card_ = child("Panel_touch");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& helper_ = child<engine::Text>("Text_helper");
    engine::Text& tip_ = child<engine::Text>("Text_tip");
    timerLabel& countdown_;  // in that line
    engine::Image& box_ = child<engine::Image>("Image_box");
    engine::Node& headPlace_ = child("Node_head");
    commonHead& head_;
    engine::Button& button_ = child<engine::Button>("Button_box");
    engine::Node& price_ = child("Node_info");
    engine::Text& gold_ = child<engine::Text>("Text_gold");
};
