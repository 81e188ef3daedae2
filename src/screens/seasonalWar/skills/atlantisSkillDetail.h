#pragma once
#include "ui/touchBaseView.h"

/// All about one skill of the season.
class atlantisSkillDetail : public touchBaseView {
public:
    atlantisSkillDetail();
    void open(const engine::Value& record) override;  // {skillID}
    void initData(int64_t skillID);
};
