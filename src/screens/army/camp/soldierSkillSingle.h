#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The picture of a soldier's skill. A tap tells what it does.
class soldierSkillSingle : public baseView {
public:
    explicit soldierSkillSingle(engine::Body body = "soldierSkillSingle");
    void initData(int64_t skillId);
    /// From then on touches reach what lies below as well.
    void setTouchEnabled(bool enable = false);

private:
    int64_t skill_ = 0;
    bool isTold_ = true;
    engine::Button& button_ = child<engine::Button>("Button_skill");
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Text& level_ = child<engine::Text>("Text_lv");
};
