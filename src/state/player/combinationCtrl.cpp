#include "state/player/combinationCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/prices.h"
#include "base/records/heroes.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "state/army/army.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/warGems/warGems.h"

namespace {
struct Combinations {
    static constexpr std::string_view name = "combinations";
    std::map<int64_t, Combination> saved;
    std::map<int64_t, std::string> names, gemNames;  // that the player gave
    KEPT(saved, names, gemNames)
};

/// Null for sets that keep their numbers.
std::map<int64_t, std::string> Combinations::*namesOf(int kind) {
    return kind == combinationCtrl::COMBINATION ? &Combinations::names
           : kind == combinationCtrl::WAR_GEM   ? &Combinations::gemNames
                                                : nullptr;
}

bool isUnlocked(const Realm& realm, int kind, int64_t set) {
    if (set == 0) return true;
    if (set < 0 || set > combinationCtrl::mostSets) return false;
    if (kind == combinationCtrl::WAR_GEM) return lordLevelOf(realm, realm.uid()) >= combinationCtrl::lordLevelFor(set);
    const auto& defences = realm.player<Army>().defences;
    const auto found = defences.find(int(set));
    return found != defences.end() && !(found->second.heroList.empty() && found->second.armsID.empty());
}

bool areUnlocked(const Realm& realm, const Combination& sets) {
    return std::ranges::all_of(combinationCtrl::kinds,
                               [&](int kind) { return isUnlocked(realm, kind, combinationCtrl::setOf(sets, kind)); });
}

combinationCtrl::Mithril costOf(const Realm& realm, const Combination& sets) {
    return {.count = sets.warGemSetId > 0 ? gemPanelPrice(realm, realm.uid(), sets.warGemSetId) : 0,
            .held = countOf(realm, realm.uid(), gIDDef::MITHRIL)};
}

ErrCode use(Realm& realm, int64_t index, int64_t confirmedGold) {
    const auto& saved = realm.player<Combinations>().saved;
    const auto found = saved.find(index);
    if (found == saved.end()) return gErrDef::Err_ILLEGAL_PARAMS;
    const Combination& sets = found->second;
    const bool changesDefence = sets.defendSetId > 0 && isUnlocked(realm, combinationCtrl::DEFEND, sets.defendSetId);
    if (!isUnlocked(realm, combinationCtrl::WAR_GEM, sets.warGemSetId) || (sets.warGemSetId == 0 && !changesDefence))
        return gErrDef::Err_PRECOND_NOT_REACH;
    const combinationCtrl::Mithril cost = costOf(realm, sets);
    const int64_t gold = serviceFunctions::resConvertToGold(gIDDef::MITHRIL, cost.missing());
    if (gold > confirmedGold) return gErrDef::Err_RESOUCH_NOT_REACH;
    if (countOf(realm, realm.uid(), gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    std::vector<ItemStack> paid{{gIDDef::MITHRIL, cost.count - cost.missing()}, {gIDDef::GOLD, gold}};
    std::erase_if(paid, [](const ItemStack& each) { return each.count == 0; });
    spend(realm, realm.uid(), paid);
    if (sets.warGemSetId > 0) usePanel(realm, realm.uid(), sets.warGemSetId);
    if (changesDefence) useDefence(realm, int(sets.defendSetId));
    realm.post(MESSAGE_REFRESH_COMBINATION{});
    return gErrDef::Err_None;
}
}  // namespace

int64_t combinationCtrl::setOf(const Combination& sets, int kind) { return kind == WAR_GEM ? sets.warGemSetId : sets.defendSetId; }

std::optional<Combination> combinationCtrl::getCombinationData(int64_t index) const {
    const auto& saved = player<Combinations>().saved;
    const auto found = saved.find(index);
    return found == saved.end() ? std::nullopt : std::optional(found->second);
}

std::string combinationCtrl::getSetName(int kind, int64_t set) const {
    if (const auto given = namesOf(kind); given && (player<Combinations>().*given).contains(set))
        return (player<Combinations>().*given).at(set);
    return i18n(kind == WAR_GEM  ? "combination_text_gems"
                : kind == DEFEND ? "combination_text_defence"
                                 : "combination_text_all",
                {{"number", set}});
}

bool combinationCtrl::checkSetUnLock(int kind, int64_t set) const { return isUnlocked(Realm::seen(), kind, set); }
combinationCtrl::Mithril combinationCtrl::getUseCost(int64_t index) const {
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
