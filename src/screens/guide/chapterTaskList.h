#pragma once
#include "engine/widget/widgets.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "ui/baseView.h"

/// The tasks of the current chapter with their rewards, and the way to each.
class chapterTaskList : public baseView {
public:
    explicit chapterTaskList(engine::Body body = "chapterTaskList");
    void onMessageListener() override;
    /// Its screen closes then: the next chapter opens with a picture of its own.
    void onChapterDone(engine::Fn<> done) { chapterDone_ = std::move(done); }
    /// The tasks move down to the prize. Gives the room that is then free above them.
    float shrinkToTasks();
    std::string chapterTitle() const;
    engine::Node* nextButton() const;  // of the next task; null when all are finished

private:
    void refresh();
    void pointAtNext();
    void addRow(const newPlayerTaskCtrl::Progress& progress, float y);
    void press(const newPlayerTaskCtrl::Progress& progress);

    int64_t chapter_ = 0;     // shown
    bool isCurrent_ = false;  // else the last one: all are done
    engine::Fn<> chapterDone_;
    engine::Node& list_ = child("Node_list");
    engine::Node& pattern_ = child("Image_task");
    engine::Node& prizes_ = child("Node_prizes");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Button& prizeButton_ = child<engine::Button>("Button_prize");
};

/// Leads to where the task is done.
void goToTask(const newPlayerTaskRead::Task& task);
