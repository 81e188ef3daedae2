#pragma once
#include "base/constants/conquestWarDef.h"
#include "state/activities/activityAnswers.h"
#include "state/ctrl.h"

/// The conquest war. None is fought: its state follows the kingdom battle's card.
class conquestWarCtrl : public Ctrl {
public:
    int getConquestWarState() const { return int(activityAnswers::number("conquestWarCtrl.getConquestWarState")); }  // gConquestWarState
    bool isPlayerConquestWarMigration() const { return activityAnswers::holds("conquestWarCtrl.isPlayerConquestWarMigration"); }
    /// It is fought without him.
    bool isConquestWarOpenningAndNotInWar() const {
        return getConquestWarState() == gConquestWarState::OPENING && !isPlayerConquestWarMigration();
    }
    /// The boosts of the victorious kingdom (cityEffectInfoRead::getKingBattleInfoInfo()).
    bool isConquestWarWinBuffActive() const { return getConquestWarWinBuffLefttime() > 0; }
    int64_t getConquestWarWinBuffLefttime() const;  // s
};
