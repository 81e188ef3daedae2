#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/activities.h"
#include "engine/object/value.h"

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
