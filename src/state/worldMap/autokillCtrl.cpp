#include "state/worldMap/autokillCtrl.h"

#include <ranges>

#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/itemStack.h"
#include "state/army/army.h"
#include "state/battle/battle.h"
#include "state/city/buffs.h"
#include "state/constantRead.h"
#include "state/heroes/heroes.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/player/lord.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
constexpr int64_t searchAgain = 60;  // s, when no prey is near

struct AutoHunting {
    static constexpr std::string_view name = "autoHunting";
    AutoHunt setup;
    std::vector<int64_t> marches;  // that it has sent
    std::vector<int64_t> prey;     // seen near the city, the next one first
    int64_t seenAt = 0;
    int64_t seenFrom = 0;       // his city, whose id changes with its place
    bool growsWithHim = false;  // he wants the highest level that he can hunt, also when that rises
    KEPT(setup, marches, prey, seenAt, seenFrom, growsWithHim)
};

AutoHunt setupOf(const Realm& realm, Uid lord) {
    const AutoHunting& hunt = realm.read<AutoHunting>(lord);
    AutoHunt setup = hunt.setup;
    if (hunt.growsWithHim) setup.maxLevel = std::max(setup.maxLevel, maxMonsterLevelOf(realm, lord));
    return setup;
}

int64_t timeEnds(const Realm& realm, Uid lord) {
    const auto& buffs = realm.read<Buffs>(lord).running;
    const auto* buff = findIn(buffs, huntingTimeBuff, &Buffs::Running::buffid);
    return buff ? buff->endTime : 0;
}

int mostQueues(const Realm& realm, Uid lord) {
    return std::min(marchQueuesOf(realm, lord), int(constantRead::getConstValue("AUTO_KILL_MAX_QUEUE_NUM", 1)));
}

const Preset* presetOf(const Realm& realm, Uid lord, const AutoHunt& setup) {
    const auto& presets = realm.read<Army>(lord).presets;
    const auto found = presets.find(setup.compileIndex);
    return found == presets.end() || found->second.troops.empty() ? nullptr : &found->second;
}

/// Those of these soldiers who are in the city.
MarchTroops atHandOf(const Realm& realm, Uid lord, MarchTroops troops) {
    const TroopCounts atHome = troopsOf(realm, lord);
    for (auto& [soldier, count] : troops) count = std::min(count, valueIn(atHome, soldier));
    return troops;
}

// --- Stamina

/// The smallest that the player allows.
std::optional<ItemId> nextStaminaItem(const Realm& realm, Uid lord, const AutoHunt& setup) {
    for (const ItemId item : staminaItems) {
        const auto allowed = setup.itemList.find(item);
        if (setup.autoUseItem && allowed != setup.itemList.end() && allowed->second > 0 && countOf(realm, lord, item) > 0) return item;
    }
    return {};
}

bool useStaminaItem(Realm& realm, Uid lord) {
    const auto item = nextStaminaItem(realm, lord, realm.read<AutoHunting>(lord).setup);
    if (!item) return false;
    spend(realm, lord, {{*item, 1}});
    gain(realm, lord, backpackltCtrl::getResult(*item));
    countDeed(realm, lord, gDeed::USE_ITEM, *item);
    --realm.of<AutoHunting>(lord).setup.itemList[*item];
    realm.postTo(lord, MESSAGE_SERVER_AUTO_KILL_INIT_DATA{});  // an open setup must not send the old number again
    return true;
}

// --- Sending

/// Those of the preset who are at home: as many soldiers as its leaders can lead, the highest levels first.
MarchOrder huntWith(const Realm& realm, Uid lord, const Preset& preset) {
    MarchOrder order{.purpose = worldMapDefine::worldMapTipButtonType_gongji, .heroes = preset.heroList, .arms = preset.armsList};
    const auto isAway = [&](int64_t id) { return !isAtHome(realm, lord, id); };
    std::erase_if(order.heroes, [&](const TroopHero& hero) { return isAway(hero.heroID); });
    for (TroopHero& hero : order.heroes)
        if (isAway(hero.lieutenantID)) hero.lieutenantID = 0;
    std::erase_if(order.arms, isAway);
    int64_t room = marchCapacityOf(realm, lord, order.heroes, order.arms);
    for (const auto& [id, count] : atHandOf(realm, lord, preset.troops) | std::views::reverse)
        if (const int64_t taken = std::min(count, room); taken > 0) order.troops[id] = taken, room -= taken;
    return order;
}

/// What such hunters go for: prey that they beat, while whoever falls finds a bed. All monsters of one level are alike.
class Hunters {
public:
    Hunters(const Realm& realm, Uid lord, MarchOrder order) : realm_(realm), lord_(lord), order_(std::move(order)) {}

    bool goFor(const MapObject& prey) {
        const auto [known, isNew] = refusals_.try_emplace(prey.level);
        if (isNew) known->second = judge(prey.id);
        return !known->second;
    }
    /// Why they stay where they found nothing to go for.
    ErrCode refusal() const {
        for (const ErrCode reason : {gErrDef::Err_None, huntErrors::noBeds, huntErrors::tooStrong})
            if (std::ranges::count(refusals_ | std::views::values, reason)) return reason ? reason : huntErrors::noPrey;
        return huntErrors::noPrey;
    }
    MarchOrder against(int64_t prey) const {
        MarchOrder order = order_;
        order.goal = prey;
        return order;
    }

private:
    ErrCode judge(int64_t prey) const {
        const Prospect prospect = prospectOf(realm_, lord_, against(prey));
        if (!prospect.wins) return huntErrors::tooStrong;
        return prospect.beds.areEnough() ? gErrDef::Err_None : huntErrors::noBeds;
    }

    const Realm& realm_;
    Uid lord_;
    MarchOrder order_;
    std::map<int, ErrCode> refusals_;  // by level
};

/// The nearest; with `attackMaxLev` the highest come first. Who beats one mostly beats all of lower levels: that is looked at again before
/// he leaves.
std::vector<int64_t> lookAround(const Realm& realm, Uid lord, const AutoHunt& setup, Hunters& hunters) {
    constexpr size_t remembered = 32, few = 8;  // those serve too short a time
    const int most = std::min(setup.maxLevel, maxMonsterLevelOf(realm, lord));
    const MapObject city = cityObjectOf(realm, lord);
    const auto isPrey = [&](const MapObject& object) {
        return object.type == gMapObjTypeDef::mapObjTypeNpc && setup.minLevel <= object.level && object.level <= most &&
               (!object.onlyFor || object.onlyFor == lord);
    };
    const auto rank = [&](const MapObject& object) {
        return std::pair(setup.attackMaxLev ? -object.level : 0, distanceBetween(city.getTilePoint(), object.getTilePoint()));
    };
    std::vector<int64_t> ids;
    int beaten = 0;
    for (const int range : {18, 36, 64}) {
        std::vector<MapObject> prey = objectsIn(realm, city.mapId, TileArea{city.getTilePoint(), city.getTilePoint()}.grown(range));
        std::erase_if(prey, std::not_fn(isPrey));
        std::ranges::sort(prey, {}, rank);
        for (const MapObject& object : prey) {
            if (ids.size() == remembered) break;
            if (std::ranges::count(ids, object.id) || (object.level > beaten && !hunters.goFor(object))) continue;
            beaten = std::max(beaten, object.level);
            ids.push_back(object.id);
        }
        if (ids.size() > few) break;
    }
    return ids;
}

/// One for which nobody goes. Looking around takes long, so what was seen serves for some hunts, if it still stands then.
std::optional<int64_t> nextPrey(Realm& realm, Uid lord, Hunters& hunters) {
    constexpr int64_t upToDate = 1800;  // s
    AutoHunting& hunt = realm.of<AutoHunting>(lord);
    const Marches away =
        marchesThat(realm, [=](const MarchRecord& march) { return march.lord == lord || march.stage != MarchRecord::Stage::Back; });
    const auto isLeftAlone = [&](int64_t id) {
        const auto object = findObject(realm, id);
        return !object || std::ranges::any_of(away, [=](const MarchRecord* march) { return march->goal.id == id; }) ||
               !hunters.goFor(*object);
    };
    const auto take = [&]() -> std::optional<int64_t> {
        const auto found = std::ranges::find_if_not(hunt.prey, isLeftAlone);
        if (found == hunt.prey.end()) return hunt.prey.clear(), std::nullopt;
        const int64_t prey = *found;
        hunt.prey.erase(hunt.prey.begin(), found + 1);
        return prey;
    };
    const int64_t city = cityObjectOf(realm, lord).id;
    if (std::exchange(hunt.seenFrom, city) != city) hunt.seenAt = 0;  // it has moved
    if (hunt.seenAt + upToDate > realm.now())
        if (const auto prey = take()) return prey;
    if (hunt.seenAt == realm.now()) return {};
    hunt.prey = lookAround(realm, lord, setupOf(realm, lord), hunters);
    hunt.seenAt = realm.now();
    return take();
}

/// They go on without their wounded while half of the preset is at hand.
ErrCode sendHunters(Realm& realm, Uid lord, int64_t& started) {
    const Preset* preset = presetOf(realm, lord, realm.read<AutoHunting>(lord).setup);
    if (!preset || 2 * battle::countOf(atHandOf(realm, lord, preset->troops)) < battle::countOf(preset->troops))
        return huntErrors::noPreset;
    Hunters hunters(realm, lord, huntWith(realm, lord, *preset));
    const auto prey = nextPrey(realm, lord, hunters);
    if (!prey) return hunters.refusal();
    while (true) {
        const ErrCode err = startMarch(realm, lord, hunters.against(*prey), &started);
        if (err != marchErrors::noStamina) return err;
        if (!useStaminaItem(realm, lord)) return huntErrors::noStamina;
    }
}

void stopHunt(Realm& realm, Uid lord, ErrCode reason) {
    realm.of<AutoHunting>(lord).setup.autoState = false;
    realm.postTo(lord, MESSAGE_SERVER_AUTO_KILL_INIT_DATA{});
    tellInPassing(realm, lord, "err_text_" + std::to_string(reason));
}

void huntOn(Realm& realm, Uid lord, int64_t);
const LordEvent hunting("autoHunt", huntOn);

/// As many marches as he wants are out. The troops and beds that one lacks may come home with another, also from his wars and fields, and
/// beds be free again when an attack on him is over: it stops when he awaits neither. Stamina comes back by itself.
void huntOn(Realm& realm, Uid lord, int64_t) {
    if (!realm.read<AutoHunting>(lord).setup.autoState) return;
    if (timeEnds(realm, lord) <= realm.now()) return stopHunt(realm, lord, huntErrors::noTime);
    auto& marches = realm.of<AutoHunting>(lord).marches;
    std::erase_if(marches, [&](int64_t id) { return !findMarch(realm, id); });
    const int wanted = realm.read<AutoHunting>(lord).setup.userQueueNum;
    ErrCode err = 0;
    while (!err && std::ssize(marches) < wanted) {
        int64_t started = 0;
        err = sendHunters(realm, lord, started);
        if (started) marches.push_back(started);
    }
    const bool lacksSome = err == huntErrors::noPreset || err == huntErrors::tooStrong || err == huntErrors::noBeds;
    const bool isAttacked = err == huntErrors::noBeds && bedsForAttacked(realm, lord).mayFall > 0;
    if (lacksSome && marchesOf(realm, lord).empty() && !isAttacked) return stopHunt(realm, lord, err);
    const int64_t goesOn = !marches.empty()               ? INT64_MAX
                           : err == huntErrors::noStamina ? staminaBackAt(realm, lord, HP_MIN_MONSTER_CHEST)
                                                          : realm.now() + searchAgain;
    hunting.at(realm, std::min(timeEnds(realm, lord), goesOn), lord);
}

/// The next one leaves as soon as one is home.
const MarchListener nextHunt([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    if (change == MarchListener::Change::Home && realm.read<AutoHunting>(march.lord).setup.autoState)
        hunting.at(realm, realm.now(), march.lord);
});

// --- The setup

ErrCode checkSetup(const Realm& realm, const AutoHunt& setup) {
    const Uid lord = realm.uid();
    const bool isRange = 1 <= setup.minLevel && setup.minLevel <= setup.maxLevel;
    if (!isRange || setup.userQueueNum < 1 || setup.userQueueNum > mostQueues(realm, lord)) return gErrDef::Err_ILLEGAL_PARAMS;
    for (const auto& [item, count] : setup.itemList)
        if (!std::ranges::count(staminaItems, item) || count < 0 || count > countOf(realm, lord, item)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!setup.autoState || realm.read<AutoHunting>(lord).setup.autoState) return gErrDef::Err_None;

    if (setup.mapType) return huntErrors::noPrey;  // none live on the ice
    if (timeEnds(realm, lord) <= realm.now()) return huntErrors::noTime;
    const Preset* preset = presetOf(realm, lord, setup);
    if (!preset || atHandOf(realm, lord, preset->troops) != preset->troops) return huntErrors::noPreset;
    const bool mayUseItems = setup.autoUseItem && nextStaminaItem(realm, lord, setup);
    if (countOf(realm, lord, gIDDef::STAMINA) < HP_MIN_MONSTER_CHEST && !mayUseItems) return huntErrors::noStamina;
    Hunters hunters(realm, lord, huntWith(realm, lord, *preset));
    return lookAround(realm, lord, setup, hunters).empty() ? hunters.refusal() : gErrDef::Err_None;
}
}  // namespace

AutoHunt autokillCtrl::getSetData() const { return setupOf(realm(), realm().uid()); }
int autokillCtrl::getMonsterMaxLv() const { return gMaxNpcLevel; }

void autokillCtrl::reqAutokillStart(const AutoHunt& setup) {
    request("reqAutokillStart", {setup.autoState, setup.compileIndex}, [=](Realm& realm) -> ErrCode {
        if (const ErrCode err = checkSetup(realm, setup)) return err;
        auto& hunt = realm.player<AutoHunting>();
        hunt.setup = setup;
        hunt.growsWithHim = setup.maxLevel >= maxMonsterLevelOf(realm, realm.uid());
        hunt.prey.clear();  // another range may be wanted
        hunt.seenAt = 0;
        realm.post(MESSAGE_SERVER_AUTO_KILL_INIT_DATA{});
        if (setup.autoState) hunting.at(realm, realm.now(), realm.uid());
        return gErrDef::Err_None;
    });
}
