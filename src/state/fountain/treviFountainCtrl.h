#pragma once
#include "base/records/activities.h"
#include "state/ctrl.h"

/// The wishing fountain. Free wishes come each day by the level of the well, which also says how much a wish gives. Then they cost gold:
/// the more, the oftener the same resource was paid for that day.
class treviFountainCtrl : public Ctrl {
public:
    FountainData getTreviFountainData() const;
    int64_t getTreviFountainMultipleTimes() const;                // free wishes left
    ErrCode whyNotWish(ItemId resource, bool ten = false) const;  // whatever gold he has

    /// MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS, also when that resource can't be paid for any more that day.
    void multiple(ItemId resource);
    /// Ten at once, all or none, for those who have the privilege: the free ones first, the others for the sum of their prices.
    void privilegeMultiple(ItemId resource);
};
