#pragma once
#include <array>

#include "ui/basePanel.h"

class atlantisSkillSingle;

/// The player's five slots for skills of the season, the way to their book, and to what fills and opens them.
class atlantisSkillView : public basePanel {
public:
    atlantisSkillView();
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    void fitToScreen() override;

    std::array<atlantisSkillSingle*, 5> slots_;
    engine::Node& group_ = child("Node_slots");
    engine::Node& book_ = child("Button_book");
};
