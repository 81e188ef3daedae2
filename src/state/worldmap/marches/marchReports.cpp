#include "state/worldmap/marches/marchReports.h"

#include <tuple>

#include "state/realm/realm.h"
#include "state/worldmap/mapObject.h"

namespace {
/// What weighs most of all that has befallen a player's troops and he hasn't read.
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

BattlePlace battlePlaceOf(const MapObject& object) {
    return {object.type, object.subType, object.level, object.x, object.y, object.classId, object.holder, object.aid};
}

void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report) {
    if (!realm.hasAccount(lord)) return;
    if (!realm.has<MarchNews>(lord) || weightOf(report) >= weightOf(realm.read<MarchNews>(lord).report))
        realm.of<MarchNews>(lord).report = report;
    realm.postTo(lord, std::move(report));
}

std::optional<MESSAGE_WORLD_MAP_MARCH_REPORT> takeMarchReport() {
    const Realm& realm = Realm::seen();
    if (!realm.has<MarchNews>(realm.uid())) return {};
    const MESSAGE_WORLD_MAP_MARCH_REPORT report = realm.read<MarchNews>(realm.uid()).report;
    Realm::running().perform("readMarchReport", [](Realm& realm) -> ErrCode {
        realm.drop<MarchNews>(realm.uid());
        return 0;
    });
    return report;
}
