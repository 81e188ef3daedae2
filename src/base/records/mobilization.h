#pragma once
#include <map>

#include "base/constants/allianceMobilizationDef.h"
#include "base/records/allianceEvents.h"
#include "base/records/playerCard.h"

// What the alliance's mobilization shows. Times are the server's.

/// Where the mobilization stands. A time that lies behind is 0.
struct MobilizationPhase {
    int status = gMobilizationActivityStatus::ACTIVITY_CLOSE;
    int64_t preparetime = 0, calculatetime = 0, closetime = 0;  // when it opens, when the points are counted, when it closes
};

/// One of the rewards that a stage offers.
struct StageChoice {
    ItemStack reward;
    int index = 0, stage = 0;
};
/// The chosen `index` of each stage.
using StageChoices = std::map<int, int>;

/// What the player has done in the running mobilization.
struct PersonalMission {
    MobilizationTask curmission{.taskstatus = gMobilizationTaskStatus::TASK_STATUS_TASK_NIL};
    int missiontimes = 0, buymissiontimes = 0, totalmissiontimes = 0;  // tasks he may accept, bought beyond that, accepted
    std::string abbr, name;                                            // of the alliance with which he began
    int matchlev = gMobilizationMatchDef::MATCH_LEV_1;
    std::vector<std::vector<StageChoice>> awardListInfo;  // by stage
    bool isAwardTaken = false;

    bool holdsTask() const { return curmission.taskstatus != gMobilizationTaskStatus::TASK_STATUS_TASK_NIL; }
    int tasksLeft() const { return missiontimes + buymissiontimes - totalmissiontimes; }
};

/// What his alliance has.
struct AllianceMobilization {
    std::vector<MobilizationTask> MissionData;  // the board
    int matchlev = gMobilizationMatchDef::MATCH_LEV_1, newmatchlev = gMobilizationMatchDef::MATCH_LEV_1;  // now, and next time
    int64_t score = 0;
    int grouprank = 0;
};

struct MobilizationLogEntry {
    int64_t time = 0;
    std::string name;     // who did it
    int operateType = 0;  // gMobilizationOperateType
    int64_t tasktypeid = 0;
};

struct MobilizationMemberRank {
    int rank = 0;  // without points he has none
    PlayerCard uInfo;
    int alliancerank = 0;  // gAllianceRank
    int64_t score = 0;
    int completenum = 0, receivenum = 0;  // tasks handed in, accepted
};
struct MobilizationAllianceRank {
    int rank = 0;  // without points it has none
    int64_t aid = 0, kid = 0, allianceFlag = 0;
    std::string allianceAbbr, allianceName, leadername;
    int64_t score = 0;
};
/// `currank`: the own row's place among them, 0 without one.
template <class Row>
struct MobilizationRanking {
    std::vector<Row> rankdata;
    int currank = 0;
};
