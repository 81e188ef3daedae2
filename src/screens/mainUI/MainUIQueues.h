#pragma once
#include "base/records/queues.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class MainUIMarches;

/// The overview of the player's timed work, and under it his marches. Folded it shows only the builders of that work.
class MainUIQueues : public baseView {
public:
    explicit MainUIQueues(engine::Body body = "MainUIQueues");
    void onMessageListener() override;
    void onEnterOther() override;

private:
    void unfold(bool all);
    struct Row {
        int64_t type;  // gQueueTypeDef
        engine::Button* button;
        engine::ProgressBar* bar;
        engine::Text* text;
    };
    void refresh();
    void show(const Row& row);

    std::vector<Row> rows_;
    bool unfolded_ = false;
    engine::Button& fold_ = child<engine::Button>("Button_fold");
    const engine::Vec2 marchesAt_ = child("CCS_MainUIMarches_marches").position();
    MainUIMarches& marches_ = widget<MainUIMarches>("CCS_MainUIMarches_marches");
};
