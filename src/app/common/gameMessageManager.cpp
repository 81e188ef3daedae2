#include "app/common/gameMessageManager.h"

#include "app/records/gameMessageDefine.h"
#include "engine/dev/log.h"

namespace {
using engine::OwnerId;

/// One subscription. A removed one keeps its link to the newer neighbour, so that a post standing on it finds its way on.
struct Entry {
    OwnerId target;
    messageBus::Handler handler;
    std::shared_ptr<Entry> newer;
    Entry* older = nullptr;
};

/// The subscribers of one message.
struct Subscribers {
    std::unordered_map<OwnerId, std::shared_ptr<Entry>> byTarget;
    std::shared_ptr<Entry> oldest;
    Entry* newest = nullptr;

    void unlink(const std::shared_ptr<Entry>& entry) {
        (entry->older ? entry->older->newer : oldest) = entry->newer;
        (entry->newer ? entry->newer->older : newest) = entry->older;
    }
    void append(const std::shared_ptr<Entry>& entry) {
        entry->newer = nullptr;
        entry->older = newest;
        (newest ? newest->newer : oldest) = entry;
        newest = entry.get();
    }
};

std::unordered_map<int, std::shared_ptr<Subscribers>> subscribers;
std::unordered_map<OwnerId, std::unordered_set<int>> messagesOf;
}  // namespace

namespace messageBus {
int getMessageByDefine(std::string_view name) {
    static const std::unordered_map<std::string_view, int> ids = [] {
        std::unordered_map<std::string_view, int> made;
        int id = 1000;
        for (const std::string_view each : gameMessageDefine()) made.emplace(each, ++id);
        return made;
    }();
    if (const auto found = ids.find(name); found != ids.end()) return found->second;
    engine::logOnce(engine::LogLevel::Error, "messages", std::string(name) + "\t: message not define");
    return 0;
}

void add(OwnerId target, int id, Handler handler) {
    if (!target || !handler || !id) return;
    messagesOf[target].insert(id);
    auto& list = subscribers[id];
    if (!list) list = std::make_shared<Subscribers>();
    auto& entry = list->byTarget[target];
    if (!entry) {
        entry = std::make_shared<Entry>(Entry{target, std::move(handler)});
        list->append(entry);
        return;
    }
    entry->handler = std::move(handler);
    if (list->newest == entry.get()) return;
    list->unlink(entry);
    list->append(entry);
}

void send(int id, void* message) {
    const auto found = subscribers.find(id);
    if (found == subscribers.end()) return;
    const std::shared_ptr<Subscribers> list = found->second;  // lives on through a wipe in a handler
    for (std::shared_ptr<Entry> entry = list->oldest; entry;) {
        const Handler handler = entry->handler;
        handler(message);
        do entry = entry->newer;
        while (entry && !list->byTarget.contains(entry->target));
    }
}

void remove(OwnerId target, int id) {
    if (const auto of = messagesOf.find(target); of != messagesOf.end()) of->second.erase(id);
    const auto found = subscribers.find(id);
    if (found == subscribers.end()) return;
    const auto entry = found->second->byTarget.find(target);
    if (entry == found->second->byTarget.end()) return;
    found->second->unlink(entry->second);
    found->second->byTarget.erase(entry);
}

bool isAdded(OwnerId target, int id) {
    const auto of = messagesOf.find(target);
    return of != messagesOf.end() && of->second.contains(id);
}

bool hasSubscribers(int id) {
    const auto found = subscribers.find(id);
    return found != subscribers.end() && !found->second->byTarget.empty();
}

void subscribe(OwnerId target, std::string_view name, engine::Fn<> handler) {
    if (handler) add(target, getMessageByDefine(name), [handler = std::move(handler)](void*) { handler(); });
}
void post(std::string_view name) { send(getMessageByDefine(name), nullptr); }
}  // namespace messageBus

void VeskDRemoveMessageByTarget(OwnerId target) {
    const auto of = messagesOf.find(target);
    if (of == messagesOf.end()) return;
    for (const int id : std::unordered_set(of->second)) messageBus::remove(target, id);
    messagesOf.erase(target);
}

bool VesDHasMessageByTarget(OwnerId target) { return messagesOf.contains(target); }

void VesDRemoveAllMessage() {
    subscribers.clear();
    messagesOf.clear();
}
