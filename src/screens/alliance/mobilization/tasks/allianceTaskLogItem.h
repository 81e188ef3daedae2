#pragma once
#include "base/records/mobilization.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A line of the mobilization's paged log, as high as its words need. A tap on its icon closes the log.
class allianceTaskLogItem : public baseView {
public:
    explicit allianceTaskLogItem(engine::Body body = "allianceTaskLogItem");
    void init(const MobilizationLogEntry& entry);
    float getItemWidth() const { return 590; }
    float getItemHeight() const { return height_; }
    void disableEvent();

private:
    float height_ = 74;  // until it is first filled
    engine::Text &words_ = child<engine::Text>("txt_content"), &time_ = child<engine::Text>("txt_time");
    engine::Image& ground_ = child<engine::Image>("img_bg");
    engine::Node& icon_ = child("img_icon");
};
