#include "state/research/offerCtrls.h"

#include <algorithm>

#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/records/activities.h"
#include "base/records/research.h"
#include "engine/store/table.h"
#include "state/activities/activityShowCtrl.h"
#include "state/activities/timetable.h"
#include "state/developer/cheats.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"

namespace {
using namespace gActivityTimeActivityID;

template <class Message>
void post(Realm& realm) {
    realm.post(Message{});
}
struct Kind {
    std::string_view name;
    int64_t activity;
    void (*postRefresh)(Realm& realm);
};
constexpr Kind kinds[] = {  // by OfferKind
    {"luckyBless", LUCKY_BLESSING_ACTIVITY, post<MESSAGE_SERVER_LUCKYBLESS_UPDATE>},
    {"radiantDecree", RADIANT_DECREE_ACTIVITY, post<MESSAGE_RADIANT_DECREE_REFRESH>},
    {"artisanHouse", ARTISAN_HOUSE_ACTIVITY, post<MESSAGE_ARTISAN_HOUSE_REFRESH>},
    {"wiseTutor", WISE_TUTOR_ACTIVITY, post<MESSAGE_WISE_TUTOR_REFRESH>}};
const Kind& about(OfferKind kind) { return kinds[int(kind)]; }
OfferKind kindOf(int64_t activity) { return OfferKind(std::ranges::find(kinds, activity, &Kind::activity) - kinds); }

struct OfferRow {
    int castle = 1, until = std::numeric_limits<int>::max();  // levels that it helps
    int64_t lasts = 0, every = 0;                             // s
    std::vector<int64_t> effects;  // gLuckyBlessActivityEffectType: those of the blessing, one for each season in turn
    int discount = 0;              // per mille
    COLUMNS(castle, until, lasts, every, effects, discount)
};
const OfferRow& rowOf(OfferKind kind) {
    static const engine::Table<OfferRow> rows("offers");
    static const OfferRow never{.castle = std::numeric_limits<int>::max()};
    const OfferRow* row = rows.find(about(kind).name);
    return row ? *row : never;
}

/// Who has just outgrown an offer still sees it, and is told that it helps him no more.
template <OfferKind kind>
bool suits(const Realm& realm, Uid lord) {
    const int castle = castleLevelOf(realm, lord);
    return rowOf(kind).castle <= castle && castle - 1 <= rowOf(kind).until;
}

void changed(Realm& realm, const timetable::Standing& now) {
    const std::vector<int64_t>& turns = rowOf(kindOf(now.id)).effects;
    if (now.began(gActivityState::OPEN) && !turns.empty()) {
        timetable::setParameter(realm, now.id, "effect", turns[size_t(std::max(0, now.season - 1)) % turns.size()]);
        realm.post(MESSAGE_SERVER_LUCKY_DAY_UPDATE{});
    }
    if (now.phase().ends > realm.present()) about(kindOf(now.id)).postRefresh(realm);
}

template <OfferKind kind>
timetable::Row scheduleOf() {
    const OfferRow& row = rowOf(kind);
    return {.id = about(kind).activity,
            .every = row.every,
            .fromFounding = true,
            .phases = {{gActivityState::OPEN, row.lasts}},
            .parameters = {{"limitMinLevel", row.castle}, {"effect", row.effects.empty() ? 0 : row.effects.front()}},
            .changed = changed,
            .isFor = suits<kind>};
}
const timetable::Schedule offers(+[] {
    using enum OfferKind;
    return std::vector{scheduleOf<LuckyBless>(), scheduleOf<RadiantDecree>(), scheduleOf<ArtisanHouse>(), scheduleOf<WiseTutor>()};
});

/// A new castle level may open or close any of them for him.
const DeedListener castleRose(gDeed::BUILD, [](Realm& realm, const DoneDeed& done) {
    if (done.about != BUILDID::CASTLE || done.lord != realm.uid()) return;
    for (const Kind& kind : kinds) kind.postRefresh(realm);
    realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});
});

const Cheat blessing("blessing", "KIND", "opens the lucky blessing: 1 upgrades, 2 research, 3 training, 4 stars; 0 ends it",
                     [](Realm& realm, int kind) {
                         if (kind < 0 || kind > gLuckyBlessActivityEffectType::BUILD_STRENGTH) return Cheat::misused;
                         timetable::bringTo(realm, LUCKY_BLESSING_ACTIVITY, kind ? gActivityState::OPEN : gActivityState::CLOSE);
                         timetable::setParameter(realm, LUCKY_BLESSING_ACTIVITY, "effect", kind);
                         realm.post(MESSAGE_SERVER_LUCKYBLESS_UPDATE{});
                         return Cheat::done;
                     });

/// All but the blessing lower costs as effects.
const EffectSource discounts([](const Realm& realm, Uid lord, EffectSum& sum) {
    using namespace gBuffEffect;
    constexpr int resources = UPGRADE_CASTLE_COST_RES_REDUCE_FOR_POW;
    constexpr int64_t lowered[] = {resources, RADIANT_DECREE_AMBER_REDUCE, RADIANT_DECREE_ASTRAL_MINE_REDUCE};
    if (std::ranges::none_of(lowered, [&](int64_t effect) { return sum.wants(effect); })) return;
    const auto discountOf = [&](OfferKind kind) {
        const bool helps = castleLevelOf(realm, lord) <= rowOf(kind).until && timetable::isOpen(realm, about(kind).activity, lord);
        return helps ? rowOf(kind).discount : 0;
    };
    sum.add(gBuffSource::PALACE_OF_WISDOM_ACTIVITY, resources, discountOf(OfferKind::WiseTutor));
    sum.add(gBuffSource::ACTIVITY, resources, discountOf(OfferKind::ArtisanHouse));
    const int decreed = discountOf(OfferKind::RadiantDecree);
    for (const int goods : {1, 3, 4})
        for (const bool isStatue : {false, true}) {
            const auto [effect, source] = radiantDecreeCtrl::getEffectSouce(goods, isStatue);
            sum.add(source, effect, decreed);
        }
});
}  // namespace

std::optional<offerCtrl::State> offerCtrl::getStateInfo() const {
    const auto activity = VeskDGetCtrl<activityShowCtrl>().getShowDataByID(about(kind_).activity);
    return activity ? std::optional(State{activity->state, activity->remaining()}) : std::nullopt;
}

bool offerCtrl::isActOpen() const { return timetable::isOpen(realm(), about(kind_).activity, realm().uid()); }
bool offerCtrl::isMaxLevel() const { return castleLevelOf(realm(), realm().uid()) > rowOf(kind_).until; }
int offerCtrl::getDiscount() const { return rowOf(kind_).discount; }
bool offerCtrl::isBuffEffect(int64_t) const { return isActOpen() && !isMaxLevel(); }

luckyBlessCtrl::Data luckyBlessCtrl::getLuckyData() const {
    if (!isActOpen()) return {};
    return {int(timetable::standingOf(realm(), LUCKY_BLESSING_ACTIVITY).parameter("effect")), rowOf(OfferKind::LuckyBless).discount};
}

int64_t luckyBlessCtrl::getRealTime() const { return isActOpen() ? getStateInfo()->remaining : 0; }

int64_t luckyBlessCtrl::getResult(int64_t amount) const { return (amount * (1000 - getLuckyData().discount) + 999) / 1000; }

int luckyBlessCtrl::discountFor(int effectType) const {
    const Data data = getLuckyData();
    return data.curEffectType == effectType ? data.discount : 0;
}

radiantDecreeCtrl::Source radiantDecreeCtrl::getEffectSouce(int kind, bool isStatue) {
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

int wiseTutorRead::getMaxEffectCastleLv() { return rowOf(OfferKind::WiseTutor).until; }
int artisanHouseltCtrl::getMaxEffectCastleLv() { return rowOf(OfferKind::ArtisanHouse).until; }
