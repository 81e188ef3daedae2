#pragma once
#include "ui/baseView.h"

class MainUIBottom;
class MainUIQueues;
class MainUISides;
class MainUITask;
class MainUITop;

/// What lies over city and map: the player on top, his work at one side, what goes on at the other, the ways to his screens below.
class mainUI : public baseView {
public:
    mainUI();
    void onMessageListener() override;

    /// A way in by its name, as "items": goods fly to it, the guide points at it.
    engine::Node* getBtnTarget(std::string_view name) const { return node().find("Button_" + std::string(name)); }
    MainUITop& getMainUITop() { return top_; }

private:
    void hearTouches();
    void watchForEnemies();
    void showSides();
    void fadeForNames(bool areShown);
    void showRecording();  // until a tap ends the film and shows it

    MainUITop& top_ = widget<MainUITop>("CCS_MainUITop_top");
    MainUIQueues& queues_ = widget<MainUIQueues>("CCS_MainUIQueues_queues");
    MainUISides& sides_ = widget<MainUISides>("CCS_MainUISides_sides");
    MainUITask& task_ = widget<MainUITask>("CCS_MainUITask_task");
    MainUIBottom& bottom_ = widget<MainUIBottom>("CCS_MainUIBottom_bottom");
};
