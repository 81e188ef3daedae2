#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// What goes on at the moment, and offers.
class MainUISides : public baseView {
public:
    explicit MainUISides(engine::Body body = "MainUISides");
    void onMessageListener() override;

private:
    void showMark(std::string_view button, int count);
    void showDot(std::string_view button, bool isShown);
    void showEventsDot();
    void showTasksDot();  // a box of the day waits to be opened
    void showUnlocked();  // what comes with the castle's level, and the alarm
    void arrange();
};
