#include "state/city/buffCtrl.h"

#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/player.h"
#include "engine/store/table.h"
#include "state/city/buffs.h"
#include "state/descriptions/buffDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"

namespace {
struct BuffRow {
    int64_t id = 0, effect = 0, value = 0, time = 0;
    COLUMNS(id, effect, value, time)
};

const BuffRow& rowOf(int64_t id) {
    static const engine::Table<BuffRow> buffs("buffs");
    return buffs.at(id);
}

std::optional<Buff> known(const Buffs::Running* buff) { return buff ? std::optional<Buff>(*buff) : std::nullopt; }

/// A buff of one building counts for that building alone.
const EffectSource runningBuffs([](const Realm& realm, Uid lord, EffectSum& sum) {
    for (const Buffs::Running& buff : realm.read<Buffs>(lord).running)
        if (!buff.bid) sum.add(buff.source, buff.effectType, int64_t(buff.effect));
});

/// Scouts can't see too few soldiers and too many.
bool isSpoiledBy(const Buffs& buffs, int64_t effect) {
    using namespace gBuffEffect;
    return (effect == CAMOUFLAGE && buffs.find(LURE_ENEMY)) || (effect == LURE_ENEMY && buffs.find(CAMOUFLAGE));
}

/// He has troops on their way to a lord whom they attack, alone or in a rally.
bool isOutToAttack(const Realm& realm, Uid lord) {
    return std::ranges::any_of(marchesOf(realm, lord), [&](const MarchRecord* march) {
        if (march->stage == MarchRecord::Stage::Back || march->stage == MarchRecord::Stage::AtWork) return false;
        const MarchRecord* leader = march->rally ? findMarch(realm, march->rally) : march;
        return leader && Errand::isHostile(leader->purpose, leader->goal);
    });
}

bool isAgainstScouts(int64_t effect) {
    using namespace gBuffEffect;
    return effect == ANTI_SCOUT || effect == CAMOUFLAGE || effect == LURE_ENEMY;
}

bool isProtection(int64_t effect) { return effect == gBuffEffect::PEACE_SHIELD || isAgainstScouts(effect); }

/// By a protection that runs beside it and does as much for nearly all the time that it would add: two of a day end almost together.
bool isCovered(const Realm& realm, const Buffs& buffs, int64_t effect, int64_t buffId) {
    using namespace gBuffEffect;
    const Buffs::Running* same = buffs.find(effect, gBuffSource::CITY);
    const int64_t ends = (same ? same->endTime : realm.now()) + buffltCtrl::getTime(buffId) * 9 / 10;
    return std::ranges::any_of(buffs.running, [&](const Buffs::Running& other) {
        const bool doesTheSame = other.effectType == effect && other.source != gBuffSource::CITY;
        const bool doesMore =
            isAgainstScouts(effect) && other.effectType != effect && (other.effectType == PEACE_SHIELD || other.effectType == ANTI_SCOUT);
        return (doesTheSame || doesMore) && other.endTime >= ends;
    });
}

/// Nobody attacks or scouts a new lord.
ErrCode whyNobodyComes(const Realm& realm, Uid lord, ItemId id) {
    const bool isVain = isProtection(buffltCtrl::getEffectOfItem(id)) && isNewLord(realm, lord);
    return isVain ? itemErrors::nobodyAttacksYet : gErrDef::Err_None;
}
const UselessRule newLordIsSafe(whyNobodyComes);
const IdleRule newLordStaysSafe(whyNobodyComes);

const IdleRule protectionIsVain([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    const int64_t effect = buffltCtrl::getEffectOfItem(id);
    const Buffs& buffs = realm.read<Buffs>(lord);
    if (isSpoiledBy(buffs, effect)) return itemErrors::scoutsAreDeceived;
    if (effect == gBuffEffect::PEACE_SHIELD && isOutToAttack(realm, lord)) return buffErrors::attacks;
    return isProtection(effect) && isCovered(realm, buffs, effect, *buffltCtrl::getResult(id)) ? itemErrors::protectedAnyway
                                                                                               : gErrDef::Err_None;
});

/// Buffs of an event run beside the others.
const ItemUseRule useBuff(gItemEffectDef::BUFF, [](Realm& realm, ItemId id, int64_t count) -> ErrCode {
    const auto buff = buffltCtrl::getResult(id);
    if (!buff) return gErrDef::ERR_ITEM_INVALID;
    startBuff(realm, buffFrom(*buff, std::ranges::count(eventBuffItems, id) ? gBuffSource::HALLOWEEN : gBuffSource::CITY, count));
    return gErrDef::Err_None;
});

/// A lord's first days are easier. His shield is one like those that he may buy, so that they make it last longer.
struct NewLordsBoosts {
    static constexpr std::string_view name = "newLordsBoosts";
    bool areGiven = false;
    KEPT(areGiven)
};
const AtLogin welcome("newLordsBoosts", [](Realm& realm) {
    constexpr int64_t shieldOfThreeDays = 5012;
    if (std::exchange(realm.player<NewLordsBoosts>().areGiven, true)) return;
    for (const auto& boost : buffDesRead::getNewPlayerBuff()) startBuff(realm, buffFrom(boost.buffID, gBuffSource::NEWBIE));
    startBuff(realm, buffFrom(shieldOfThreeDays, gBuffSource::CITY));
});
}  // namespace

Buffs::Running buffFrom(int64_t buffId, int source, int64_t times) {
    Buffs::Running running;
    running.buffid = buffId;
    running.effectType = buffltCtrl::getEffectType(buffId);
    running.effect = double(buffltCtrl::getEffect(buffId));
    running.time = buffltCtrl::getTime(buffId) * times;
    running.source = source;
    return running;
}

std::optional<double> buffCtrl::getBuffEffect(int64_t effect, std::optional<int> source) const {
    const int sum = effectOf(realm(), realm().uid(), effect, source);
    return sum ? std::optional<double>(sum) : std::nullopt;
}

std::optional<Buff> buffCtrl::queryCityBuff(int64_t effect) const { return known(player<Buffs>().find(effect, gBuffSource::CITY)); }
std::optional<Buff> buffCtrl::queryNewPlayerBuff(int64_t effect) const { return known(player<Buffs>().find(effect, gBuffSource::NEWBIE)); }
std::optional<Buff> buffCtrl::queryHalloweenBuff(int64_t effect) const {
    return known(player<Buffs>().find(effect, gBuffSource::HALLOWEEN));
}
std::optional<Buff> buffCtrl::getResourceBoostBuff(int64_t effect, int64_t bid, int64_t iid) const {
    return known(player<Buffs>().find(effect, {}, bid, iid));
}

std::optional<int64_t> buffCtrl::getRemainTimeByBuffID(int64_t buffId) const {
    for (const Buffs::Running& buff : player<Buffs>().running)
        if (buff.buffid == buffId) return buff.remaining();
    return {};
}

std::vector<ItemId> buffCtrl::getBuffItemArray(int64_t effect) const {
    std::vector<ItemId> items;
    for (const ItemId id : backpackltCtrl::itemsWithEffect(gItemEffectDef::BUFF))
        if (buffltCtrl::getEffectOfItem(id) == effect) items.push_back(id);
    std::erase_if(items, [](ItemId id) { return std::ranges::count(eventBuffItems, id) > 0; });  // theirs run beside those of the city
    return items;
}

bool buffCtrl::isNewPlayerBuffOpen() const {
    return std::ranges::any_of(player<Buffs>().running, [](const Buffs::Running& buff) { return buff.source == gBuffSource::NEWBIE; });
}

void buffCtrl::closeAntiScoutBuff() {
    request("closeAntiScoutBuff", {}, [](Realm& realm) -> ErrCode {
        if (!realm.player<Buffs>().find(gBuffEffect::ANTI_SCOUT)) return gErrDef::Err_ILLEGAL_PARAMS;
        endBuffs(realm, gBuffEffect::ANTI_SCOUT);
        return gErrDef::Err_None;
    });
}

std::optional<int64_t> buffltCtrl::getResult(ItemId itemId) {
    const auto& result = backpackltCtrl::getResult(itemId);
    return result.empty() ? std::nullopt : std::optional(result.front().id);
}
int64_t buffltCtrl::getEffectOfItem(ItemId itemId) {
    const auto buff = backpackltCtrl::getResultType(itemId) == gItemEffectDef::BUFF ? getResult(itemId) : std::nullopt;
    return buff ? getEffectType(*buff) : 0;
}
int64_t buffltCtrl::getEffect(int64_t buffId) { return rowOf(buffId).value; }
int64_t buffltCtrl::getEffectType(int64_t buffId) { return rowOf(buffId).effect; }
int64_t buffltCtrl::getTime(int64_t buffId) { return rowOf(buffId).time; }
