#include "state/items/itemLogic.h"

#include "base/constants/activityDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "state/activities/activityShowCtrl.h"
#include "state/city/buffCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/boxes.h"
#include "state/items/possessions.h"

namespace {
constexpr int64_t mostUsedAtOnce = 9999;
constexpr int lowCastle = 10;
}  // namespace

std::optional<std::string> itemLogic::checkItemSpecialTip(ItemId id) {
    const bool isLengthened = VeskDGetCtrl<buffCtrl>().queryCityBuff(buffltCtrl::getEffectOfItem(id)).has_value();
    const std::string key = "bag_ask_" + std::to_string(backpackltCtrl::getItemType(id)) + (isLengthened ? "_more" : "");
    return hasText(key) ? std::optional(i18n(key)) : std::nullopt;
}

bool itemLogic::checkLevelCondition(ItemId id) { return VeskDGetCtrl<cityCtrl>().getCastleLv() < backpackltCtrl::getNeededCastleLv(id); }

bool itemLogic::checkUseCond(ItemId id) {
    const auto& bag = VeskDGetCtrl<backpackCtrl>();
    return !checkLevelCondition(id) &&
           std::ranges::all_of(backpackltCtrl::getUseCondition(id, gItemUseCondType::ITEM),
                               [&](const ItemStack& needed) { return bag.getItemCount(needed.id) >= needed.count; });
}

static std::string inWords(ErrCode why, ItemId id) {
    if (why != gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED) return why ? i18n(msgNotice::getTipCode(why)) : "";
    const int castle = VeskDGetCtrl<cityCtrl>().getCastleLv();
    while (castle >= backpackltCtrl::getUsefulCastleLv(id) && backpackltCtrl::getItemIDByMaterial(id))
        id = backpackltCtrl::getItemIDByMaterial(id);
    return maincityDesRead::getOpensAt(backpackltCtrl::getUsefulCastleLv(id));
}
std::string itemLogic::getUselessReason(ItemId id, int64_t count) {
    return inWords(whyUseless(Realm::seen(), Realm::seen().uid(), {{id, 1}}, count), id);
}
std::string itemLogic::getIdleReason(ItemId id) { return inWords(whyIdle(Realm::seen(), Realm::seen().uid(), id), id); }
std::string itemLogic::getVainPurchaseReason(ItemId id, bool usesAtOnce) {
    const std::string useless = getUselessReason(id);
    return useless.empty() && usesAtOnce ? getIdleReason(id) : useless;
}

int64_t itemLogic::getUsefulCount(const ItemStack& each) {
    return std::max<int64_t>(1, usefulnessOf(Realm::seen(), Realm::seen().uid(), std::vector{each}).most);
}

std::vector<Reward> itemLogic::getContents(ItemId box) {
    return usefulContents(Realm::seen(), Realm::seen().uid(), backpackltCtrl::getRandomGiftShowItems(box));
}

int64_t itemLogic::getItemUseCount(ItemId id, int64_t owned) {
    return std::min({owned, backpackltCtrl::getUseMax(id).value_or(mostUsedAtOnce),
                     usefulnessOf(Realm::seen(), Realm::seen().uid(), backpackltCtrl::getResult(id)).most});
}

/// Some items last as long as an activity.
std::optional<int64_t> itemLogic::getSpecailItemInvalidTime(ItemId id) {
    using namespace gActivityTimeActivityID;
    static const std::map<int64_t, std::vector<int64_t>> activities = {{gItemType::ICON_CAST_POWER, {LEGEND_LORD, KING_STAR_BATTLE}},
                                                                       {gItemType::ICON_LEGENDMON_POWER, {LEGEND_HEGEMON_1}},
                                                                       {gItemType::ANCIENT_TREASURE, {ANCIENT_TREASURE_ACTIVITY}}};
    const auto found = activities.find(backpackltCtrl::getItemType(id));
    if (found == activities.end()) return {};
    for (const int64_t activity : found->second)
        if (const auto running = VeskDGetCtrl<activityShowCtrl>().getShowDataByID(activity)) return running->endtime;
    return {};
}

bool itemLogic::checkResUseLowCastle(ItemId id, int64_t count) {
    const auto& city = VeskDGetCtrl<cityCtrl>();
    if (city.getCastleLv() >= lowCastle) return true;
    return std::ranges::none_of(backpackltCtrl::getResult(id), [&](const ItemStack& result) {
        const bool canBeLooted = result.id == gIDDef::FOOD || result.id == gIDDef::WOOD;
        return canBeLooted && city.getResCount(result.id) + result.count * count > RES_MAX_IN_LOWCASTLE;
    });
}
