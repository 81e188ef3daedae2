#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// An entry of the alliance's log: a coloured sentence beside its picture.
class allianceLogSingle : public baseView {
public:
    explicit allianceLogSingle(engine::Body body = "allianceLogSingle");
    /// `isLast`: above the menu, cut to one line.
    void initData(const AllianceLog& log, bool isLast = false);
    float getSingleH() const { return touch_.size().h; }
    void setTouchEventCallBack(engine::Fn<const AllianceLog&> handle);

private:
    AllianceLog tableSingleData_;
    engine::Node& touch_ = child("Panel_touch");
    engine::Image& plate_ = child<engine::Image>("Image_bg_noSize");
    engine::Text& sentence_ = child<engine::Text>("Text_log");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
};

/// The day above its entries.
class allianceLogTimeSingle : public baseView {
public:
    explicit allianceLogTimeSingle(engine::Body body = "allianceLogTimeSingle") : baseView(std::move(body)) {}
    void initData(std::string_view time) { time_.setText(time); }
    float getSingleH() const { return node().size().h; }

private:
    engine::Text& time_ = child<engine::Text>("Text_time");
};
