#pragma once
#include "base/records/research.h"
#include "engine/list/scrollView.h"
#include "engine/time/clock.h"
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;
class processSingle;

/// One craft of the brave statue: what it brings, what it still waits for, and its study. It closes after each request.
class processStudyDetail : public touchBaseView {
public:
    processStudyDetail();
    void initData(int64_t technologyID);
    void open(const engine::Value& record) override;  // {tid}
    void onMessageListener() override;

private:
    enum class State { Maximum, Studying, Ready };
    void refresh();
    void showState(State state);
    void checkReady();
    void listRequirements();
    void showProgress();
    void countDown();

    void study();
    void studyNow();
    void speedUp();
    engine::Fn<int> closingAfterSpeedUp();

    Technology record_;
    TechnologyDetails details_;
    bool isQueueBusy_ = false;  // with another craft
    engine::TimerId timer_ = 0;
    processSingle& craft_;
    commonGoldNormalBtn& now_;
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_condition");
    engine::Button& study_ = child<engine::Button>("Button_studying");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedUp");
};
