#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The next task of the chapter: a tap leads to it, or takes its reward. After the last chapter the tasks of the day.
class MainUITask : public baseView {
public:
    explicit MainUITask(engine::Body body = "MainUITask");
    void onMessageListener() override;
    void onEnterOther() override;

private:
    void refresh();
    void showDay();
    void tapped();
    void waitForIdle();

    bool waits_ = false;  // he can do nothing about the task that it shows
    engine::Button& chapter_ = child<engine::Button>("Button_chapter");
    engine::Button& task_ = child<engine::Button>("Button_task");
    engine::Text& text_ = child<engine::Text>("Text_task");
    engine::Text& state_ = child<engine::Text>("Text_state");
};
