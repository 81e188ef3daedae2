#pragma once
#include "base/records/mobilization.h"
#include "engine/list/virtualList.h"
#include "ui/touchBaseView.h"

/// The newest entries of the mobilization's log, as they were when it opened.
class allianceTaskLogView : public touchBaseView {
public:
    allianceTaskLogView();

private:
    void fill(engine::Node& row, const MobilizationLogEntry& entry) const;
    std::vector<MobilizationLogEntry> log_;
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_log");
    engine::Node& template_ = child("Node_single");
};
