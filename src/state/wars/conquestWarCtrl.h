#pragma once
#include "state/ctrl.h"

/// The conquest war. None runs.
class conquestWarCtrl : public Ctrl {
public:
    int getConquestWarState() const { return 0; }
    bool isPlayerConquestWarMigration() const { return false; }
    bool isConquestWarWinBuffActive() const { return false; }
    int64_t getConquestWarWinBuffLefttime() const { return 0; }
};
