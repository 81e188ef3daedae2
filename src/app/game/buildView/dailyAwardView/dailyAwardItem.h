#pragma once
#include "app/game/commonUIWidget/controls/commonGoldSmallBtn.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/records/activities.h"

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

/// What a task asks for, and what it has brought today.
class dailyAwardItemDetail : public touchBaseView {
public:
    dailyAwardItemDetail();
    void open(const engine::Value& record) override;  // {id}
    void initWithData(const EverydayTask& task);
};
