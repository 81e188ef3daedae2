#include "state/player/lord.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/scenes.h"
#include "engine/store/table.h"
#include "state/army/army.h"
#include "state/city/buffs.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/items/possessions.h"
#include "state/levelTable.h"
#include "state/masteries/masteries.h"
#include "state/research/technologies.h"
#include "state/weapons/weapons.h"

namespace {
constexpr int64_t staminaTime = 360;  // s for one point

struct LevelRow {
    int level = 1;
    int64_t exp = 0;  // in all
    std::vector<std::pair<int64_t, int64_t>> reward;
    COLUMNS(level, exp, reward)
};
const engine::Table<LevelRow> levels("lordLevels");

int64_t missingStamina(const Realm& realm, Uid lord) {
    const Holdings& holdings = realm.read<Holdings>(lord);
    return mostStamina(lordLevelFor(holdings.count(gIDDef::EXP)).level) - holdings.count(gIDDef::STAMINA);
}

int64_t secondsForStamina(const Realm& realm, Uid lord) {
    return std::max<int64_t>(1, staminaTime * 1000 / std::max(1, 1000 + effectOf(realm, lord, gBuffEffect::STAMINA_RECOVER_SPEED_BOOST)));
}

/// Point by point, also in an absence: his hunters may spend some meanwhile.
const LordEvent staminaReturns("staminaReturns", [](Realm& realm, Uid lord, int64_t) {
    if (missingStamina(realm, lord) > 0) gain(realm, lord, {{gIDDef::STAMINA, 1}});
});

void planStamina(Realm& realm, Uid lord) {
    if (!realm.hasAccount(lord) || missingStamina(realm, lord) <= 0) staminaReturns.cancel(realm, lord);
    else if (!staminaReturns.when(realm, lord)) staminaReturns.at(realm, realm.now() + secondsForStamina(realm, lord), lord);
}
const AfterChange<Holdings> afterSpending(planStamina);

const LevelPoints experience(gIDDef::EXP, [] { return levels.rows().back().exp; });

const AtLogin welcome("lord", [](Realm& realm) {
    Lord& lord = realm.player<Lord>();
    if (!lord.created) lord.created = realm.now(), lord.agreed = false;  // the terms are the first thing that he is asked
    if (lord.nickName.empty()) lord.nickName = "Lord" + std::to_string(realm.uid());
    planStamina(realm, realm.uid());
});
}  // namespace

LordLevel lordLevelFor(int64_t exp) {
    const auto [level, fraction] = reachedLevel(levels.rows(), &LevelRow::exp, exp);
    return {level, fraction};
}

int64_t expOfLordLevel(int level) {
    const LevelRow* row = levels.find(level);
    return row ? row->exp : 0;
}

std::vector<ItemStack> giftsOfLordLevels(int after, int upTo) {
    std::vector<ItemStack> gifts;
    for (const LevelRow& row : levels.rows()) {
        if (row.level <= after || row.level > upTo) continue;
        for (const auto& [id, count] : row.reward) {
            const auto known = std::ranges::find(gifts, id, &ItemStack::id);
            if (known == gifts.end()) gifts.push_back({id, count});
            else known->count += count;
        }
    }
    return gifts;
}

int64_t mostStamina(int lordLevel) { return 100 + lordLevel; }

int64_t staminaBackAt(const Realm& realm, Uid lord, int64_t amount) {
    const int64_t missing = amount - countOf(realm, lord, gIDDef::STAMINA);
    if (missing <= 0) return realm.now();
    return staminaReturns.when(realm, lord).value_or(realm.now()) + (missing - 1) * secondsForStamina(realm, lord);
}

void gainExperience(Realm& realm, Uid lord, int64_t exp) {
    if (exp <= 0 || isSimulated(lord)) return;  // his level follows his castle
    const int before = lordLevelFor(countOf(realm, lord, gIDDef::EXP)).level;
    gain(realm, lord, {{gIDDef::EXP, exp}});
    if (lord == realm.uid()) realm.post(MESSAGE_MAINSCEN_EXP_UPDATE{exp});
    const int after = lordLevelFor(countOf(realm, lord, gIDDef::EXP)).level;
    for (const ItemStack& gift : giftsOfLordLevels(before, after)) gain(realm, lord, {gift});
}

/// Buildings that stand there but are still closed add nothing.
int64_t powerOfAccount(const Realm& realm, Uid lord) {
    int64_t power = technologyPower(realm, lord) + armyPower(realm, lord);
    const City& city = realm.read<City>(lord);
    for (const BuildCell& cell : city.cells) {
        if (const auto* building = cityltCtrl::building(cell.bid); building && building->opens > city.levelOf(BUILDID::CASTLE)) continue;
        if (const auto* level = cityltCtrl::level(cell.bid, cell.lv)) power += level->power;
        if (const auto* star = cityltCtrl::starLevel(cell.bid, cell.starLv)) power += star->power;
    }
    return power + masteryPower(realm, lord) + weaponsPower(realm, lord);
}

PowerChange::~PowerChange() {
    const int64_t now = powerOf(realm_, realm_.uid());
    Lord& lord = realm_.player<Lord>();
    lord.highestPower = std::max(lord.highestPower, now);
    lord.highestArmyPower = std::max(lord.highestArmyPower, armyPower(realm_, realm_.uid()));
    if (now == before_) return;
    realm_.post(MESSAGE_MAINSCEN_POWER_UPDATE{now - before_});
    realm_.post(MESSAGE_MAINUI_POWER_UPDATE{});
}

ErrCode LordList::add(Realm& realm, Uid uid) {
    if (uid == realm.uid() || !isLord(realm, uid)) return gErrDef::Err_UID_NOT_LEGAL;
    if (!has(uid)) uids.push_back(uid);
    return gErrDef::Err_None;
}
