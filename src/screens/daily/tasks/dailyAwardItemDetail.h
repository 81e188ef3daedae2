#pragma once
#include "base/records/activities.h"
#include "engine/object/value.h"
#include "ui/touchBaseView.h"

/// What a daily task asks for, and what it has brought today.
class dailyAwardItemDetail : public touchBaseView {
public:
    dailyAwardItemDetail();
    void open(const engine::Value& record) override;  // {id}
    void onMessageListener() override;
    void initWithData(const EverydayTask& task);

private:
    int64_t id_ = 0;
};
