#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// How much gold the player has, or of another currency. A tap opens the shop that sells it.
class commonGoldTop : public baseView {
public:
    struct Currency {
        std::optional<ItemId> rid;  // what it counts from now on: other things than gold change only by rcount
        std::optional<int64_t> rcount;
        engine::Fn<> handle;  // instead of the shop
    };
    explicit commonGoldTop(engine::Body body = "commonGoldTop");
    void onMessageListener() override;
    void initWithData(const Currency& data);
    void updateGold();
    int64_t getGold();

    void setUIStyle();      // on a panel
    void setMainUIStyle();  // in the main interface: larger
    void showAnimation();   // of the button that buys
    void hideAnimation();
    void setRedPoint(bool on) { redPoint_.setVisible(on); }
    void closeTouch() { openOff_ = false; }  // a tap no longer opens the shop

private:
    void refreshGoldTxt();
    void btnGoldClick();
    bool countsGold() const;

    bool openOff_ = true;
    int64_t dataGold_ = 0, oriDataGold_ = 0;  // to show; shown last, 0: the next one shows at once
    std::optional<ItemId> rid_;
    engine::Fn<> handleGoldClick_;
    engine::Image& icon_ = child<engine::Image>("Image_gold");
    engine::Text& amount_ = child<engine::Text>("Text_gold");
    engine::Button& button_ = child<engine::Button>("Button_gold");
    engine::Image& plus_ = child<engine::Image>("Image_btn");
    engine::Sprite& movingPlus_ = child<engine::Sprite>("sptite_btn");
    engine::Sprite& redPoint_ = child<engine::Sprite>("Sprite_goldRedPoint");
    engine::Image& decoration_ = child<engine::Image>("frame_chritmas_05_3");
};
