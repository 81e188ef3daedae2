#include "state/alliance/alliances.h"

#include "app/common/i18n.h"
#include "app/constdef/buildDef.h"
#include "engine/store/table.h"
#include "state/city/city.h"

struct Row : Alliance {
    void read(const engine::Cells& cells) {
        cells("aid", aid), cells("abbr", abbr), cells("flag", flag), cells("memberCount", memberCount), cells("limitCount", limitCount);
        cells("joinLevel", joinLevel), cells("totalBattle", totalBattle);
    }
};

const std::vector<Alliance>& openAlliances() {
    static const engine::Table<Row> rows("alliances");
    static std::vector<Alliance> alliances;
    alliances.assign(rows.rows().begin(), rows.rows().end());
    for (Alliance& alliance : alliances) {
        alliance.name = i18n("alliance_name_" + std::to_string(alliance.aid));
        alliance.manifesto = i18n("alliance_manifesto_" + std::to_string(alliance.aid));
    }
    return alliances;
}

const Alliance* allianceOf(Realm& realm) {
    const auto& all = openAlliances();
    const auto chosen = std::ranges::find(all, realm.player<Membership>().aid, &Alliance::aid);
    if (chosen != all.end()) return &*chosen;
    return !all.empty() && realm.player<City>().levelOf(BUILDID::EMBASSY) > 0 ? &all.front() : nullptr;
}
