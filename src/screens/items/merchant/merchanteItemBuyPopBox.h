#pragma once
#include "base/records/trade.h"
#include "engine/particle/particles.h"
#include "ui/touchBaseView.h"

/// Buys one of the merchant's offers for gold; the goods then fly to the player.
class merchanteItemBuyPopBox : public touchBaseView {
public:
    merchanteItemBuyPopBox();
    void open(const engine::Value& record) override;  // his first offer
    void onMessageListener() override;
    void initData(const StoreOffer& offer);
    void playFromAction(engine::Vec2 worldPos);  // the goods come in from there

private:
    void colourPrice();
    void buy();
    void flyToPlayer();
    void leave();
    engine::Vec2 atScreen(float y) const;

    StoreOffer offer_;
    bool isLeaving_ = false;
    engine::Node& goods_ = child("Node_goods");
    engine::Particles& light_ = child<engine::Particles>("Particle_light");
};
