#pragma once
#include "base/records/mobilization.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonHead;

/// One of the player's own mobilization tasks. Its button claims what is done, and leads to where the rest is done.
class allianceMobSingle : public baseView {
public:
    explicit allianceMobSingle(engine::Body body = "allianceMobSingle");
    void initData(const MobilizationTask& task);
    void setScreen(baseView& screen) { screen_ = &screen; }  // it waits for the answer
    void refreshAction();                                    // turns over, as a new one

private:
    void act();

    MobilizationTask task_;
    baseView* screen_ = nullptr;
    engine::Button& button_ = child<engine::Button>("Button_go");
    engine::Node& turning_ = child("Node_action");
};

/// A member in the ranking of his alliance. A tap opens his profile.
class allianceMobMSingle : public baseView {
public:
    explicit allianceMobMSingle(engine::Body body = "allianceMobMSingle");
    void initData(const MobilizationMemberRank& row);

private:
    PlayerCard player_;
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
};

/// An alliance in the ranking of its group. A tap on one that has a leader asks for its card.
class allianceMobASingle : public baseView {
public:
    explicit allianceMobASingle(engine::Body body = "allianceMobASingle");
    void initData(const MobilizationAllianceRank& row);
    void setHandle(engine::Fn<int64_t> tapped) { tapped_ = std::move(tapped); }  // gets its aid

private:
    MobilizationAllianceRank row_;
    engine::Fn<int64_t> tapped_;
};
