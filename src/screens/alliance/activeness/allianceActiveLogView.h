#pragma once
#include "base/records/allianceEvents.h"
#include "ui/touchBaseView.h"

/// Who has published which task today, the newest first.
class allianceActiveLogView : public touchBaseView {
public:
    allianceActiveLogView();
    void onMessageListener() override;

private:
    void initData();
};

class allianceActiveLogSingle : public baseView {
public:
    explicit allianceActiveLogSingle(engine::Body body = "allianceActiveLogSingle");
    void initData(const ActiveTask& task);
};
