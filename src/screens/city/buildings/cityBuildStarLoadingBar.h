#pragma once
#include "base/records/queues.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// Fills while a star is being raised, and says how long that still takes.
class cityBuildStarLoadingBar : public baseView {
public:
    cityBuildStarLoadingBar() : baseView("cityBuildStarLoadingBar") {}
    void initData(const Queue& queue);
    void open(const engine::Value& record) override;
    void beginTime();
    void endTime();

private:
    bool updateTime();
    Queue queue_;
    engine::TimerId timeHandler_ = 0;
    engine::ProgressBar& loadingBar_ = child<engine::ProgressBar>("LoadingBar_progress");
    engine::Text& time_ = child<engine::Text>("Text_time");
};
