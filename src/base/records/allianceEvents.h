#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"
#include "base/records/tile.h"

// What an alliance does together: activeness, mobilization, hunt, beast, enemies.

/// A task that makes the alliance more active.
struct ActiveTask {
    struct Task { int quality = 1; int acceptLimit = 0; std::vector<ItemStack> reward; };

    int index = 0;
    int status = 0;            // finished 0, open 1, the player works on it 2, he may claim it 3
    std::string des;           // text key
    int64_t aim = 0;
    std::string guideId;
    Task task;
    std::string name;          // who published it
    int64_t publishTime = 0;
};

/// An alliance (with a flag) or a member in a ranking of activeness.
struct ActiveRank {
    int rank = 0;              // 0: not ranked
    int64_t point = 0;
    std::optional<int64_t> flag;
    int64_t aid = 0;
    std::string allianceAbbr, allianceName, leaderName;
    Uid uid = 0;
    std::string nickName;
    int64_t iconID = 1;
    std::string avatar;
};
struct ActiveRanking { std::vector<ActiveRank> rankInfo; std::optional<ActiveRank> selfInfo; };

/// A task of the mobilization, the player's own or one on the alliance's board.
struct MobilizationTask {
    int index = 0;             // place on the board
    int64_t tasktypeid = 0, point = 0;
    int taskstatus = 0;        // gMobilizationTaskStatus
    int64_t curnum = 0, conditionnum = 0;
    int64_t endtime = 0;       // server time at which the own task must be done
    int64_t deltime = 0;       // above 0: deleted, the next one comes at generatetime
    int64_t generatetime = 0;
    int64_t lasttime = 0;      // s for the task, once accepted
};

/// A player who did the alliance harm.
struct CounterEnemy {
    struct Player { Uid uid = 0; int64_t iconID = 1; std::string avatar, nickName; };

    Uid uid = 0;
    std::string nickName, abbr;
    int64_t iconID = 1;
    std::string avatar;
    int64_t hostile = 0;
    Tile coordinate;
    int castleLv = 0;
    int64_t time = 0;                                // when he came on the list
    int64_t completedPower = 0, targetPower = 0;     // on the alliance's list: taken back, of so much
    std::vector<ItemStack> completeRewards;
    std::vector<Player> attackList;
    int attackTimes = 0;                             // on the player's own list
    bool isTop = false;
    int64_t losePower = 0;
    std::map<ItemId, int64_t> resInfo;
};

/// How much power a member took from an enemy.
struct CounterRecord { Uid uid = 0; std::string nickName; int64_t iconID = 1; std::string avatar; int64_t counterPower = 0; };

// --- Activeness ---

struct MESSAGE_ALLIANCE_ACTIVE_TASK_UPDATE {};
/// The player's rank in the alliance changed, and with it what he may do with tasks.
struct MESSAGE_ALLIANCE_ACTIVE_OFFICE_UPDATE {};
/// A ranking of alliances, or of members: the one that was asked for.
struct MESSAGE_ALLIANCE_ACTIVE_RANK_UPDATE { bool isAllianceRank = false; int rIndex = 0; ActiveRanking rankData; };

// --- Mobilization ---

/// A task was accepted, given up, handed in, deleted; one more may be accepted.
struct MESSAGE_ALLIANCE_TASK_ACCEPT_BACK { ErrCode err = 0; int index = 0; };
struct MESSAGE_ALLIANCE_TASK_ABORT_BACK {};
struct MESSAGE_ALLIANCE_TASK_COMMIT_BACK {};
struct MESSAGE_ALLIANCE_TASK_DELETE_BACK {};
struct MESSAGE_ALLIANCE_TASK_ADD_TIME_BACK { ErrCode err = 0; };
/// The player's tasks are known; `isReset`: they are new ones.
struct MESSAGE_ALLIANCE_TASK_REFRESH { bool isReset = false; };
/// The rewards of the stages were claimed.
struct MESSAGE_ALLIANCE_TASK_GET_AWARD_BACK { ErrCode err = 0; };
/// Rankings of members and of alliances; hasMore: this page brought rows.
struct MESSAGE_ALLIANCE_TASK_USER_INFO_BACK {};
struct MESSAGE_ALLIANCE_TASK_RANK_INFO_BACK { bool hasMore = false; };
/// Board or own task changed; the phase or who may take part; the points.
struct MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS {};
struct MESSAGE_ALLIANCE_TASK_UPDATE_STATE {};
struct MESSAGE_ALLIANCE_TASK_UPDATE_SCORE {};
/// The result is being worked out; the mobilization is over.
struct MESSAGE_ALLIANCE_TASK_ENTER_CALCULATE {};
struct MESSAGE_ALLIANCE_TASK_ACTIVITY_CLOSE {};
/// The log of tasks: a new entry at its head; older ones at its end; no more of them. Its panel wants to close.
struct MESSAGE_ALLIANCE_NEW_TASK_LOG {};
struct MESSAGE_ALLIANCE_UPDATE_TASK_LOG {};
struct MESSAGE_ALLIANCE_NOMORE_TASK_LOG {};
struct MESSAGE_ALLIANCE_HIDE_LOGS {};

// --- Hunt ---

struct MESSAGE_ALLIANCE_HUNT_CHALLENGE_SUCCESS {};
struct MESSAGE_ALLIANCE_HUNT_CHALLENGE_FAILED {};
/// What a battle was worth; the player has seen it.
struct HuntResult { int64_t baseScore = 0; int multipleTimes = 1; };
struct MESSAGE_ALLIANCE_HUNT_BATTLE_END { HuntResult retData; };
struct MESSAGE_ALLIANCE_HUNT_CLOSE_BATTLE {};
struct MESSAGE_ALLIANCE_HUNT_RANK_DATA_SUCCESS {};
struct MESSAGE_ALLIANCE_HUNT_RANK_DATA_FAILED {};
struct MESSAGE_ALLIANCE_HUNT_BUY_SUCCESS {};
struct MESSAGE_ALLIANCE_HUNT_BUY_FAILED {};
/// Something may be bought now, or no longer; a new day's hunts.
struct MESSAGE_ALLIANCE_HUNT_UPDATE_EXCHANGE_POINT {};
struct MESSAGE_ALLIANCE_HUNT_DAILY_REFRESH {};

// --- Beast ---

/// The wait for the next beast was shortened: by whom, by how many seconds, when.
struct PetWaitCut { std::string name; int64_t time = 0, opTime = 0; };
struct PetData {
    int64_t point = 0;  // towards the next level
    std::vector<PetWaitCut> reduceList;
    int64_t reduceNum = 0;
};
struct MESSAGE_ALLIACNE_PET_REQ_INFO_BACK { PetData alliancePetData; };
/// The player cut the wait: the new number of cuts; all of them.
struct MESSAGE_ALLIACNE_PET_DONATE_BACK { PetData alliancePetData; };
struct MESSAGE_ALLIACNE_PET_DONATE_LIST_BACK { PetData alliancePetData; };
/// A beast was called; got a gift; may get the next one at once; a request failed.
struct MESSAGE_ALLIACNE_PET_CALLBACK {};
struct MESSAGE_ALLIACNE_PET_DONATE_SUCCESS {};
struct MESSAGE_ALLIACNE_PET_DONATE_CD_CLEAN_SUCCESS {};
struct MESSAGE_ALLIACNE_PET_NORMAL_ERR {};
/// What members gave to the beast that is there, the most first.
struct PetDonor { PlayerCard card; int64_t points = 0; };
struct MESSAGE_ALLIACNE_PET_WORSHIP_RANK { std::vector<PetDonor> donors; };
/// What changed in the beast; the first one counts.
struct MESSAGE_ALLIACNE_PET_UPDATE_INFO { bool statusChange = false, lvChange = false, pointChange = false, lifeChange = false; };

// --- Enemies ---

/// The player's own list changed; details of an enemy; where he lives now; who took how much from him.
struct MESSAGE_ALLIANCE_COUNTER_OWN_REFRESH {};
struct MESSAGE_ALLIANCE_COUNTER_ENEMY_INFO { CounterEnemy enemyData; };
struct MESSAGE_ALLIANCE_COUNTER_ENEMY_POS { MapTarget city; };
struct MESSAGE_ALLIANCE_COUNTER_RECORD_INFO { Uid uid = 0; std::vector<CounterRecord> enemyData; };
/// A row was touched: open ones close; a row slid open.
struct MESSAGE_ALLIANCE_COUNTER_LIST_TOUCH {};
struct MESSAGE_ALLIANCE_COUNTER_LIST_MOVE {};
/// His call against an enemy reached the alliance.
struct MESSAGE_ALLIANCE_COUNTER_HELP_SENT {};
