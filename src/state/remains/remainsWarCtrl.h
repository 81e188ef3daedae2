#pragma once
#include "base/records/seasonalWar.h"
#include "state/ctrl.h"

/// The battle that the player watches.
class remainsWarCtrl : public Ctrl {
public:
    /// A gQueueTargetStatusType of whatever stands on that tile, counted from 1. MESSAGE_SERVER_REMAINS_WAR_BUILD_STATUS.
    int getBuildingStatus(Tile cell) const;

    // The bosses of the north (My) and the south (Zjssg). MESSAGE_SERVER_REMAINS_WAR_BOSS_REFRESH_TIME.
    int64_t getBossRefreshTime_My() const, getBossRefreshTime_Zjssg() const;  // s until it returns; 0 or less: it is up
    std::optional<PlayerCard> getBossKiller_My() const, getBossKiller_Zjssg() const;

    std::optional<AnchorRoom> getRemainsWarData() const;  // none: he watches no battle
    std::map<int, AnchorRoom::Camp> getRemainsWarCampData() const;
};

/// Divisions and grades.
namespace remainsWarRead {
std::string getDanName(int segment);
std::string getScoreName(int grade);
}  // namespace remainsWarRead
class remainsWarltCtrl : public Ctrl {
public:
    static int getRuinsWarGrade(int64_t points);  // from 1
};
