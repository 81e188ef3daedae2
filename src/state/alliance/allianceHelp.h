#pragma once
#include "app/constdef/errDef.h"
#include "state/ctrl.h"

/// Help among allies. Without an alliance there is none.
class allianceHelp : public Ctrl {
public:
    bool getIsCanHelp() const { return false; }
    void reqAllianceHelp(int64_t queueType) {
        request("reqAllianceHelp", {queueType}, [](Realm&) { return gErrDef::ERR_NO_PERMISSION; });
    }
    void reqHelpAll() {
        request("reqHelpAll", {}, [](Realm&) { return gErrDef::ERR_NO_PERMISSION; });
    }
};
