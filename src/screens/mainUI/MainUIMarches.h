#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

struct MarchRecord;

/// The player's marches with their countdowns, over city and map. It also tells him how each has fared.
class MainUIMarches : public baseView {
public:
    explicit MainUIMarches(engine::Body body = "MainUIMarches");
    void onMessageListener() override;
    void onEnterOther() override;
    float height() const;  // of those that are under way

private:
    void refresh();
    void tellOfRaids();
    void tellOfMarch();
    void show(engine::Button& row, const MarchRecord& march);

    std::vector<engine::Button*> rows_;
};
