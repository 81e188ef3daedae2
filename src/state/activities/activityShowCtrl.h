#pragma once
#include <optional>

#include "app/constdef/activityDef.h"
#include "state/ctrl.h"
#include "state/purchases/growupFundCtrl.h"

/// The timetable of activities. None runs.
class activityShowCtrl : public Ctrl {
public:
    int getStateByID(int64_t) const { return gActivityState::CLOSE; }
    /// The growth fund has a page as long as it still has something to pay.
    bool isShowGropupFundPage() const {
        const auto& fund = VeskDGetCtrl<growupFundCtrl>();
        return fund.isAlreadyBuy() && !fund.getAllReceive();
    }
    bool isActivityOpen(int64_t id) const { return getStateByID(id) == gActivityState::OPEN; }
};
