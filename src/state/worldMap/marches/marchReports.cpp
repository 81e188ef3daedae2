#include "state/worldMap/marches/marchReports.h"

#include <tuple>

#include "state/realm/realm.h"
#include "state/worldMap/mapObject.h"
#include "state/worldMap/marches/errand.h"

namespace {
/// Who comes home brings the wounded of a battle that has its own report.
Losses costOf(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) { return report.isHome ? Losses() : report.losses; }

std::vector<ItemStack> giftIn(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) {
    return report.ending == MarchEnding::Received && !report.isHome ? report.goods : std::vector<ItemStack>();
}

bool isAboutHisTroops(MarchEnding ending) { return ending < MarchEnding::Received || ending >= MarchEnding::Ours; }

auto weightOf(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) {
    const Losses cost = costOf(report);
    const bool wasAttacked = report.other && report.place.type;
    const bool isOnlyBack = report.isHome && report.goods.empty() && !report.other;  // rather why they turned back
    return std::tuple(cost.dead, cost.wounded, wasAttacked, isAboutHisTroops(report.ending) && !isOnlyBack);
}
}  // namespace

Losses& operator+=(Losses& sum, const Losses& more) {
    sum.wounded += more.wounded, sum.dead += more.dead, sum.traps += more.traps;
    return sum;
}
Losses MarchNews::losses() const {
    Losses all = report.losses;
    return all += elsewhere;
}
static Losses& operator-=(Losses& sum, const Losses& less) { return sum += {-less.wounded, -less.dead, -less.traps}; }

BattlePlace battlePlaceOf(const MapObject& object) {
    return {object.type, object.subType, object.level, object.x, object.y, object.classId, object.holder, object.aid};
}

void reportMarch(Realm& realm, Uid lord, MESSAGE_WORLD_MAP_MARCH_REPORT report) {
    if (!realm.hasAccount(lord)) return;
    const bool isFirst = !realm.has<MarchNews>(lord);
    MarchNews& news = realm.of<MarchNews>(lord);
    if (report.isHome) addGoods(news.brought, report.goods);
    const bool comeHomeTogether = report.isHome && news.report.isHome;
    Losses together = news.report.losses;
    together += report.losses;
    const bool weighsMore = isFirst || weightOf(report) >= weightOf(news.report);
    const MESSAGE_WORLD_MAP_MARCH_REPORT& lesser = weighsMore ? news.report : report;
    news.elsewhere += costOf(lesser);
    addGoods(news.given, giftIn(lesser));
    const bool repeatsFight = report.ending == MarchEnding::Taken && report.other;
    if (repeatsFight) news.elsewhere -= costOf(report);
    if (weighsMore) news.report = report;
    if (comeHomeTogether) news.report.losses = together;
    realm.postTo(lord, std::move(report));
}

void reportPoints(Realm& realm, Uid lord, int64_t points) {
    if (points && realm.hasAccount(lord)) realm.of<MarchNews>(lord).points += points;
}

std::optional<MarchNews> unreadMarchNews() {
    const Realm& realm = Realm::seen();
    return realm.has<MarchNews>(realm.uid()) ? std::optional(realm.read<MarchNews>(realm.uid())) : std::nullopt;
}
void markMarchNewsRead() {
    Realm::running().perform("readMarchReport", [](Realm& realm) -> ErrCode {
        realm.drop<MarchNews>(realm.uid());
        return 0;
    });
}
