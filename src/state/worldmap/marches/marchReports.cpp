#include "state/worldmap/marches/marchReports.h"

#include <tuple>

#include "app/core/gameMessageManager.h"
#include "state/realm/realm.h"
#include "state/worldmap/mapObject.h"

namespace {
struct Missed {
    uint64_t generation;  // of the realm: in another it means nothing
    MESSAGE_WORLD_MAP_MARCH_REPORT report;
};
std::optional<Missed> missed;

/// What weighs most of all that befell a player's troops while another was logged in.
struct MarchNews {
    static constexpr std::string_view name = "marchNews";
    MESSAGE_WORLD_MAP_MARCH_REPORT report;
    KEPT(report)
};

auto weightOf(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) {
    const bool wasAttacked = report.other && report.place.type;
    return std::tuple(report.losses.dead, report.losses.wounded, wasAttacked, report.ending < MarchEnding::Received);
}
}  // namespace

bool outweighs(const MESSAGE_WORLD_MAP_MARCH_REPORT& later, const MESSAGE_WORLD_MAP_MARCH_REPORT& earlier) {
    return weightOf(later) >= weightOf(earlier);
}

BattlePlace battlePlaceOf(const MapObject& object) {
    return {object.type, object.subType, object.level, object.x, object.y, object.classId, object.holder, object.aid};
}

void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report) {
    if (!realm.hasAccount(lord)) return;
    if (lord != realm.uid()) {
        if (!realm.has<MarchNews>(lord) || outweighs(report, realm.read<MarchNews>(lord).report))
            realm.of<MarchNews>(lord).report = std::move(report);
        return;
    }
    realm.afterSaving([report = std::move(report)] {
        const uint64_t now = Realm::seen().generation();
        const bool isFirst = !missed || missed->generation != now;
        if (messageBus::hasSubscribers(messageBus::idOf<MESSAGE_WORLD_MAP_MARCH_REPORT>())) VeskDSendMessage(report);
        else if (isFirst || outweighs(report, missed->report)) missed = {now, report};
    });
}

std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMissedReport() {
    const Realm& realm = Realm::seen();
    const auto last = std::exchange(missed, std::nullopt);
    auto told = last && last->generation == realm.generation() ? std::optional(last->report) : std::nullopt;
    if (!realm.has<MarchNews>(realm.uid())) return told;
    const MESSAGE_WORLD_MAP_MARCH_REPORT kept = realm.read<MarchNews>(realm.uid()).report;
    Realm::running().request("readMarchNews", {}, [](Realm& realm) -> ErrCode {
        realm.drop<MarchNews>(realm.uid());
        return 0;
    });
    return told && outweighs(*told, kept) ? told : kept;
}
