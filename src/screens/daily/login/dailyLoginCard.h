#pragma once
#include "base/records/activities.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One of the five login cards: face down, or showing how many times its day's reward counted.
class dailyLoginCard : public baseView {
public:
    using Claim = MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS;
    explicit dailyLoginCard(engine::Body body = "dailyLoginCard");
    /// The card that `param` names flips.
    void initData(const LoginCard& card, const std::optional<Claim>& param, bool isInGuide);
    engine::Button& button() const { return button_; }

private:
    void showBack(bool waits);
    void showFace(bool isEmphasised);
    void show3DFlip(const Claim& param, bool isInGuide);
    void settle(bool glows);

    LoginCard card_;
    engine::Node& turning_ = child("Node_card");
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Image& multiple_ = child<engine::Image>("Image_multiple");
    engine::Node& glow_ = child("Node_glow");
    engine::Button& button_ = child<engine::Button>("Button_card");
};

/// The light that breaks out of a card as it turns; golden for the best one.
class dailyCardEffect : public engine::Node {
public:
    void runActEffect(bool isFive);
};
