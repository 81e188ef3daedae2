#include "state/queues/queues.h"

#include <algorithm>

#include "state/city/buffs.h"
#include "state/city/production.h"

using engine::Value;

namespace {
/// The fields of a queue's work, by the names that they have in the save.
struct WorkField {
    std::string_view name;
    int64_t QueueWork::*field;
};
constexpr WorkField workFields[] = {
    {"bid", &QueueWork::bid},           {"iid", &QueueWork::iid},
    {"armyid", &QueueWork::armyid},     {"armycount", &QueueWork::armycount},
    {"toArmyID", &QueueWork::toArmyID}, {"technologyID", &QueueWork::technologyID},
    {"eid", &QueueWork::eid},           {"ID", &QueueWork::ID},
    {"armorId", &QueueWork::armorId},   {"count", &QueueWork::count},
};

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

void end(Realm& realm, int64_t type, int64_t time) {
    const Queue queue = take(realm.player<Queues>(), type);
    if (const auto owner = owners().find(type); owner != owners().end()) owner->second.done(realm, queue, time);
}

/// What runs out is ended in the order in which it did, and the fields have grown until then as fast as they did before.
void passTime(Realm& realm, int64_t now) {
    for (;;) {
        const auto& running = realm.player<Queues>().running;
        const auto queue = std::ranges::min_element(running, {}, &Queue::endTime);
        const int64_t queueEnd = queue == running.end() ? std::numeric_limits<int64_t>::max() : queue->endTime,
                      buffEnd = nextBuffEnd(realm);
        const int64_t time = std::min(queueEnd, buffEnd);
        if (time > now) break;
        fillFields(realm, time);
        if (buffEnd == time) expireBuffs(realm, time);
        else end(realm, queue->qtype, time);
    }
    fillFields(realm, now);
}
const RealmRule rule(passTime);
}  // namespace

void Queues::read(const Value& record) {
    for (const Value& saved : record.items()) {
        Queue queue{.qtype = saved.value("qtype", int64_t{0}),
                    .totaltime = saved.value("totaltime", int64_t{0}),
                    .endTime = saved.value("endTime", int64_t{0})};
        queue.ottime = saved["ottime"].whole();
        for (const auto& [name, field] : workFields) queue.data.*field = saved.value(name, int64_t{0});
        queue.data.currentLevel = saved.value("currentLevel", 0);
        queue.askedHelpAt = saved.value("askedHelpAt", int64_t{0}), queue.helps = saved.value("helps", 0);
        for (const auto& [id, count] : saved["army"].fields())
            queue.data.army[std::strtoll(id.c_str(), nullptr, 10)] = count.whole().value_or(0);
        running.push_back(std::move(queue));
    }
}

Value Queues::write() const {
    std::vector<Value> record;
    for (const Queue& queue : running) {
        Value saved{{"qtype", queue.qtype}, {"totaltime", queue.totaltime}, {"endTime", queue.endTime}};
        if (queue.ottime) saved.set("ottime", *queue.ottime);
        for (const auto& [name, field] : workFields)
            if (queue.data.*field) saved.set(name, queue.data.*field);
        if (queue.data.currentLevel) saved.set("currentLevel", queue.data.currentLevel);
        if (queue.askedHelpAt) saved.set("askedHelpAt", queue.askedHelpAt), saved.set("helps", queue.helps);
        Value army;
        for (const auto& [id, count] : queue.data.army) army.set(std::to_string(id), count);
        if (!army.isNothing()) saved.set("army", army);
        record.push_back(std::move(saved));
    }
    return Value::list(std::move(record));
}

Queue* Queues::find(int64_t type) {
    const auto found = std::ranges::find(running, type, &Queue::qtype);
    return found == running.end() ? nullptr : &*found;
}

void Queues::start(int64_t type, int64_t seconds, const QueueWork& work, int64_t from) {
    running.push_back({.qtype = type, .totaltime = seconds, .endTime = from + seconds, .data = work});
}

QueueOwner::QueueOwner(std::initializer_list<int64_t> types, Ends ends) {
    for (const int64_t type : types) owners().emplace(type, ends);
}

void finishQueue(Realm& realm, int64_t type) { end(realm, type, realm.now()); }

bool cancelQueue(Realm& realm, int64_t type) {
    const auto owner = owners().find(type);
    if (owner == owners().end() || !owner->second.cancelled) return false;
    const Queue queue = take(realm.player<Queues>(), type);
    owner->second.cancelled(realm, queue, realm.now());
    return true;
}
