#pragma once
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

/// The player's tasks on two tabs: those of his chapter, and those of the day.
class questView : public basePanel {
public:
    static constexpr int chapterTab = 1, dailyTab = 2;
    questView();
    void open(const engine::Value& record) override;     // {tab}
    void expect2SelectTab(int tab) { firstTab_ = tab; }  // before it is shown
    void onEnterPanel() override;

private:
    void fitToScreen() override;
    void showChapter();
    void showDailyTasks();

    int firstTab_ = dailyTab;
    engine::Node& page_ = child("Node_page");
    engine::ScrollView& chapter_ = child<engine::ScrollView>("Top_Size_ScrollView_chapter");
    engine::Node& chapterTasks_ = child("Node_tasks");
};
