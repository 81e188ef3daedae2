#include "state/queues/queues.h"

#include <algorithm>

#include "base/constants/constValue.h"
#include "base/lists.h"
#include "state/items/possessions.h"

namespace {
std::map<int64_t, QueueOwner::Ends>& owners() {
    static std::map<int64_t, QueueOwner::Ends> owners;
    return owners;
}

Queue take(Queues& queues, int64_t type) {
    const auto found = std::ranges::find(queues.running, type, &Queue::qtype);
    Queue queue = std::move(*found);
    queues.running.erase(found);
    return queue;
}

const Queue* firstToEnd(const Queues& queues) {
    return queues.running.empty() ? nullptr : &*std::ranges::min_element(queues.running, {}, &Queue::endTime);
}

const LordEvent queueEnds("queueEnds", [](Realm& realm, Uid lord, int64_t) {
    const Queue* first = firstToEnd(realm.of<Queues>(lord));
    if (first && first->endTime <= realm.now()) finishQueue(realm, first->qtype);
});
const AfterChange<Queues> planEnd([](Realm& realm, Uid lord) {
    const Queue* first = firstToEnd(realm.read<Queues>(lord));
    queueEnds.follow(realm, first ? std::optional(first->endTime) : std::nullopt, lord);
});
}  // namespace

Queue* Queues::find(int64_t type) { return findIn(running, type, &Queue::qtype); }

Queue& Queues::start(int64_t type, int64_t seconds, const QueueWork& work, int64_t from) {
    return running.emplace_back(Queue{.qtype = type, .totaltime = seconds, .endTime = from + seconds, .data = work});
}

QueueOwner::QueueOwner(std::initializer_list<int64_t> types, Ends ends) {
    for (const int64_t type : types) owners().emplace(type, ends);
}

void refundHalf(Realm& realm, const Queue& queue, std::vector<ItemStack> today) {
    refund(realm, realm.uid(), queue.due.empty() ? std::move(today) : queue.due, gConstValue::CANCEL_BUILD_UPGRADE_BACKRES_RATE);
}

void finishQueue(Realm& realm, int64_t type) {
    const Queue queue = take(realm.player<Queues>(), type);
    if (const auto owner = owners().find(type); owner != owners().end()) owner->second.done(realm, queue, realm.now());
}

bool cancelQueue(Realm& realm, int64_t type) {
    const auto owner = owners().find(type);
    if (owner == owners().end() || !owner->second.cancelled) return false;
    const Queue queue = take(realm.player<Queues>(), type);
    owner->second.cancelled(realm, queue, realm.now());
    return true;
}

ErrCode allowBuyingOff(Realm& realm, int64_t type) {
    const auto owner = owners().find(type);
    return owner != owners().end() && owner->second.boughtOff ? owner->second.boughtOff(realm) : ErrCode{};
}
