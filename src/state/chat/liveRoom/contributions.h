#pragma once
#include "base/records/liveRoom.h"
#include "state/kingdom/ranking.h"

// What the listeners have given an anchor, in points: by week, month and in all, in a kingdom and in every one.

/// `type`: gChatAnchorRankType.
Leaderboard contributionsTo(const Realm& realm, Uid anchor, int type, int64_t kid);
/// A simulated anchor had supporters before the player came: they stand in each list from the first look at it.
void knowSupporters(Realm& realm, Uid anchor, int type, int64_t kid);
void countContribution(Realm& realm, Uid lord, Uid anchor, int64_t points);
/// All that he ever gave him.
int64_t contributionOf(const Realm& realm, Uid lord, Uid anchor);
