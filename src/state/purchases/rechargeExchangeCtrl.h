#pragma once
#include "engine/object/value.h"
#include "state/ctrl.h"

/// Offers that are paid with tokens in place of money.
class rechargeExchangeCtrl : public Ctrl {
public:
    int64_t getDiscount() const;  // per cent of the full price; 100 without a discount
    /// `param`: what the offer needs besides. MESSAGE_SERVER_RECHARGECENTER_REFRESH.
    void reqRechargeExchangBuy(int64_t id, const engine::Value& param);
};
