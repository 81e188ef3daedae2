#pragma once
#include "base/settings.h"
#include "engine/widget/widgets.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "state/city/factionCtrl.h"
#include "ui/baseView.h"

namespace Config {
inline constexpr Setting<int64_t> MainCityView_clickPetExchangeBtn{"Game:MainCityView:clickPetExchangeBtn~integer", engine::Scope::Player};
inline constexpr Setting<int64_t> MainCityView_clickPremiumVipMallBtn{"Game:MainCityView:clickPremiumVipMallBtn~integer",
                                                                      engine::Scope::Player};
}  // namespace Config

/// A round button of the ring of operations. It is dressed for one operation after another.
class buildTipButton : public baseView {
public:
    struct Operation {
        std::optional<factionCtrl::Button> opType;
        cityBuildBaseEntity* buildEntity = nullptr;
        engine::Fn<> handler;
    };
    explicit buildTipButton(engine::Body body = "buildTipButton");
    void initWithData(Operation operation);
    void reset();
    void btnClickCallBack();
    std::string_view getOpName() const { return operation_.opType ? std::string_view(operation_.opType->OpName) : ""; }

private:
    void playSound();
    void updateTime();
    void showSpeedUpPrice();
    void greyIfInVain();
    void updateBoostGold();
    void setActive(bool active);
    void setTop(std::string_view text, bool coin);
    void setBottom(std::string_view text);
    void setGlow(std::string_view effect);  // empty: none
    int64_t kind() const { return operation_.buildEntity ? operation_.buildEntity->getBuildBid() : 0; }

    Operation operation_;
    bool isActive = true;
    uint64_t timeHandler = 0;
    engine::Button& button_ = child<engine::Button>("Button_op");
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Node& top_ = child("Node_top");
    engine::Image& coin_ = child<engine::Image>("Image_coin");
    engine::Text& textTop = child<engine::Text>("Text_top");
    const engine::Colour gold_ = textTop.style().colour;
    engine::Node& bottom_ = child("Node_bottom");
    engine::Text& textBottom = child<engine::Text>("Text_bottom");
    engine::Node& redPoint = child("Image_redPoint");
};
