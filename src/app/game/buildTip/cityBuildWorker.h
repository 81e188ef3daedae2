#pragma once
#include "app/game/baseView.h"

/// Motion and particles over a building, which begin when they enter the scene.
class cityBuildEffect : public baseView {
public:
    explicit cityBuildEffect(engine::Body body) : baseView(std::move(body)) {}
    void onEnterOther() override;
};

/// Builders at work.
class cityBuildWorker : public cityBuildEffect {
public:
    cityBuildWorker() : cityBuildEffect("cityBuildWorker") {}
};

/// Soldiers are ready.
class cityBuildWorkDoneEffect : public cityBuildEffect {
public:
    cityBuildWorkDoneEffect() : cityBuildEffect("cityBuildWorkDoneEffect") {}
};
