#pragma once
#include "state/alliance/activeness/activeness.h"

// What simulated lords do for their alliance's activeness. It follows from the seed alone: whoever asks, and whenever, hears the same.

struct FinishedTask {
    int64_t time = 0, points = 0;
};
/// Those of one of his days, in no order.
std::vector<FinishedTask> tasksFinishedBy(const Realm& realm, Uid lord, int64_t day);
/// All that he earns between these times, both included.
int64_t pointsEarnedBy(const Realm& realm, Uid lord, int64_t from, int64_t to);

/// What an alliance's officers publish on that day, without an index.
std::vector<ActiveBoard::Published> tasksPublishedIn(const Realm& realm, int64_t aid, int64_t day);
int simulatedLordsWhoAccepted(const Realm& realm, int64_t aid, const ActiveBoard::Published& task);
