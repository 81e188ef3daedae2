#include "state/alliance/alliances.h"

#include "app/common/i18n.h"
#include "app/constdef/buildDef.h"
#include "app/records/items.h"
#include "engine/store/table.h"
#include "state/city/city.h"
#include "state/queues/queues.h"

using engine::Value;

namespace {
struct Row : Alliance {
    void read(const engine::Cells& cells) {
        cells("aid", aid), cells("abbr", abbr), cells("flag", flag), cells("memberCount", memberCount), cells("limitCount", limitCount);
        cells("joinLevel", joinLevel), cells("totalBattle", totalBattle);
        name = i18n("alliance_name_" + std::to_string(aid));
        manifesto = i18n("alliance_manifesto_" + std::to_string(aid));
    }
};

constexpr int64_t pause = 6, least = 60;  // s between two allies; the least that one saves

/// Each takes a hundredth of the whole time.
const RealmRule helpEachOther([](Realm& realm, int64_t now) {
    auto& asked = realm.player<Membership>().asked;
    std::erase_if(asked, [&](const auto& entry) {
        const Queue* queue = realm.player<Queues>().find(entry.first);
        return !queue || queue->totaltime != entry.second.totaltime;
    });
    for (auto& [type, help] : asked) {
        if (help.left <= 0 || help.next > now) continue;
        Queue& queue = *realm.player<Queues>().find(type);
        for (; help.left > 0 && help.next <= now; --help.left, help.next += pause) queue.endTime -= std::max(least, help.totaltime / 100);
        realm.post(MESSAGE_ITEM_SPEED_UP_BACK{type});
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
    }
});
}  // namespace

const std::vector<Alliance>& openAlliances() {
    static const engine::Table<Row> rows("alliances");
    static std::vector<Alliance> alliances;
    alliances.assign(rows.rows().begin(), rows.rows().end());
    return alliances;
}
const Alliance* allianceOf(int64_t aid) {
    const auto& all = openAlliances();
    const auto found = std::ranges::find(all, aid, &Alliance::aid);
    return found == all.end() ? nullptr : &*found;
}

void Membership::read(const Value& record) {
    aid = record.value("aid", int64_t{0});
    helpedAllies = record.value("helpedAllies", int64_t{0});
    for (const Value& saved : record["asked"].items())
        asked[saved.value("qtype", int64_t{0})] = {saved.value("totaltime", int64_t{0}), saved.value("next", int64_t{0}), saved.value("left", 0)};
}

Value Membership::write() const {
    Value::List helps;
    for (const auto& [type, help] : asked) helps.push_back({{"qtype", type}, {"totaltime", help.totaltime}, {"next", help.next}, {"left", help.left}});
    return {{"aid", aid}, {"helpedAllies", helpedAllies}, {"asked", Value::list(std::move(helps))}};
}
