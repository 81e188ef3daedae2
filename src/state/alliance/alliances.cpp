#include "state/alliance/alliances.h"

#include "app/common/text/i18n.h"
#include "app/constdef/buildDef.h"
#include "engine/store/table.h"
#include "state/city/city.h"

namespace {
struct Row : Alliance {
    void read(const engine::Cells& cells) {
        cells("aid", aid), cells("abbr", abbr), cells("flag", flag), cells("memberCount", memberCount), cells("limitCount", limitCount);
        cells("joinLevel", joinLevel), cells("totalBattle", totalBattle);
    }
};

const engine::Table<Row> table("alliances");

/// With its texts, in the player's language.
Alliance told(Alliance alliance) {
    alliance.name = i18n("alliance_name_" + std::to_string(alliance.aid));
    alliance.manifesto = i18n("alliance_manifesto_" + std::to_string(alliance.aid));
    return alliance;
}
}  // namespace

std::vector<Alliance> openAlliances() {
    std::vector<Alliance> alliances;
    for (const Row& row : table.rows()) alliances.push_back(told(row));
    return alliances;
}

int64_t allianceIdOf(Realm& realm) {
    const int64_t chosen = realm.player<Membership>().aid;
    if (table.find(chosen)) return chosen;
    return !table.rows().empty() && realm.player<City>().levelOf(BUILDID::EMBASSY) > 0 ? table.rows().front().aid : 0;
}
std::optional<Alliance> allianceOf(Realm& realm) {
    const Row* own = table.find(allianceIdOf(realm));
    return own ? std::optional(told(*own)) : std::nullopt;
}
