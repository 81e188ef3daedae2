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
        const uint64_t now = Realm::seen().generation();
        const int64_t deadSoFar = missed && missed->generation == now ? missed->report.losses.dead : 0;
        if (messageBus::hasSubscribers(messageBus::idOf<MESSAGE_WORLD_MAP_MARCH_REPORT>())) VeskDSendMessage(report);
        else if (report.losses.dead >= deadSoFar) missed = {now, report};  // his greatest loss, else the last
    });
}

std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMissedReport() {
    const auto last = std::exchange(missed, std::nullopt);
    return last && last->generation == Realm::seen().generation() ? std::optional(last->report) : std::nullopt;
}
