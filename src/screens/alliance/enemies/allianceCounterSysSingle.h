#pragma once
#include "base/records/allianceEvents.h"
#include "base/settings.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

namespace Config {
inline constexpr Setting<bool> Guide_allianceCounterSys{"Game:Guide:allianceCounterSys~bool"};
}  // namespace Config

/// An enemy in one of the two lists. The player's own ones slide open, to be pinned or deleted.
class allianceCounterSysSingle : public baseView {
public:
    explicit allianceCounterSysSingle(engine::Body body = "allianceCounterSysSingle");
    void onMessageListener() override;
    void initData(const CounterEnemy& data, int type, int index);

private:
    void touched(engine::Touch& touch, engine::Phase phase);
    void dragged(engine::Touch& touch);
    void snap();
    void tapped();
    float slid() const { return move_.position().x - restX_; }
    void placeSlid(float by) { move_.setPosition({restX_ + by, move_.position().y}); }
    void slideTo(bool open);
    void stopSlide();
    void remove();
    void pin();
    void refresh();
    void offerNewPlace();

    CounterEnemy data_;
    int dataType_ = 1;
    std::optional<Tile> curPos_;  // where he has moved
    bool isOpen_ = false, isMoveH_ = false, isMoveV_ = false;
    float beganPosX_ = 0;
    engine::Node& move_ = child("Node_move");
    float restX_ = move_.position().x;  // where it stands while it is closed
    engine::Node& touchArea_ = child("Button_bg");
    engine::Node& red_ = child("Sprite_red");
    engine::Button& refresh_ = child<engine::Button>("Button_refresh");
    engine::Button& top_ = child<engine::Button>("Button_top");
};
