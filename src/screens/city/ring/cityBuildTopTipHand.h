#pragma once
#include "ui/baseView.h"

/// A hand that points at a button of the ring for five seconds.
class cityBuildTopTipHand : public baseView {
public:
    explicit cityBuildTopTipHand(engine::Body body = "cityBuildTopTipHand") : baseView(std::move(body)) {}
    void onEnterOther() override { showTopTipHandEffect(); }
    void showTopTipHandEffect();

private:
    engine::Node& hand_ = child("shouzhi");
};
