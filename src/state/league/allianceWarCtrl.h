#pragma once
#include <optional>

#include "base/records/league.h"
#include "state/ctrl.h"

/// The league's battlefields, each on a map of its own.
class allianceWarCtrl : public Ctrl {
public:
    struct WarData {
        std::optional<int> warStatus;  // gKingdomWarStatusType; none: no battle there
        int style = 0;                 // gSeasonType
    };
    WarData getWarData(int64_t kingdomId) const;
    WarData getWarData() const;                 // of the player's own battle
    int64_t getPyramidWarStatusTime() const;    // s left of what the battle on the map shown is in
    int64_t getScore(int64_t kingdomId) const;  // of both sides

    /// Asks for both halves of the field, or for one. MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL or ..._FIELDINTEGRAL_ERR.
    void getPersonalPointsList(int64_t kingdomId, bool south, bool north);
    /// He goes home: MESSAGE_UI_PYRAMID_REQ_EXIT_RSP, accepted or not.
    void reqExitAllianceWar();
};
