#pragma once
#include "base/records/activities.h"
#include "state/daily/everydayTaskRead.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

/// A row of the daily tasks: how far the task is, and the way to it or its price in passes.
class dailyAwardItem : public baseView {
public:
    static constexpr engine::Size rowSize{640, 160};
    explicit dailyAwardItem(engine::Body body = "dailyAwardItem");
    void initWithData(const EverydayTask& task, bool isReduce);  // isReduce false: it offers passes

private:
    void openDetail();
    void offerPass();
    int64_t needNum() const { return int64_t{task_.passNum} * (task_.limitTime - task_.count); }

    EverydayTask task_;
    bool isReduce_ = true;
    engine::Button& go_ = child<engine::Button>("Button_go");
    commonGoldSmallBtn& pass_ = widget<commonGoldSmallBtn>("CCS_commonGoldSmallBtn_pass");
};

everydayTaskRead::Look lookOf(const EverydayTask& task);
/// The button leads to where the task is done, or is off and says why nothing could be done there now.
void showWayToTask(engine::Button& go, int64_t everydayTaskID);
