#pragma once
#include "app/game/baseView.h"

/// Motion and particles over a building. They begin when it enters the scene.
class cityBuildEffect : public baseView {
public:
    explicit cityBuildEffect(engine::Body body = "cityBuildEffect");
    void onEnterOther() override { showEffect(); }
    void showEffect();
    void hideEffect();  // and removes it

private:
    std::vector<engine::Node*> animNodes_, particles_;
};

/// Soldiers are ready.
class cityBuildWorkDoneEffect : public cityBuildEffect {
public:
    explicit cityBuildWorkDoneEffect(engine::Body body = "cityBuildWorkDoneEffect") : cityBuildEffect(std::move(body)) {}
    void hideAnimation() { hideEffect(); }
};

/// A builder at work.
class cityBuildWorker : public cityBuildEffect {
public:
    explicit cityBuildWorker(engine::Body body = "cityBuildWorker") : cityBuildEffect(std::move(body)) {}
    void setIsHideHammer(bool hides);
    void hideAnimBuildWorker() { hideEffect(); }
};
