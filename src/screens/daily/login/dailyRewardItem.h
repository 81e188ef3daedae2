#pragma once
#include "state/daily/dailyLoginRead.h"
#include "ui/baseView.h"

/// A day of the login cycle: its reward and, once it is taken, the multiplier that was won.
class dailyRewardItem : public baseView {
public:
    explicit dailyRewardItem(engine::Body body = "dailyRewardItem") : baseView(furnished(std::move(body), "dailyRewardItem")) {}
    /// The reward's tip stands in `view`.
    void initData(const dailyLoginRead::Day& day, engine::Node* view = nullptr);
    /// It stands by its middle, not by its corner as in a list.
    void setCenterModel() { node().setAnchor({0.5f, 0.5f}); }
};
