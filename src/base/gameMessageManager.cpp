#include "base/gameMessageManager.h"

#include "base/loginLog.h"
#include "base/records/gameMessageDefine.h"
#include "base/scrQueue.h"
#include "engine/dev/log.h"

namespace {
using engine::OwnerId;

using Subscribers = scrQueue<OwnerId, messageBus::Handler>;  // of one message, the newest at its head
std::unordered_map<int, std::shared_ptr<Subscribers>> subscribers;
std::unordered_map<OwnerId, std::unordered_set<int>> messagesOf;
constexpr int firstId = 1001;
}  // namespace

namespace messageBus {
int getMessageByDefine(std::string_view name) {
    static const std::unordered_map<std::string_view, int> ids = [] {
        std::unordered_map<std::string_view, int> made;
        int id = firstId;
        for (const std::string_view each : gameMessageDefine()) made.emplace(each, id++);
        return made;
    }();
    if (const auto found = ids.find(name); found != ids.end()) return found->second;
    engine::logOnce(engine::LogLevel::Error, "messages", serviceFunctions::traceback() + std::string(name) + "\t: message not define");
    return 0;
}

void add(OwnerId target, int id, Handler handler) {
    if (!target || !handler || !id) return;
    if (!messagesOf[target].insert(id).second)
        engine::logOnce(engine::LogLevel::Error, "messages",
                        serviceFunctions::traceback() + std::string(gameMessageDefine()[size_t(id - firstId)]) +
                            "\t: this handler silences the one that the same target has already");
    auto& list = subscribers[id];
    if (!list) list = std::make_shared<Subscribers>();
    list->pushFront(target, std::move(handler));
}

void send(int id, void* message) {
    const auto found = subscribers.find(id);
    if (found == subscribers.end()) return;
    const std::shared_ptr<Subscribers> list = found->second;  // lives on through a wipe in a handler
    for (auto entry = list->tail(); entry;) {
        const Handler handler = entry->value;
        handler(message);
        do entry = entry->preNode;
        while (entry && !list->contains(entry->key));
    }
}

void remove(OwnerId target, int id) {
    if (const auto of = messagesOf.find(target); of != messagesOf.end()) of->second.erase(id);
    if (const auto found = subscribers.find(id); found != subscribers.end()) found->second->remove(target);
}

bool isAdded(OwnerId target, int id) {
    const auto of = messagesOf.find(target);
    return of != messagesOf.end() && of->second.contains(id);
}

bool hasSubscribers(int id) {
    const auto found = subscribers.find(id);
    return found != subscribers.end() && found->second->size();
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
