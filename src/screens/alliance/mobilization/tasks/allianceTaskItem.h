#pragma once
#include "engine/widget/widgets.h"
#include "screens/alliance/mobilization/tasks/allianceTaskView.h"

/// A task on the board. A tap tells what it asks for; officers delete it, and then it counts down to the next one.
class allianceTaskItem : public baseView {
public:
    explicit allianceTaskItem(engine::Body body = "allianceTaskItem");
    void init(const BoardItem& item);

private:
    void showTimeLeft();
    void openDetail();
    void askToDelete();

    BoardItem item_;
    engine::Button &button_ = child<engine::Button>("btn"), &delete_ = child<engine::Button>("button_delete");
    engine::Text &tip_ = child<engine::Text>("text_tip"), &title_ = child<engine::Text>("text_title");
    const float besideDelete_ = title_.position().x;
};

/// A type's icon; a type without one leaves the picture.
void showTaskIcon(engine::Sprite& picture, int64_t tasktypeid);
