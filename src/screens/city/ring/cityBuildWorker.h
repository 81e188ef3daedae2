#pragma once
#include "ui/baseView.h"

/// Motion and particles over a building, which begin when they enter the scene.
class cityBuildEffect : public baseView {
public:
    explicit cityBuildEffect(engine::Body body) : baseView(std::move(body)) {}
    void onEnterOther() override;

protected:
    void showAnim();
};

/// Builders at work. Dust rises in bursts, as the hammer falls.
class cityBuildWorker : public cityBuildEffect {
public:
    cityBuildWorker() : cityBuildEffect("cityBuildWorker") {}
    void onEnterOther() override;
    void setIsHideHammer(bool hides);
};

/// Soldiers are ready.
class cityBuildWorkDoneEffect : public cityBuildEffect {
public:
    cityBuildWorkDoneEffect() : cityBuildEffect("cityBuildWorkDoneEffect") {}
};
