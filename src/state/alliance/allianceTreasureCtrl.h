#pragma once
#include "state/activities/features.h"
#include "state/ctrl.h"

/// What the player digs for in the alliance's treasure, and whom he helps there.
class allianceTreasureCtrl : public Ctrl {
public:
    // Rewards that wait for him.
    int getDigRewardCount() const { return answers().value("getDigRewardCount", 0); }
    int getHelpRewardCount() const { return answers().value("getHelpRewardCount", 0); }

    bool isDigging() const { return answers().value("isDigging", false); }
    bool isHelping() const { return answers().value("isHelping", false); }

private:
    static const engine::Value& answers() { return player<Features>().of("allianceTreasureCtrl"); }
};
