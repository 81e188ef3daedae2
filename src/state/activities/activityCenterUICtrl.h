#pragma once
#include <array>

#include "state/ctrl.h"

/// What makes up the harvest season.
inline constexpr std::array<int64_t, 5> harvestSeasonActivities{9001010, 9001011, 9001012, 9001024, 9001025};

/// The new marks: an activity carries one from each opening until the player has tapped it.
class activityCenterUICtrl : public Ctrl {
public:
    bool isHaveNewFlag(int64_t id) const;
    // MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH tells of each mark that went.
    void sendClearNewMsg(int64_t id) { sendClearNewList2Msg({id}); }
    void sendClearNewList2Msg(std::vector<int64_t> ids);
};
