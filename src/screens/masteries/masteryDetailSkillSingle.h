#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One of a mastery's three skills: what it gives with its stars, and the button that adds one.
class masteryDetailSkillSingle : public baseView {
public:
    struct Skill {
        int64_t mid = 0, buffID = 0;
        int buffLv = 0;
        bool isLocked = false, hasStar = true;  // `hasStar`: one is free to be added
    };
    explicit masteryDetailSkillSingle(engine::Body slot);
    void initData(const Skill& skill);
    void setHandler(engine::Fn<int64_t> addStar) { addStar_ = std::move(addStar); }  // gets the buff id
    int64_t buffID() const { return skill_.buffID; }
    engine::Button& upButton() const { return up_; }
    void showSetStarEffect();
    void showResetEffect();

private:
    void showTable() const;

    Skill skill_;
    engine::Fn<int64_t> addStar_;
    engine::Text& stars_ = child<engine::Text>("Text_6");
    engine::Text& value_ = child<engine::Text>("Text_7");
    engine::Node& frame_ = child("Image_frame");
    engine::Node& star_ = child("Sprite_15");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Node& lock_ = child("Node_lock");
    engine::Button& up_ = child<engine::Button>("Button_7");
};

/// Shows a hidden group of particles from its start.
void replayMasteryEffect(engine::Node& group);
