#include "state/research/offerCtrls.h"

#include <algorithm>

#include "app/constdef/activityDef.h"
#include "app/constdef/buildDef.h"
#include "app/records/research.h"
#include "state/city/city.h"

using engine::Value;

namespace {
constexpr int lastCastleLevel = 29;  // of the tutor and the artisans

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
}

const RealmRule endOffers([](Realm& realm, int64_t now) {
    std::erase_if(realm.player<Offers>().offers, [&](const Offers::Offer& offer) {
        if (offer.ends > now) return false;
        postRefresh(realm, offer.kind);
        return true;
    });
});
}  // namespace

void Offers::read(const Value& record) {
    for (const Value& saved : record.items())
        offers.push_back({OfferKind(saved.value("kind", 0)), saved.value("begins", int64_t{0}), saved.value("ends", int64_t{0}),
                          saved.value("effect", 0), saved.value("discount", 0)});
}

Value Offers::write() const {
    std::vector<Value> record;
    for (const Offer& offer : offers)
        record.push_back({{"kind", int(offer.kind)},
                          {"begins", offer.begins},
                          {"ends", offer.ends},
                          {"effect", offer.curEffectType},
                          {"discount", offer.discount}});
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

bool offerCtrl::isMaxLevel() const {
    return (kind_ == OfferKind::ArtisanHouse || kind_ == OfferKind::WiseTutor) && player<City>().levelOf(BUILDID::CASTLE) > lastCastleLevel;
}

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

int wiseTutorRead::getMaxEffectCastleLv() { return lastCastleLevel; }
int artisanHouseltCtrl::getMaxEffectCastleLv() { return lastCastleLevel; }
