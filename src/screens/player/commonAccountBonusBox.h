#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// Invites the player to bind his account, and in the Arabic edition his phone; then hands over the reward.
class commonAccountBonusBox : public touchBaseView {
public:
    commonAccountBonusBox();

    enum Status { NOBIND = 1, BIND_NOREWARD = 2, PHONE_NOREWARD = 3 };
    /// What is left to do; nothing once all is bound and rewarded.
    static std::optional<Status> nextStep();
    /// The same in words.
    static std::string invitation();

private:
    struct Row;
    static const Row* nextRow();
    void initView();
    void initAwards();
    void go();

    Status status_ = NOBIND;
    bool forPhone_ = false;  // the account is bound and rewarded: what is left is the phone
    engine::Node& award_ = child("Node_item");
    engine::Node& items_ = child("Node_items");
    engine::Image& picture_ = child<engine::Image>("Image_event");
    engine::Text& tip_ = child<engine::Text>("Text_tip");
    engine::Node& phoneTip_ = child("Node_phoneTip");
    engine::Text& phoneText_ = child<engine::Text>("Text_phoneTip");
    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Button& go_ = child<engine::Button>("Button_go");
};
