#pragma once
#include "ui/touchBaseView.h"

/// What a skill gives with each number of stars; the player's own row is marked.
class masterySkillPopView : public touchBaseView {
public:
    struct Skill {
        int64_t mid = 0, buffID = 0;
        int buffLv = 0;
    };
    masterySkillPopView() : touchBaseView("masterySkillPopView") {}
    void initData(const Skill& skill);
    void open(const engine::Value& record) override;
};
