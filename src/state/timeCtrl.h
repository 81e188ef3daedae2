#pragma once
#include "base/records/serverTime.h"
#include "engine/object/fn.h"
#include "state/ctrl.h"

/// The realm's clock.
class timeCtrl : public Ctrl {
public:
    int64_t getServerTime() const { return serverTime(); }  // whole seconds
    /// Calls `answered` when the realm has answered.
    void getServerTimeReq(engine::Fn<> answered);
};
