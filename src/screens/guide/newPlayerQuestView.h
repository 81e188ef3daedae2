#pragma once
#include "screens/guide/chapterTaskList.h"
#include "ui/touchBaseView.h"

/// The tasks of the current chapter in a pop-up, which is as high as they need.
class newPlayerQuestView : public touchBaseView {
public:
    newPlayerQuestView();
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // "Button_go": of the next task

private:
    chapterTaskList& tasks_ = widget<chapterTaskList>("CCS_chapterTaskList_tasks");
};
