#pragma once
#include "screens/alliance/mobilization/tasks/allianceTaskView.h"
#include "ui/touchBaseView.h"

/// What a task asks for. From here the player accepts it; his own he gives up, hands in, or is led to.
class allianceTaskItemDetail : public touchBaseView {
public:
    allianceTaskItemDetail();
    void init(const BoardItem& item);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showOwnTask();
    void showSharedTask();
    void showProgress(bool isDone);
    void showTimeLeft();
    void await(engine::Button& button);
    void giveUp();

    BoardItem item_;
    engine::Button &accept_ = child<engine::Button>("btn_accept"), &giveUp_ = child<engine::Button>("btn_giveup"),
                   &commit_ = child<engine::Button>("btn_commit"), &go_ = child<engine::Button>("btn_go");
    engine::Text &tip_ = child<engine::Text>("text_tip"), &time_ = child<engine::Text>("text_time");
};
