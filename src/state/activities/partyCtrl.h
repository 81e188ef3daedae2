#pragma once
#include "base/constants/errDef.h"
#include "base/records/troops.h"
#include "state/ctrl.h"

/// Parties of the alliance's members. Nobody gives one yet, so every attack on their bandits is refused.
class partyCtrl : public Ctrl {
public:
    void sendAttackBandit(bool /*isAlone*/, int64_t partyID, const std::vector<TroopCount>& /*troops*/, const HeroList& /*heroes*/,
                          const ArmsInfo& /*arms*/) {
        request("sendAttackBandit", {partyID}, [](Realm&) { return gErrDef::ERR_ACTIVITY_NOT_OPEN; });
    }
};
