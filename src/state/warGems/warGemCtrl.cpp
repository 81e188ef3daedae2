#include "state/warGems/warGemCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/warGemDef.h"
#include "base/lists.h"
#include "base/records/heroes.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "state/items/possessions.h"
#include "state/player/combinationCtrl.h"
#include "state/realm/answers.h"

using namespace warGemltCtrl;

// --- Panels

int64_t warGemCtrl::getActPanelId() const { return player<WarGems>().active; }
const WarGems::Panel& warGemCtrl::getGemPanel(int64_t index) const { return player<WarGems>().panel(index); }
WarGems::Panel warGemCtrl::getInActGemPanelAfterAct(int64_t index) const { return panelInUse(realm(), realm().uid(), index); }
ItemId warGemCtrl::getGemID(int64_t index, int lv, int idx) const {
    const WarGems::Panel& panel = getGemPanel(index);
    return valueIn(panel, Hole{lv, idx}.number());
}
int warGemCtrl::getGemHoleColor(int lv, int idx) const { return gemHoleColour(realm(), realm().uid(), {lv, idx}); }
std::map<ItemId, int64_t> warGemCtrl::getActivePanelCost(int64_t index) const {
    const int64_t mithril = gemPanelPrice(realm(), realm().uid(), index);
    return mithril ? std::map<ItemId, int64_t>{{gIDDef::MITHRIL, -mithril}} : std::map<ItemId, int64_t>{};
}

bool warGemCtrl::checkVip(int64_t index, bool tells) const {
    if (VeskDGetCtrl<combinationCtrl>().checkSetUnLock(combinationCtrl::WAR_GEM, index)) return true;
    if (tells)
        VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{i18n("wargem_text_locked", {{"level", combinationCtrl::lordLevelFor(index)}})});
    return false;
}

bool warGemCtrl::isHasEmptyPanel() const {
    const auto bag = gemsBeside(realm(), realm().uid(), getActPanelId());
    if (bag.empty()) return false;
    for (int number = 1; number <= holeCount; ++number) {
        const Hole hole = Hole::numbered(number);
        if (!isGemHoleOpen(realm(), realm().uid(), hole)) return false;
        if (getGemID(getActPanelId(), hole.lv, hole.idx)) continue;
        const int colour = getGemHoleColor(hole.lv, hole.idx);
        if (std::ranges::any_of(bag, [=](const auto& gem) { return fitsGemHole(colour, gem.first); })) return true;
    }
    return false;
}

// --- The bag

std::vector<ItemStack> warGemCtrl::getGemBagList(std::optional<int64_t> index) const {
    std::vector<ItemStack> piles;
    for (const auto& [gem, count] : gemsBeside(realm(), realm().uid(), index.value_or(getActPanelId()))) piles.push_back({gem, count});
    std::ranges::stable_sort(piles, std::greater(), [](const ItemStack& pile) { return levelOf(pile.id); });
    for (int colour = gWarGemColor::WHITE; colour <= gWarGemColor::ORANGE; ++colour)
        if (const int64_t count = ownCount(stoneOf(colour))) piles.push_back({stoneOf(colour), count});
    std::vector<ItemStack> cells;
    for (const auto& [id, count] : piles)
        for (int64_t left = count; left > 0; left -= WAR_GEM_BAG_CELL_OVERLAP_MAX)
            cells.push_back({id, std::min<int64_t>(left, WAR_GEM_BAG_CELL_OVERLAP_MAX)});
    return cells;
}
int64_t warGemCtrl::getItemCount(ItemId gem) const { return ownCount(gem); }

bool warGemCtrl::canGemComposite(ItemId gem, bool isInHole) const {
    const auto need = getGemMaterialCount(getGemMaterialIDAfterMerge(gem), gem);
    return need && ownCount(gem) + isInHole >= *need;
}

bool warGemCtrl::isGemNew(ItemId id) const { return player<WarGems>().unseen.contains(id); }
/// What the player has looked at is nobody else's business: it holds at once.
void warGemCtrl::resetGemNewInfo() {
    if (player<WarGems>().unseen.empty()) return;
    Realm::running().perform("resetGemNewInfo", [](Realm& realm) {
        realm.player<WarGems>().unseen.clear();
        return gErrDef::Err_None;
    });
}

bool warGemCtrl::isGemFiler(ItemId id) const {
    const auto filters = wargemResRead::getGemBgFiler();
    return std::ranges::any_of(
        filter_, [&](int index) { return 1 <= index && index <= std::ssize(filters) && filters[size_t(index - 1)].lets(id); });
}
std::vector<warGemCtrl::FilterMark> warGemCtrl::getGemFilerData() const {
    std::vector<FilterMark> marks;
    for (const int index : filter_) marks.push_back({index});
    return marks;
}

// --- Enchantments

int64_t warGemCtrl::getEssenceCount() const { return ownCount(gIDDef::STRONG_ESSENCE); }

std::vector<warGemCtrl::Enchanted> warGemCtrl::getEnchantedData() const {
    std::vector<Enchanted> all;
    for (const auto& [number, slots] : player<WarGems>().enchanted)
        for (const auto& [slot, enchantment] : slots)
            all.push_back({enchantment, slot, Hole::numbered(number).lv, Hole::numbered(number).idx});
    return all;
}
std::optional<warGemCtrl::Enchanted> warGemCtrl::getEnchantedInfo(int idx, int lv, int slot) const {
    const auto held = player<WarGems>().enchantmentIn({lv, idx}, slot);
    return held ? std::optional(Enchanted{*held, slot, lv, idx}) : std::nullopt;
}
std::array<bool, enchantedSlots> warGemCtrl::getHoldEnchanted(int idx, int lv) const {
    std::array<bool, enchantedSlots> held{};
    for (int slot = 1; slot <= enchantedSlots; ++slot) held[size_t(slot - 1)] = getEnchantedInfo(idx, lv, slot).has_value();
    return held;
}
bool warGemCtrl::isEnchantColorValid(int lv, int idx, int slot) const {
    const auto enchanted = getEnchantedInfo(idx, lv, slot);
    return enchanted && isEnchantColorValidByInfo(*enchanted);
}
bool warGemCtrl::isEnchantColorValidByInfo(const Enchanted& enchanted) const {
    return getEnchantedColor(enchanted.enchantmentID) == getGemHoleColor(enchanted.lv, enchanted.idx);
}
ItemId warGemCtrl::getEnchantedItemID(int idx, int lv) const { return stoneOf(getGemHoleColor(lv, idx)); }
int64_t warGemCtrl::getEnchantedItemInBag(ItemId stone) const { return ownCount(stone); }

// --- Requests

void warGemCtrl::reqActivePanel(int64_t index) {
    request("reqActivePanel", {index}, [=](Realm& realm) { return activatePanel(realm, realm.uid(), index); });
}
void warGemCtrl::reqClearPanel(int64_t index) {
    request("reqClearPanel", {index}, [=](Realm& realm) { return clearPanel(realm, realm.uid(), index); });
}

/// The screens stay open and name the error.
template <class Answer>
static Realm::Work answering(std::function<ErrCode(Realm&)> rule) {
    return [rule = std::move(rule)](Realm& realm) -> ErrCode {
        const ErrCode err = rule(realm);
        realm.post(Answer{.err = err});
        return toldByItsScreen(err);
    };
}

void warGemCtrl::reqMountInPanel(int64_t index, ItemId gem, int lv, int idx) {
    request("reqMountInPanel", {index, gem, lv, idx}, answering<MESSAGE_UI_WARGEM_MOUNT_RSP>([=](Realm& realm) {
                return moveGem(realm, realm.uid(), index, {lv, idx}, GemMove::Mount, gem);
            }));
}
void warGemCtrl::reqDismountFromPanel(int64_t index, int lv, int idx) {
    request("reqDismountFromPanel", {index, lv, idx}, answering<MESSAGE_UI_WARGEM_DISMOUNT_RSP>([=](Realm& realm) {
                return moveGem(realm, realm.uid(), index, {lv, idx}, GemMove::Dismount, 0);
            }));
}
void warGemCtrl::ReqReplaceToPanel(int64_t index, int lv, int idx, ItemId gem) {
    request("ReqReplaceToPanel", {index, lv, idx, gem}, answering<MESSAGE_UI_WARGEM_REPLACE_RSP>([=](Realm& realm) {
                return moveGem(realm, realm.uid(), index, {lv, idx}, GemMove::Replace, gem);
            }));
}
void warGemCtrl::reqMergeInBag(ItemId toMid) {
    request("reqMergeInBag", {toMid},
            answering<MESSAGE_UI_WARGEM_MERGE_RSP>([=](Realm& realm) { return mergeGems(realm, realm.uid(), toMid, 1); }));
}
void warGemCtrl::reqMergeAllInBag(ItemId toMid) {
    request("reqMergeAllInBag", {toMid}, answering<MESSAGE_UI_WARGEM_MERGE_RSP>([=](Realm& realm) {
                return mergeGems(realm, realm.uid(), toMid, std::numeric_limits<int64_t>::max());
            }));
}
void warGemCtrl::reqMergeInPanel(int lv, int idx) {
    request("reqMergeInPanel", {lv, idx}, answering<MESSAGE_UI_WARGEM_MERGE_RSP>([=](Realm& realm) {
                return mergeGemInHole(realm, realm.uid(), {lv, idx});
            }));
}

/// Tapped again before the answer came, it would replace unseen what the first stone gave: one answer serves both.
void warGemCtrl::reqEnchantedAdd(int idx, int lv, int slot) {
    request("reqEnchantedAdd", {idx, lv, slot}, [=, seen = player<WarGems>().enchantmentIn({lv, idx}, slot)](Realm& realm) -> ErrCode {
        const bool isAnswered = realm.player<WarGems>().enchantmentIn({lv, idx}, slot) != seen;
        return isAnswered ? gErrDef::Err_None : enchantHole(realm, realm.uid(), {lv, idx}, slot);
    });
}
void warGemCtrl::reqEnchantedStrength(int idx, int lv, int slot, int64_t levels) {
    request("reqEnchantedStrength", {idx, lv, slot, levels}, [=](Realm& realm) {
        return strengthenEnchantment(realm, realm.uid(), {lv, idx}, slot, levels);
    });
}
void warGemCtrl::reqChangeHoleColor(int lv, int idx, int colour) {
    request("reqChangeHoleColor", {lv, idx, colour}, [=](Realm& realm) { return changeHoleColour(realm, realm.uid(), {lv, idx}, colour); });
}
