#pragma once
#include "state/ctrl.h"

/// Help among allies: they shorten each other's work. MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS follows each change.
class allianceHelp : public Ctrl {
public:
    bool getIsCanHelp() const;  // somebody waits for it
    bool isNeedReqHelp(int64_t queueType) const;  // not asked yet
    void reqAllianceHelp(int64_t queueType);
    void reqHelpAll();
};
