#include "state/worldmap/marches/marchReports.h"

#include "app/core/gameMessageManager.h"
#include "state/realm/realm.h"

namespace {
struct Missed {
    uint64_t generation;  // of the realm: in another it means nothing
    MESSAGE_WORLD_MAP_MARCH_REPORT report;
};
std::optional<Missed> missed;
}  // namespace

void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report) {
    if (lord != realm.uid()) return;
    realm.afterSaving([report = std::move(report)] {
        if (messageBus::hasSubscribers(messageBus::idOf<MESSAGE_WORLD_MAP_MARCH_REPORT>())) VeskDSendMessage(report);
        else missed = {Realm::seen().generation(), report};
    });
}

std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMissedReport() {
    const auto last = std::exchange(missed, std::nullopt);
    return last && last->generation == Realm::seen().generation() ? std::optional(last->report) : std::nullopt;
}
