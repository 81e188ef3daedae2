#pragma once
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A building's mastery as a star with its level in it. The highest level glows.
class masteryStarSingle : public baseView {
public:
    explicit masteryStarSingle(engine::Body body = "masteryStarSingle");
    void open(const engine::Value& record) override;
    struct Shown {
        std::optional<int> lev;
        std::optional<float> scale;
    };
    void initData(const Shown& shown);
    void showEffect();
    void hideEffect();

private:
    int lev = 0;
    engine::Sprite& star_ = child<engine::Sprite>("Sprite_18");
    engine::Text& level_ = child<engine::Text>("Text_level");
};
