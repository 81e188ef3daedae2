#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

struct MarchKind;

/// A march in the watch tower's list. A tap opens its detail.
class watchTowerSingle : public baseView {
public:
    explicit watchTowerSingle(engine::Body body = "watchTowerSingle");
    void initData(const WatchView& march);
    // A march that the filters hide is dark.
    void dark() { child("Panel_mask").setVisible(true); }
    void undark() { child("Panel_mask").setVisible(false); }

private:
    void fillBaseInfo();
    void showBar(const MarchKind& kind);
    void showRally();
    void answerInvitation(bool accepts);
    void setAnswerable(bool answerable);
    void openDetail() const;

    WatchView march_;
    Asking answer_;  // of an invitation
    bool opensDetail_ = true;
};
