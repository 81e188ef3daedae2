#include "state/research/offerCtrls.h"

#include <algorithm>

#include "app/constdef/activityDef.h"
#include "app/constdef/buildDef.h"
#include "app/records/activities.h"
#include "app/records/research.h"
#include "engine/store/table.h"
#include "state/city/buffs.h"
#include "state/city/city.h"

using engine::Value;

namespace {
constexpr std::string_view kindNames[] = {"luckyBless", "radiantDecree", "artisanHouse", "wiseTutor"};  // by OfferKind

struct OfferRow {
    OfferKind kind = OfferKind::LuckyBless;
    int castle = 1, until = std::numeric_limits<int>::max();  // levels that it helps
    int64_t lasts = 0, every = 0;                             // s
    int effect = 0, discount = 0;
    void read(const engine::Cells& cells) {
        std::string name;
        cells("kind", name);
        const auto* known = std::ranges::find(kindNames, name);
        if (known == std::end(kindNames)) return cells.fault("no such offer: " + name);
        kind = OfferKind(known - std::begin(kindNames));
        cells("castle", castle), cells("until", until), cells("lasts", lasts), cells("every", every), cells("effect", effect),
            cells("discount", discount);
    }
};
const engine::Table<OfferRow> rows("offers");
int lastCastleLevel(OfferKind kind) {
    const auto row = std::ranges::find(rows.rows(), kind, &OfferRow::kind);
    return row == rows.rows().end() ? 0 : row->until;
}

void postRefresh(Realm& realm, OfferKind kind) {
    switch (kind) {
        case OfferKind::LuckyBless:
            realm.post(MESSAGE_SERVER_LUCKYBLESS_UPDATE{});
            break;
        case OfferKind::RadiantDecree:
            realm.post(MESSAGE_RADIANT_DECREE_REFRESH{});
            break;
        case OfferKind::ArtisanHouse:
            realm.post(MESSAGE_ARTISAN_HOUSE_REFRESH{});
            break;
        case OfferKind::WiseTutor:
            realm.post(MESSAGE_WISE_TUTOR_REFRESH{});
            break;
    }
    realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});
}

/// All but the blessing lower costs through buffs, which end with them.
void startBuffs(Realm& realm, const OfferRow& row) {
    const auto start = [&](int effect, int source) {
        Buffs::Running buff;
        buff.effectType = effect;
        buff.effect = row.discount;
        buff.time = row.lasts;
        buff.source = source;
        startBuff(realm, buff);
    };
    if (row.kind == OfferKind::WiseTutor)
        start(gBuffEffect::UPGRADE_CASTLE_COST_RES_REDUCE_FOR_POW, gBuffSource::PALACE_OF_WISDOM_ACTIVITY);
    if (row.kind == OfferKind::ArtisanHouse) start(gBuffEffect::UPGRADE_CASTLE_COST_RES_REDUCE_FOR_POW, gBuffSource::ACTIVITY);
    if (row.kind != OfferKind::RadiantDecree) return;
    for (const int goods : {1, 3, 4})
        for (const bool isStatue : {false, true}) {
            const auto [effect, source] = VeskDGetCtrl<radiantDecreeCtrl>().getEffectSouce(goods, isStatue);
            start(effect, source);
        }
}

const RealmRule beginOffers([](Realm& realm, int64_t now) {
    auto& offers = realm.player<Offers>().offers;
    for (const OfferRow& row : rows.rows()) {
        const auto last = std::ranges::find(offers, row.kind, &Offers::Offer::kind);
        const int castle = realm.player<City>().levelOf(BUILDID::CASTLE);
        if (castle < row.castle || castle > row.until || (last != offers.end() && now < last->begins + row.every)) continue;
        if (last != offers.end()) offers.erase(last);
        offers.push_back({row.kind, now, now + row.lasts, row.effect, row.discount});
        startBuffs(realm, row);
        postRefresh(realm, row.kind);
    }
});

const RealmRule endOffers([](Realm& realm, int64_t now) {
    for (Offers::Offer& offer : realm.player<Offers>().offers)
        if (!offer.over && offer.ends <= now) {
            offer.over = true;
            postRefresh(realm, offer.kind);
        }
});
}  // namespace

void Offers::read(const Value& record) {
    for (const Value& saved : record.items())
        offers.push_back({OfferKind(saved.value("kind", 0)), saved.value("begins", int64_t{0}), saved.value("ends", int64_t{0}),
                          saved.value("effect", 0), saved.value("discount", 0), saved.value("over", false)});
}

Value Offers::write() const {
    std::vector<Value> record;
    for (const Offer& offer : offers)
        record.push_back({{"kind", int(offer.kind)},
                          {"begins", offer.begins},
                          {"ends", offer.ends},
                          {"effect", offer.curEffectType},
                          {"discount", offer.discount},
                          {"over", offer.over}});
    return Value::list(std::move(record));
}

const Offers::Offer* offerCtrl::open() const {
    const int64_t now = serverTime();
    for (const Offers::Offer& offer : player<Offers>().offers)
        if (offer.kind == kind_ && offer.begins <= now && now < offer.ends) return &offer;
    return nullptr;
}

std::optional<offerCtrl::State> offerCtrl::getStateInfo() const {
    if (const Offers::Offer* offer = open()) return State{gActivityState::OPEN, offer->ends - serverTime()};
    for (const Offers::Offer& offer : player<Offers>().offers)
        if (offer.kind == kind_ && offer.begins > serverTime()) return State{gActivityState::PREPARE, offer.begins - serverTime()};
    return {};
}

bool offerCtrl::isMaxLevel() const { return player<City>().levelOf(BUILDID::CASTLE) > lastCastleLevel(kind_); }

bool offerCtrl::isBuffEffect(int64_t) const { return open() && !isMaxLevel(); }

luckyBlessCtrl::Data luckyBlessCtrl::getLuckyData() const {
    const Offers::Offer* offer = open();
    return offer ? Data{offer->curEffectType, offer->discount} : Data{};
}

int64_t luckyBlessCtrl::getRealTime() const {
    const Offers::Offer* offer = open();
    return offer ? offer->ends - serverTime() : 0;
}

int64_t luckyBlessCtrl::getResult(int64_t amount) const { return (amount * (1000 - getLuckyData().discount) + 999) / 1000; }

int luckyBlessCtrl::discountFor(int effectType) const {
    const Data data = getLuckyData();
    return data.curEffectType == effectType ? data.discount : 0;
}

radiantDecreeCtrl::Source radiantDecreeCtrl::getEffectSouce(int kind, bool isStatue) const {
    using namespace gBuffSource;
    switch (kind) {
        case 3:
            return {gBuffEffect::RADIANT_DECREE_AMBER_REDUCE, isStatue ? RADIANT_DECREE_311001_STATUE : RADIANT_DECREE_311001};
        case 4:
            return {gBuffEffect::RADIANT_DECREE_ASTRAL_MINE_REDUCE, isStatue ? RADIANT_DECREE_311101_STATUE : RADIANT_DECREE_311101};
        default:
            return {gBuffEffect::UPGRADE_CASTLE_COST_RES_REDUCE_FOR_POW,
                    isStatue ? RADIANT_DECREE_RES_REDUCE_STATUE : RADIANT_DECREE_RES_REDUCE};
    }
}

int wiseTutorRead::getMaxEffectCastleLv() { return lastCastleLevel(OfferKind::WiseTutor); }
int artisanHouseltCtrl::getMaxEffectCastleLv() { return lastCastleLevel(OfferKind::ArtisanHouse); }
