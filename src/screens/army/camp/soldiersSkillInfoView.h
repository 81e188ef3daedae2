#pragma once
#include "ui/touchBaseView.h"

/// What a soldier's skill does.
class soldiersSkillInfoView : public touchBaseView {
public:
    soldiersSkillInfoView();
    void initData(int64_t skillId);
    void open(const engine::Value& record) override;
};
