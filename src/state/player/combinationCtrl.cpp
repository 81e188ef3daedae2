#include "state/player/combinationCtrl.h"

#include "app/constdef/constValue.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/core/prices.h"
#include "app/records/heroes.h"
#include "app/text/i18n.h"
#include "app/text/textRules.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/warGems/warGems.h"

namespace {
constexpr ItemId skillReset = 501301;

constexpr int64_t Combination::*kinds[] = {&Combination::warGemSetId, &Combination::lordSkillSetId, &Combination::equipmentSetId,
                                           &Combination::defendSetId};

struct Combinations {
    static constexpr std::string_view name = "combinations";
    std::map<int64_t, Combination> saved;
    Combination inUse{1, 1, 1, 1};                   // but for the gems: their panels know which one is active
    std::map<int64_t, std::string> names, gemNames;  // that the player gave
    KEPT(saved, inUse, names, gemNames)
};

/// Null for sets that keep their numbers.
std::map<int64_t, std::string> Combinations::*namesOf(int kind) {
    return kind == combinationCtrl::COMBINATION ? &Combinations::names
           : kind == combinationCtrl::WAR_GEM   ? &Combinations::gemNames
                                                : nullptr;
}

bool isUnlocked(const Realm& realm, int kind, int64_t set) {
    return set >= 0 && set <= combinationCtrl::mostSets(kind) && lordLevelOf(realm, realm.uid()) >= combinationCtrl::lordLevelFor(set);
}

bool areUnlocked(const Realm& realm, const Combination& sets) {
    for (int kind = combinationCtrl::WAR_GEM; kind <= combinationCtrl::DEFEND; ++kind)
        if (!isUnlocked(realm, kind, combinationCtrl::setOf(sets, kind))) return false;
    return true;
}

std::vector<combinationCtrl::Price> costOf(const Realm& realm, const Combination& sets) {
    const Combination& now = realm.player<Combinations>().inUse;
    std::vector<combinationCtrl::Price> cost;
    const auto add = [&](ItemId id, int64_t count) { cost.push_back({id, count, countOf(realm, realm.uid(), id)}); };
    if (sets.warGemSetId > 0)
        if (const int64_t mithril = gemPanelPrice(realm, realm.uid(), sets.warGemSetId)) add(gIDDef::MITHRIL, mithril);
    if (sets.lordSkillSetId > 0 && sets.lordSkillSetId != now.lordSkillSetId) {
        if (countOf(realm, realm.uid(), skillReset) > 0) add(skillReset, 1);
        else add(gIDDef::GOLD, gConstValue::LORD_RESET_SKILL_POINT);
    }
    return cost;
}

ErrCode use(Realm& realm, int64_t index, int64_t confirmedGold) {
    auto& [saved, inUse, names, gemNames] = realm.player<Combinations>();
    const auto found = saved.find(index);
    if (found == saved.end()) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!areUnlocked(realm, found->second)) return gErrDef::Err_PRECOND_NOT_REACH;
    int64_t gold = 0;
    std::vector<ItemStack> paid;
    for (const combinationCtrl::Price& cost : costOf(realm, found->second)) {
        if (cost.id == gIDDef::GOLD) {
            gold += cost.count;
            continue;
        }
        const int64_t replacement = serviceFunctions::resConvertToGold(cost.id, cost.missing());
        if (replacement > confirmedGold) return gErrDef::Err_RESOUCH_NOT_REACH;
        gold += replacement;
        paid.push_back({cost.id, cost.count - cost.missing()});
    }
    if (countOf(realm, realm.uid(), gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    if (gold > 0) paid.push_back({gIDDef::GOLD, gold});
    spend(realm, realm.uid(), paid);
    for (const auto set : kinds)
        if (found->second.*set > 0) inUse.*set = found->second.*set;
    if (found->second.warGemSetId > 0) usePanel(realm, realm.uid(), found->second.warGemSetId);
    realm.post(MESSAGE_REFRESH_COMBINATION{});
    return gErrDef::Err_None;
}
}  // namespace

int64_t combinationCtrl::setOf(const Combination& sets, int kind) { return sets.*kinds[kind - 1]; }

std::optional<Combination> combinationCtrl::getCombinationData(int64_t index) const {
    const auto& saved = player<Combinations>().saved;
    const auto found = saved.find(index);
    return found == saved.end() ? std::nullopt : std::optional(found->second);
}

std::string combinationCtrl::getSetName(int kind, int64_t set) const {
    if (const auto given = namesOf(kind); given && (player<Combinations>().*given).contains(set))
        return (player<Combinations>().*given).at(set);
    static constexpr const char* names[] = {"combination_text_gems", "combination_text_skills", "combination_text_equipment",
                                            "combination_text_defence", "combination_text_all"};
    return i18n(names[kind - 1], {{"number", set}});
}

bool combinationCtrl::checkSetUnLock(int kind, int64_t set) const { return isUnlocked(Realm::seen(), kind, set); }
Combination combinationCtrl::getSetsInUse() const {
    Combination sets = player<Combinations>().inUse;
    sets.warGemSetId = player<WarGems>().active;
    return sets;
}
std::vector<combinationCtrl::Price> combinationCtrl::getUseCost(int64_t index) const {
    return costOf(Realm::seen(), getCombinationData(index).value_or(Combination{}));
}

void combinationCtrl::reqCombinationSet(int64_t index, const Combination& sets) {
    request("reqCombinationSet", {index}, [=](Realm& realm) -> ErrCode {
        if (!areUnlocked(realm, sets)) return gErrDef::Err_PRECOND_NOT_REACH;
        realm.player<Combinations>().saved[index] = sets;
        realm.post(MESSAGE_REFRESH_COMBINATION{});
        return gErrDef::Err_None;
    });
}

void combinationCtrl::reqSetRename(int kind, int64_t set, const std::string& name) {
    request("reqSetRename", {kind, set}, [=](Realm& realm) -> ErrCode {
        if (!namesOf(kind) || serviceFunctions::convertStringToArray(name).size() > longestName || !VeskDIsUtf8String(name))
            return gErrDef::Err_ILLEGAL_PARAMS;
        auto& names = realm.player<Combinations>().*namesOf(kind);
        if (name.find_first_not_of(' ') == std::string::npos) names.erase(set);
        else names[set] = name;
        realm.post(MESSAGE_REFRESH_COMBINATION{});
        if (kind == WAR_GEM) realm.post(MESSAGE_UI_WARGEM_RENAME{});
        return gErrDef::Err_None;
    });
}

void combinationCtrl::reqCombinationUse(int64_t index, int64_t confirmedGold) {
    request("reqCombinationUse", {index, confirmedGold}, [=](Realm& realm) { return use(realm, index, confirmedGold); });
}
