#pragma once
#include <initializer_list>
#include <string_view>
#include <vector>

#include "base/records/queues.h"
#include "state/realm/realm.h"

/// What a player has under way.
struct Queues {
    static constexpr std::string_view name = "queues";

    Queue* find(int64_t type);
    const Queue* find(int64_t type) const { return const_cast<Queues*>(this)->find(type); }
    Queue& start(int64_t type, int64_t seconds, const QueueWork& work, int64_t from = serverTime());

    std::vector<Queue> running;
    KEPT(running)
};

/// Says what happens at the end of a queue, for the types that one domain owns. By then the queue is gone.
struct QueueOwner {
    using End = void (*)(Realm& realm, const Queue& queue, int64_t time);  // `time` is when it ended, maybe long ago
    struct Ends {
        End done, cancelled = nullptr;  // without `cancelled` it can't be cancelled
        /// For work that gold finishes only so often: refuses, or counts this time.
        ErrCode (*boughtOff)(Realm& realm) = nullptr;
    };
    QueueOwner(std::initializer_list<int64_t> types, Ends ends);
};

/// Half of its price comes back when work is cancelled. `today`: for work that began before its own was kept.
void refundHalf(Realm& realm, const Queue& queue, std::vector<ItemStack> today);
/// Ends a queue now.
void finishQueue(Realm& realm, int64_t type);
/// False when its owner does not let it be cancelled.
bool cancelQueue(Realm& realm, int64_t type);
/// Asks its owner before gold finishes it, as the last of the checks.
ErrCode allowBuyingOff(Realm& realm, int64_t type);
