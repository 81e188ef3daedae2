#include "state/worldmap/marches/marchReports.h"

#include <tuple>

#include "app/core/gameMessageManager.h"
#include "state/realm/realm.h"

namespace {
struct Missed {
    uint64_t generation;  // of the realm: in another it means nothing
    MESSAGE_WORLD_MAP_MARCH_REPORT report;
};
std::optional<Missed> missed;

auto weightOf(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) {
    return std::tuple(report.losses.dead, report.losses.wounded, report.ending < MarchEnding::Received);
}
}  // namespace

bool outweighs(const MESSAGE_WORLD_MAP_MARCH_REPORT& later, const MESSAGE_WORLD_MAP_MARCH_REPORT& earlier) {
    return weightOf(later) >= weightOf(earlier);
}

void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report) {
    if (lord != realm.uid()) return;
    realm.afterSaving([report = std::move(report)] {
        const uint64_t now = Realm::seen().generation();
        const bool isFirst = !missed || missed->generation != now;
        if (messageBus::hasSubscribers(messageBus::idOf<MESSAGE_WORLD_MAP_MARCH_REPORT>())) VeskDSendMessage(report);
        else if (isFirst || outweighs(report, missed->report)) missed = {now, report};
    });
}

std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMissedReport() {
    const auto last = std::exchange(missed, std::nullopt);
    return last && last->generation == Realm::seen().generation() ? std::optional(last->report) : std::nullopt;
}
