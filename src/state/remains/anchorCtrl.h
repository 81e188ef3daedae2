#pragma once
#include "base/records/seasonalWar.h"
#include "state/ctrl.h"

/// What a spectator asks about the battles of the remains war.
class anchorCtrl : public Ctrl {
public:
    /// MESSAGE_SERVER_REMAINS_ANCHOR_ROOMS, with the question.
    void reqAnchorRooms(const AnchorRoomQuery& query);
    /// MESSAGE_SERVER_REMAINS_WAR_TEAM_INFO_POINT_DATA. `isWarStatue`: of the watched map.
    void reqAnchorRwPlayerPointsList(int64_t mapId, bool isWarStatue);
    /// MESSAGE_SERVER_REMAINS_ANCHOR_SELECT_MAP: whether it can be watched.
    void reqRemainsWarData(int64_t mapId);

    int64_t getWatchedMap() const;  // 0: none
    /// MESSAGE_SERVER_REMAINS_WATCHED.
    void reqWatch(int64_t mapId);
    void reqStopWatching();
};
