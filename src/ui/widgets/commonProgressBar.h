#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A bar with "current / maximum" on it.
class commonProgressBar : public baseView {
public:
    struct ProgressData {
        double maxValue = 0, curValue = 0;
    };
    explicit commonProgressBar(engine::Body body = "commonProgressBar");
    void setProgressDate(const ProgressData& data);
    void updateData(double curValue) { setProgressDate({most_, curValue}); }

private:
    double most_ = 0;
    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_progress");
    engine::Ref<engine::Node> mark_ = node().find("progressbar_scroll");  // at the end of the filling
    engine::Ref<engine::Text> text_;
};
