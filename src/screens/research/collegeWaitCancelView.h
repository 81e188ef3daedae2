#pragma once
#include "ui/touchBaseView.h"

/// Takes the technology that waits out of the line.
class collegeWaitCancelView : public touchBaseView {
public:
    collegeWaitCancelView();
    void initData(int64_t tid);
    void open(const engine::Value& record) override;  // {tid}
    void onMessageListener() override;

private:
    void askToCancel();
};
