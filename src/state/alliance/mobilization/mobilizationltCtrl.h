#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/mobilization.h"
#include "engine/store/columns.h"
#include "state/daily/deedGoal.h"

/// The tables of the mobilization: its tasks, the match levels with their stages, and what they bring.
namespace mobilizationltCtrl {
inline constexpr ItemId mobilizationPoint = 1047;       // what a task is worth, beside its rewards
inline constexpr int64_t deletedTaskReturns = 30 * 60;  // s until another stands on the board in its place

struct TaskType : DeedGoal {
    int64_t id = 0;
    int type = 0;   // gMobiMissionTypeDef
    int level = 0;  // of what the deed is about, at least
    int64_t target = 1, point = 0;
    std::vector<ItemStack> reward;
    std::string guide, icon;
    int64_t lasts = 0;  // s for a task of the alliance's board; 0: one of the player's own list
    bool isShared() const { return lasts > 0; }
    bool counts(const DoneDeed& done) const { return DeedGoal::counts(done) && done.about >= level; }
    void read(const engine::Cells& cells);
};
const TaskType* findTask(int64_t tasktypeid);
std::vector<int64_t> taskTypes(bool shared);

// Names are empty and numbers 0 for a type that the tables lack.
std::string getTaskName(int64_t tasktypeid);  // a text's key
/// A text with {num} and {lv}, filled in; "NA" for a type without one.
std::string getTaskDes(int64_t tasktypeid);
std::optional<std::string> getTaskDesKey(int64_t tasktypeid);
std::string getTaskIcon(int64_t tasktypeid);
const TaskType& getTaskInfo(int64_t tasktypeid);
inline int64_t getTaskTarget(int64_t tasktypeid) { return getTaskInfo(tasktypeid).target; }
inline int getTaskTargetLV(int64_t tasktypeid) { return getTaskInfo(tasktypeid).level; }
inline bool getTaskTurn(int64_t tasktypeid) { return !getTaskInfo(tasktypeid).guide.empty(); }  // a way leads to where it is done
inline std::string getGuideId(int64_t tasktypeid) { return getTaskInfo(tasktypeid).guide; }

std::string getMobilizationIconByLv(int matchlev);
std::string getMobilizationNameByLv(int matchlev);  // a text's key
int64_t getResetGold(int matchlev, int times);      // of the first, second ... reset
bool isNeedShowGood(ItemId id);                     // a reward that shines

struct Stage {
    int matchlev = 0, stage = 0;
    int64_t needscore = 0;
    std::vector<ItemStack> reward;  // of which a member chooses one
    COLUMNS(matchlev, stage, needscore, reward)
};
const std::vector<Stage>& getStageAward();  // by match level, then by stage
std::vector<Stage> getStagesAwardByLv(int matchlev);
std::vector<std::vector<StageChoice>> stageChoices(int matchlev);

struct StageInProgress {
    int stage = 1;          // the last one once it is reached
    int64_t needscore = 0;  // with which it ends
    bool isLast = false;    // all are reached
};
StageInProgress getCurrentStageMax(int64_t score, int matchlev);
struct StageProgress {
    double percent = 0;
    int64_t gained = 0, span = 0;  // points within the stage, of so many
};
StageProgress getCurrentStagePercent(int64_t score, int matchlev);
int getActivitStage(int64_t score, int matchlev);  // stages reached

struct RankAward {
    int match_lev = 0, first = 0, last = 0;  // places in the group
    std::vector<ItemStack> reward;
    COLUMNS(match_lev, first, last, reward)
};
const std::vector<RankAward>& getRankAward();
struct PlaceAward {
    int rank = 0;
    std::vector<ItemStack> reward;
};
std::vector<PlaceAward> getAllianceRankAwardByLv(int matchlev);  // one for each place
std::vector<ItemStack> rewardOfPlace(int matchlev, int rank);
}  // namespace mobilizationltCtrl
