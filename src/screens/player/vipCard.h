#pragma once
#include "ui/baseView.h"

/// The player's VIP: how long it is active, how far the next level is, and what this one and the next give. It hangs from its place.
class vipCard : public baseView {
public:
    explicit vipCard(engine::Body body = "vipCard");
    void open(const engine::Value&) override { refresh(); }
    float refresh();  // its height
    void onEnterOther() override;

private:
    void showTime();
    void showLevels(int level);
    void addBoost(int64_t effect, std::string_view name, std::string_view now, std::string_view next);
    engine::Node& boosts_ = child("Node_boosts");
};
