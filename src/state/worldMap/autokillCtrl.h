#pragma once
#include "base/records/army.h"
#include "state/ctrl.h"

/// Automatic hunting: marches with one preset go for monsters, one after another, also while the player is away.
class autokillCtrl : public Ctrl {
public:
    AutoHunt getSetData() const;
    int getMonsterMaxLv() const;  // that it goes for

    /// Keeps the setup, and starts or stops by its `autoState`. MESSAGE_SERVER_AUTO_KILL_INIT_DATA.
    void reqAutokillStart(const AutoHunt& setup);
};

/// He needs some time left of this buff.
inline constexpr int64_t huntingTimeBuff = 5148;
inline constexpr ItemId staminaItems[] = {300401, 300402, 300403};

/// Why a hunt is not begun, or was stopped.
namespace huntErrors {
inline constexpr ErrCode noTime = 91131, noPreset = 91132, noStamina = 91133, noPrey = 91134, noBeds = 91135, tooStrong = 91136;
}
