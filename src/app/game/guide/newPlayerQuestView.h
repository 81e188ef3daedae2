#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "engine/widget/widgets.h"
#include "state/player/newPlayerTaskCtrl.h"

/// The tasks of the current chapter with their rewards, and the way to each.
class newPlayerQuestView : public touchBaseView {
public:
    newPlayerQuestView();
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // "Button_go": of the next task

private:
    void refresh();
    void fitHeight();
    void pointAtNext();
    void addRow(const newPlayerTaskCtrl::Progress& progress, float y);
    void press(const newPlayerTaskCtrl::Progress& progress);

    int64_t chapter_ = 0;  // shown
    engine::Node& list_ = child("Node_list");
    engine::Node& pattern_ = child("Image_task");
    engine::Node& prizes_ = child("Node_prizes");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Button& prizeButton_ = child<engine::Button>("Button_prize");
};

/// Leads to where the task is done.
void goToTask(const newPlayerTaskRead::Task& task);
