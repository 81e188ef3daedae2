#pragma once
#include "base/records/research.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A material on the workshop's wheel. It tells of a press, and leaves the rest of the touch to the screen.
class materialFactoryMainSingle : public baseView {
public:
    materialFactoryMainSingle();
    void initData(const FactoryMaterial& entry);
    void onMessageListener() override;

private:
    FactoryMaterial entry_;
    engine::Image& ground_ = child<engine::Image>("Sprite_bg");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
};
