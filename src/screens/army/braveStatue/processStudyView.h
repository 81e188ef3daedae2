#pragma once
#include "state/army/braveStatue/technologyLocalData.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The crafts that the brave statue teaches, a page for each of its qualities.
class processStudyView : public basePanel {
public:
    processStudyView();
    void initData();
    void open(const engine::Value&) override { initData(); }

private:
    /// The highest page with something new, or where something is studied.
    int findTarget() const;

    std::vector<technologyLocalData::Quality> pages_;
    engine::VirtualList& list_;
};
