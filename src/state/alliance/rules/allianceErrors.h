/*
 * Gives each refusal that the alliance rules can return a number of its own. A rule returns either
 * gErrDef::Err_None or the first reason it meets, and its caller passes the number on unchanged,
 * so that the text shown to the player depends on nothing but this number. The rules test the
 * result as a condition, so a reason must never be zero.
 */
#pragma once
#include "base/constants/errDef.h"

/// Why an alliance's request is refused, beside those of gErrDef. Each has its text, which msgNotice finds.
namespace allianceErrors {
// The numbers differ from one another, and the compiler wouldn't notice a duplicate: two reasons
// would then share one text. They stand in groups with gaps between them, as from 51131 to 51140.
// Some pairs differ only in whose side the obstacle is on: tooManyAllies is the own alliance's
// limit, theyHaveAllAllies the other's.
inline constexpr ErrCode notMember = 51101, hasAlliance = 51102, full = 51103, mustApply = 51104, noApplication = 51105,
                         noSuchMember = 51106, leaderStays = 51107, leaderIsHere = 51108, postTaken = 51109, holdsPost = 51110,
                         migrating = 51111, atWar = 51112, otherMap = 51113, alreadyInvited = 51114, noInvitation = 51115,
                         tooFewPoints = 51116, alreadyListed = 51117, tooManyAllies = 51118, tooManyInvitations = 51119,
                         tooManyChanges = 51120, sameRelation = 51121, textLength = 51122, textIllegal = 51123, proxyKing = 51124,
                         theyHaveAlliance = 51125, nobodyToInvite = 51126, notInvited = 51127, theyHaveAllAllies = 51128,
                         hasApplied = 51129, postVacant = 51130, rankChanged = 51131, troopsOut = 51140, duringActivity = 51141,
                         attacksBuilding = 51142, tooNewToDonate = 51150, donatedEnough = 51151, notAsked = 51152, scienceFull = 51153,
                         researchRuns = 51154, starsMissing = 51155, tooManyRecommended = 51156, prosperityClosed = 51157,
                         tooLittleHonor = 51159, outOfStock = 51160, boughtEnough = 51161, returnedLately = 51162, noChestLeft = 51163,
                         noDigLeft = 51164, tooManyRewards = 51165, noHelpLeft = 51166, treasureClosed = 51167, tooSmallToHunt = 51200,
                         noHuntLeft = 51201, heroCantHunt = 51202, rivalIsGone = 51203, noHunt = 51204, huntGoodSoldOut = 51205,
                         tooFewHuntPoints = 51206, notMobilizing = 51210, notMobilized = 51211, holdsTask = 51212, noTaskLeft = 51213,
                         taskIsGone = 51214, taskNotDone = 51215, noStageReached = 51216, stageNotChosen = 51217, notCounting = 51218,
                         hasNotHelped = 51219, activeTooNew = 51230, activeBoardFull = 51231, activeEnoughToday = 51232,
                         activeTaskTaken = 51233, activeBusy = 51234, nothingLeft = 51235, activeAccepted = 51236, enemyIsGone = 51240,
                         enemyIsAway = 51241;
}
