#pragma once
#include "base/records/mobilization.h"
#include "state/realm/realm.h"

// The alliance's mobilization: every two weeks its members do tasks for points, for five days. The points of all reach stages, whose
// rewards they choose while the points are counted on the sixth; the alliance's place in a group of 15 decides on the next match level.
// What simulated members do follows from the seed; what they take from the board before the player's eyes is kept.

MobilizationPhase mobilizationPhase(const Realm& realm);
/// A gMobilizationAliStatus: whether he takes part, and else why not.
int mobilizationStandingOf(const Realm& realm, Uid lord);
/// While the tasks run it needs enough members. Once they are over it stays with what it has earned, whoever leaves.
bool takesPartInMobilization(const Realm& realm, int64_t aid);

PersonalMission mobilizationMissionOf(const Realm& realm, Uid lord);
/// Beside its points.
std::vector<ItemStack> mobilizationRewardOf(const Realm& realm, Uid lord, int64_t tasktypeid);
/// His own list: those that wait to be claimed too.
std::vector<MobilizationTask> personalTasksOf(const Realm& realm, Uid lord);
int mobilizationResetsOf(const Realm& realm, Uid lord);
int64_t mobilizationScoreOf(const Realm& realm, Uid lord);
StageChoices stageChoicesOf(const Realm& realm, Uid lord);

int matchLevelOf(const Realm& realm, int64_t aid);
int64_t mobilizationPointsOf(const Realm& realm, int64_t aid);
AllianceMobilization allianceMobilizationOf(const Realm& realm, int64_t aid);
MobilizationRanking<MobilizationMemberRank> mobilizedMembers(const Realm& realm, Uid lord);
/// All of his alliance's group.
MobilizationRanking<MobilizationAllianceRank> mobilizationGroup(const Realm& realm, int64_t aid);
/// The newest first.
std::vector<MobilizationLogEntry> mobilizationLogOf(const Realm& realm, int64_t aid);

// What a lord does. Every answer that isn't Err_None has changed nothing.

/// Takes from the board's place `index` whatever stands there, or only a task of that type.
ErrCode whyNotAcceptMobilizationTask(const Realm& realm, Uid lord, int index, int64_t tasktypeid = 0);
ErrCode acceptMobilizationTask(Realm& realm, Uid lord, int index, int64_t tasktypeid = 0);
ErrCode deleteMobilizationTask(Realm& realm, Uid lord, int index, int64_t tasktypeid = 0);
ErrCode giveUpMobilizationTask(Realm& realm, Uid lord, int64_t tasktypeid);
/// Hands in the task from the board, or claims one of his own list.
ErrCode completeMobilizationTask(Realm& realm, Uid lord, int64_t tasktypeid);
ErrCode buyMobilizationTask(Realm& realm, Uid lord);
/// Draws his own list anew.
ErrCode resetPersonalTasks(Realm& realm, Uid lord);
/// He has done a task in this mobilization: only then does he share what the whole alliance wins.
bool hasHelpedToMobilize(const Realm& realm, Uid lord);
/// The stages that his alliance reaches bring him nothing, at least until his castle grows.
ErrCode whyNoStageRewards(const Realm& realm, Uid lord);
/// While the points are counted: he may claim what the reached stages give.
bool hasStageRewardsToClaim(const Realm& realm, Uid lord);
/// Also with a castle that is still too small to claim them.
bool mayChooseStageRewards(const Realm& realm, Uid lord);
/// Keeps what can be chosen.
ErrCode chooseStageRewards(Realm& realm, Uid lord, const StageChoices& choices);
ErrCode claimStageRewards(Realm& realm, Uid lord, const StageChoices& choices);
